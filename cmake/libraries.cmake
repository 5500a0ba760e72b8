# The libraries that the game uses: HEADLESS for any code, DISPLAY for code that needs a display or a sound card.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
include(GoogleTest)

pkg_check_modules(HEADLESS REQUIRED IMPORTED_TARGET simdjson fmt libsodium libutf8proc libzstd libenet libwebsockets)
pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(DISPLAY REQUIRED IMPORTED_TARGET sdl2 glesv2 egl freetype2 openal libpng theoradec vorbis)
pkg_check_modules(FILMING REQUIRED IMPORTED_TARGET theoraenc vorbisenc)
