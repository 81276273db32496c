varek_test(frame/commandes coeur)
varek_test(frame/recentes coeur)
