varek_test(casefile/fiches donnees)
varek_test(casefile/tablespreuves donnees)
