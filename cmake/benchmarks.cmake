# benchmarks/FOLDER/*.cpp: rows of ./bench, all in one program. benchmarks/FOLDER/programs/: what rows start.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/benchmarks/*.cpp)
list(FILTER sources EXCLUDE REGEX "/benchmarks/[^/]+/programs/")
find_package(OpenSSL REQUIRED)
pkg_check_modules(MINIZIP REQUIRED IMPORTED_TARGET minizip)
add_executable(bench ${sources})
target_include_directories(bench PRIVATE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/benchmarks)
target_link_libraries(bench PRIVATE app realm_servers OpenSSL::Crypto PkgConfig::MINIZIP)
target_compile_definitions(bench PRIVATE
  BENCH_SOURCES="${CMAKE_SOURCE_DIR}/benchmarks" BENCH_PROGRAMS="${CMAKE_BINARY_DIR}")
# The rows of the running game use the tests' fixture.
target_sources(bench PRIVATE ${CMAKE_SOURCE_DIR}/tests/support/TestGame.cpp)
target_include_directories(bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_compile_definitions(bench PRIVATE ZEL_SAMPLE_DATA="${CMAKE_SOURCE_DIR}/build/data")
# benchmarks/engine/Swarm.cpp times these.
target_link_options(bench PRIVATE LINKER:--wrap=glClear,--wrap=glBufferData,--wrap=glDrawElements)

add_executable(bench_bare ${CMAKE_SOURCE_DIR}/benchmarks/app/programs/bare.cpp)
add_library(bench_watcher MODULE ${CMAKE_SOURCE_DIR}/benchmarks/app/programs/watcher.cpp)
foreach(program bench_bare bench_watcher)
  target_link_libraries(${program} PRIVATE SDL2::SDL2 PkgConfig::GLES)
endforeach()
add_executable(bench_player ${CMAKE_SOURCE_DIR}/benchmarks/app/programs/player.cpp
  ${CMAKE_SOURCE_DIR}/sandbox/tour/Player.cpp ${CMAKE_SOURCE_DIR}/sandbox/tour/Steps.cpp
  ${CMAKE_SOURCE_DIR}/tests/support/EveryWindow.cpp)
add_executable(bench_older_player ${CMAKE_SOURCE_DIR}/benchmarks/app/programs/older_player.cpp
  ${CMAKE_SOURCE_DIR}/sandbox/tour/Player.cpp ${CMAKE_SOURCE_DIR}/sandbox/tour/OlderSteps.cpp
  ${CMAKE_SOURCE_DIR}/tests/older/windows/EveryDialog.cpp)
foreach(program bench_player bench_older_player)
  target_include_directories(${program} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${program} PRIVATE older_app realm_servers)
endforeach()
add_dependencies(bench bench_player bench_older_player bench_bare bench_watcher zelclient)
