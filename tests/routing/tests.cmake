varek_test(routing/traces coeur)
