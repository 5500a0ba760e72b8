# Ready-made worlds beside the programs, used if generating one fails.
set(QF_WORLDS ${CMAKE_BINARY_DIR}/worlds/chunks.json)
add_custom_command(OUTPUT ${QF_WORLDS}
    COMMAND qf-server --fallback-worlds ${CMAKE_BINARY_DIR}/worlds
    DEPENDS qf-server COMMENT "Generating ready-made worlds")
add_custom_target(worlds ALL DEPENDS ${QF_WORLDS})
