varek_test(drawing/repere coeur)
varek_test(drawing/disposition coeur)
