varek_test(study/construction coeur)
varek_test(study/enregistrement donnees)
varek_test(study/ouverture donnees)
