# Puts the files that programs read beside them, as in an installed game: content/ and fonts/.
set(FONTS ${CMAKE_SOURCE_DIR}/node_modules/@fontsource/barlow/files)
if(NOT EXISTS ${FONTS})
    message(FATAL_ERROR "The fonts are missing: run 'npm ci' here, or ./play or ./test, which do it.")
endif()

file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR}/content SYMBOLIC)
foreach(weight 500 600)
    configure_file(${FONTS}/barlow-latin-${weight}-normal.woff ${CMAKE_BINARY_DIR}/fonts/barlow-${weight}.woff
                   COPYONLY)
endforeach()
add_custom_target(content ALL)
