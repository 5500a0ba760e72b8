# Installing gives one folder that runs wherever it is put.
install(TARGETS quillfane qf-server DESTINATION .)
install(DIRECTORY content DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/fonts ${CMAKE_BINARY_DIR}/worlds DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/art DESTINATION .  # but for the painter's marks and what only the workbench shows
    PATTERN "*.made" EXCLUDE PATTERN painted EXCLUDE PATTERN filmed EXCLUDE
    PATTERN terrain EXCLUDE PATTERN "transitions*" EXCLUDE)

# The desktop entry names the folder in which the game was put.
install(CODE "
    file(READ \"${CMAKE_SOURCE_DIR}/cmake/quillfane.desktop\" entry)
    string(REPLACE FOLDER \"\${CMAKE_INSTALL_PREFIX}\" entry \"\${entry}\")
    file(WRITE \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/quillfane.desktop\" \"\${entry}\")
")
