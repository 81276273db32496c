varek_test(routing/traces coeur)
varek_test(routing/hasard coeur)
