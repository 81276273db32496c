varek_test(templates/modeles fenetres)
varek_test(templates/etude fenetres)
add_dependencies(test_templates_etude pigmora)
