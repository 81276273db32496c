varek_test(export/images fenetres)
