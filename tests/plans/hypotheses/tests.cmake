varek_test(plans/hypotheses/arbre coeur)
