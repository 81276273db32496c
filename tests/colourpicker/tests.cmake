# A host like any other: it links nothing of Varek.
add_executable(test_colourpicker_pigmora colourpicker/pigmora.cpp)
target_include_directories(test_colourpicker_pigmora PRIVATE . ${CMAKE_SOURCE_DIR}/src)
target_compile_definitions(test_colourpicker_pigmora PRIVATE QT_USE_QSTRINGBUILDER)
target_link_libraries(test_colourpicker_pigmora PRIVATE Qt6::Widgets Qt6::Test)
varek_moc(colourpicker/pigmora test_colourpicker_pigmora)
add_dependencies(test_colourpicker_pigmora pigmora)
varek_lancer(colourpicker/pigmora test_colourpicker_pigmora)
