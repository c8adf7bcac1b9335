# sandbox/data/*.cpp: the program that writes build/data/. `make_data` in tools/common.sh runs it.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sandbox/data/*.cpp)
list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
add_library(data_makers STATIC ${sources})
target_include_directories(data_makers PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(data_makers PUBLIC render)
# Fast even with the sanitizers, and the same sound on every processor.
target_compile_options(data_makers PRIVATE -O2 -ffp-contract=off)
precompile(data_makers Client.h)

add_executable(sample_data ${CMAKE_SOURCE_DIR}/sandbox/data/main.cpp)
target_link_libraries(sample_data PRIVATE data_makers)

if(ZEL_TESTS AND NOT ZEL_SANITIZE STREQUAL "thread")
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/sandbox/Data*.cpp)
  test_program(test_sample_data data_makers ${sources})
  target_link_libraries(test_sample_data PRIVATE app)
endif()
