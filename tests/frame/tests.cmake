varek_test(frame/commandes coeur)
varek_test(frame/recentes coeur)
varek_test(frame/choix donnees)
varek_test(frame/dialogues fenetres)
