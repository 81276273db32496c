varek_test(plans/steps/gestures/gestes coeur)
