# The distribution's libraries. Each folder links its own list, so that dependencies don't leak into other
# folders.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PNG REQUIRED)
find_package(JPEG REQUIRED)
find_package(Freetype REQUIRED)
find_package(CURL REQUIRED)
find_package(SDL2 REQUIRED)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(SECRET REQUIRED IMPORTED_TARGET libsecret-1)
pkg_check_modules(MIXER REQUIRED IMPORTED_TARGET SDL2_mixer)
pkg_check_modules(SOUND REQUIRED IMPORTED_TARGET libmpg123 vorbisfile)
pkg_check_modules(TINYXML2 REQUIRED IMPORTED_TARGET tinyxml2)
pkg_check_modules(LZO REQUIRED IMPORTED_TARGET lzo2)
find_path(UCL_INCLUDE ucl/ucl.h REQUIRED)
find_library(UCL_LIBRARY ucl REQUIRED)
find_library(FAAD_LIBRARY faad REQUIRED)
find_library(AAC_ENCODER_LIBRARY vo-aacenc REQUIRED)

add_library(lib_engine INTERFACE)
target_link_libraries(lib_engine INTERFACE
  SDL2::SDL2 PkgConfig::MIXER PkgConfig::SOUND PkgConfig::GLES PkgConfig::SECRET PkgConfig::TINYXML2
  PNG::PNG JPEG::JPEG Freetype::Freetype CURL::libcurl ${FAAD_LIBRARY} ${AAC_ENCODER_LIBRARY} Threads::Threads)

add_library(lib_core INTERFACE)
target_include_directories(lib_core INTERFACE ${UCL_INCLUDE})
target_link_libraries(lib_core INTERFACE PkgConfig::TINYXML2 PkgConfig::LZO ${UCL_LIBRARY})

add_library(lib_res INTERFACE)
target_link_libraries(lib_res INTERFACE ZLIB::ZLIB PkgConfig::TINYXML2)
