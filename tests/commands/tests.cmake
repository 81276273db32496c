varek_test(commands/modifications coeur)
varek_test(commands/libelles coeur)
