# Installing gives one folder that runs wherever it is put.
install(TARGETS quillfane DESTINATION .)
install(DIRECTORY content DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/fonts ${CMAKE_BINARY_DIR}/art ${CMAKE_BINARY_DIR}/worlds DESTINATION .)
