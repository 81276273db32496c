varek_test(lists/listes fenetres)
