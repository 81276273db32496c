varek_test(foundation/chaines coeur)
varek_test(foundation/journal coeur)
varek_test(foundation/odbc donnees)
varek_test(foundation/reglages coeur)
