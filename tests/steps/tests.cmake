varek_test(steps/saisies fenetres)
