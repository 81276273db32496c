varek_test(commands/modifications coeur)
