# The same libraries as on the desktop, without those that a web page can't use.
foreach(folder c++/v1 . SDL2 freetype2)
    include_directories(SYSTEM ${QF_WEB_LIBRARIES}/include/${folder})
endforeach()
add_compile_definitions(SODIUM_STATIC=1 UTF8PROC_STATIC)
add_compile_options(-Uunix $<$<COMPILE_LANGUAGE:CXX>:-nostdinc++>)  # "unix" must not be a macro
add_library(qf_web_libraries INTERFACE)
target_link_directories(qf_web_libraries INTERFACE ${QF_WEB_LIBRARIES}/lib)
target_link_libraries(qf_web_libraries INTERFACE simdjson fmt sodium utf8proc zstd SDL2 freetype theoradec vorbis ogg
                      GL EGL openal c++20)
add_library(PkgConfig::HEADLESS ALIAS qf_web_libraries)
add_library(PkgConfig::DISPLAY ALIAS qf_web_libraries)
add_library(Threads::Threads INTERFACE IMPORTED)  # a web page has a single thread
