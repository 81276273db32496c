varek_test(export/images fenetres)
varek_test(export/classeur fenetres)
