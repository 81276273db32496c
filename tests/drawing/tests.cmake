varek_test(drawing/repere coeur)
varek_test(drawing/disposition coeur)
varek_test(drawing/deplacement coeur)
varek_test(drawing/retour coeur)
