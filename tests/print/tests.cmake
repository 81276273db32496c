varek_test(print/pages coeur)
varek_test(print/impression fenetres)
