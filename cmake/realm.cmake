# The sandbox's realm and its tour. Services and scenarios register themselves, so their files are linked whole.
find_package(OpenSSL REQUIRED)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)

file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sandbox/realm/*.cpp)
list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
add_library(realm_servers OBJECT ${sources})
target_include_directories(realm_servers PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(realm_servers PUBLIC render data_makers PkgConfig::HTTPLIB OpenSSL::SSL OpenSSL::Crypto)
precompile(realm_servers Client.h)

add_executable(realm ${CMAKE_SOURCE_DIR}/sandbox/realm/main.cpp)
target_link_libraries(realm PRIVATE realm_servers)

if(ZEL_TESTS)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/sandbox/Realm*.cpp)
  test_program(threads_realm realm_servers ${sources})
  target_link_libraries(threads_realm PRIVATE app)
endif()

if(NOT ZEL_SANITIZE STREQUAL "thread")
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sandbox/tour/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/(main|Runner)\\.cpp$")
  add_library(tour_player OBJECT ${sources})
  target_link_libraries(tour_player PUBLIC realm_servers older_app)
  precompile(tour_player Client.h)

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sandbox/tour/scenarios/*.cpp)
  add_executable(tour ${CMAKE_SOURCE_DIR}/sandbox/tour/main.cpp ${CMAKE_SOURCE_DIR}/sandbox/tour/Runner.cpp ${sources}
    ${CMAKE_SOURCE_DIR}/tests/Sanitizers.cpp)
  target_link_libraries(tour PRIVATE tour_player realm_servers)
  precompile(tour Client.h)

  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sandbox/hours/*.cpp)
  add_executable(hours ${sources} ${CMAKE_SOURCE_DIR}/tests/Sanitizers.cpp)
  target_link_libraries(hours PRIVATE tour_player realm_servers)
  precompile(hours Client.h)
endif()
