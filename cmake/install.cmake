# Installs the game into a single folder that can be moved anywhere.
install(TARGETS quillfane qf-server DESTINATION .)
install(DIRECTORY content DESTINATION .)
install(FILES engine/audio/alsoft.conf DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/fonts ${CMAKE_BINARY_DIR}/worlds DESTINATION .)
# Left out: the painter's own files, and pictures that only the workbench shows.
install(DIRECTORY ${CMAKE_BINARY_DIR}/art DESTINATION .
    REGEX "/art/[^/]*\\.made$" EXCLUDE PATTERN painted EXCLUDE PATTERN filmed EXCLUDE
    PATTERN terrain EXCLUDE PATTERN "transitions*" EXCLUDE)
install(CODE "execute_process(COMMAND \"${CMAKE_SOURCE_DIR}/cmake/licences.sh\" \"${CMAKE_BINARY_DIR}\"
    \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/licences\" COMMAND_ERROR_IS_FATAL ANY)")

# The desktop entry contains the folder into which the game was installed.
install(CODE "
    file(READ \"${CMAKE_SOURCE_DIR}/cmake/quillfane.desktop\" entry)
    string(REPLACE FOLDER \"\${CMAKE_INSTALL_PREFIX}\" entry \"\${entry}\")
    file(WRITE \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/quillfane.desktop\" \"\${entry}\")
")
