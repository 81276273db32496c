varek_test(plans/view/barres coeur)
