varek_test(dialogs/clavier fenetres)
varek_test(dialogs/longueurs fenetres)
varek_test(dialogs/saisies fenetres)
