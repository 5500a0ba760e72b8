# Ready-made worlds beside the programs, for the day when none can be generated.
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/worlds/chunks.json
    COMMAND qf-server --fallback-worlds ${CMAKE_BINARY_DIR}/worlds
    DEPENDS qf-server COMMENT "Making worlds that lie ready")
add_custom_target(worlds ALL DEPENDS ${CMAKE_BINARY_DIR}/worlds/chunks.json)
