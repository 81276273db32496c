varek_test(casefile/tablespreuves donnees)
