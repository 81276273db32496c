varek_test(search/recherche fenetres)
