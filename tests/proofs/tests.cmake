varek_test(proofs/retouches donnees)
varek_test(proofs/dialogues fenetres)
