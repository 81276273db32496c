varek_test(foundation/odbc donnees)
