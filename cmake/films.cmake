# The title screen shows pictures of the real game. Our program `filmer` takes them during the build and writes them to
# art/. They are shared between checkouts, like painted ones.
qf_program(filmer)
target_sources(filmer PRIVATE
    paint/studio/cache.cpp paint/studio/sources.cpp paint/toolbox/fingerprint.cpp paint/toolbox/image.cpp
    view/world/places_bench.cpp  # finds the places to show
    game/builds/typical_hunter_bench.cpp game/builds/fight_simulation_bench.cpp
    game/builds/found_gear_bench.cpp
    game/hunter/player_bot_bench.cpp)  # controls the hunters in the films
target_link_libraries(filmer PRIVATE PkgConfig::FILMING)
set(QF_FILMS ${CMAKE_BINARY_DIR}/art/filmed)
add_custom_command(OUTPUT ${QF_FILMS}
    COMMAND filmer plates ${CMAKE_BINARY_DIR}/art
    COMMAND ${CMAKE_COMMAND} -E touch ${QF_FILMS}
    DEPENDS filmer ${QF_ART} ${CMAKE_SOURCE_DIR}/content/data/title_cinematic.json
    COMMENT "Taking pictures for the title" USES_TERMINAL)
add_custom_target(films ALL DEPENDS ${QF_FILMS})
