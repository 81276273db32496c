varek_test(dialogs/saisies fenetres)
