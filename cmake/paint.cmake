# Pictures are painted by a program of ours as a step of the build, into art/ beside the programs. It finds out by itself
# what changed, and shares finished pictures between checkouts.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS paint/*.cpp)
list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/paint/main.cpp)
add_library(painter OBJECT ${sources})
target_include_directories(painter PUBLIC ${CMAKE_SOURCE_DIR})
target_compile_options(painter PRIVATE -O2)  # also for daily work: painting would take five times as long
target_link_libraries(painter PUBLIC qf_engine_headless PkgConfig::PNG)
set_source_files_properties(paint/studio/sources.cpp PROPERTIES  # it alone depends on where this checkout lies
    COMPILE_DEFINITIONS QF_SOURCE_FOLDER="${CMAKE_SOURCE_DIR}")
add_executable(paint paint/main.cpp)
target_link_libraries(paint PRIVATE painter)
set_target_properties(paint PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})

add_custom_command(OUTPUT art/painted
    COMMAND paint all ${CMAKE_BINARY_DIR}/art
    COMMAND ${CMAKE_COMMAND} -E touch art/painted
    DEPENDS paint COMMENT "Painting what changed" USES_TERMINAL)
add_custom_target(art ALL DEPENDS art/painted)
