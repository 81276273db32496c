varek_test(plans/routing/hasard coeur)
varek_test(plans/routing/traces coeur)
