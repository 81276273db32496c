varek_test(commands/saisies fenetres)
