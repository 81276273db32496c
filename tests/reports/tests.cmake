varek_test(reports/etats donnees)
