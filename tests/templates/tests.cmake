varek_test(templates/modeles fenetres)
