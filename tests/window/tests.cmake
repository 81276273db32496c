varek_test(window/arbre fenetres)
varek_test(window/fenetre fenetres)
varek_test(window/interaction fenetres)
