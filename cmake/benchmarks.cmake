# benchmarks/ROOM/*.cpp: rows of ./bench, all in one program.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/benchmarks/*.cpp)
find_package(OpenSSL REQUIRED)
pkg_check_modules(MINIZIP REQUIRED IMPORTED_TARGET minizip)
add_executable(bench ${sources})
target_include_directories(bench PRIVATE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/benchmarks)
target_link_libraries(bench PRIVATE app OpenSSL::Crypto PkgConfig::MINIZIP)
