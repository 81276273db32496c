varek_test(frame/commandes coeur)
