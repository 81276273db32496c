varek_test(clipboard/format coeur)
varek_test(clipboard/pressepapiers fenetres)
