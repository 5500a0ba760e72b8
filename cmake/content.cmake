# Puts the files that programs read beside them, as in an installed game: content/, fonts/ and OpenAL's settings.
set(BARLOW ${CMAKE_SOURCE_DIR}/node_modules/@fontsource/barlow)
if(NOT EXISTS ${BARLOW})
    message(FATAL_ERROR "The fonts are missing: run 'npm ci' here, or ./play or ./test, which do it.")
endif()

file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR}/content SYMBOLIC)
foreach(weight 500 600)
    configure_file(${BARLOW}/files/barlow-latin-${weight}-normal.woff
                   ${CMAKE_BINARY_DIR}/fonts/barlow-${weight}.woff COPYONLY)
endforeach()
configure_file(${BARLOW}/LICENSE ${CMAKE_BINARY_DIR}/fonts/LICENSE COPYONLY)  # must go with each copy of the fonts
configure_file(${CMAKE_SOURCE_DIR}/engine/audio/alsoft.conf ${CMAKE_BINARY_DIR}/alsoft.conf COPYONLY)
add_custom_target(content ALL)
