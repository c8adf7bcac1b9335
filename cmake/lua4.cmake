# The script interpreter: src/lua4, or an installed Lua 4.0 in its place.
option(ZEL_INSTALLED_LUA4 "Use an installed Lua 4.0 in place of our own interpreter" OFF)

if(NOT ZEL_INSTALLED_LUA4)
  folder_library(lua4 PCH Standard.h)
  return()
endif()

find_path(LUA4_INCLUDE luadebug.h PATH_SUFFIXES lua40 lua4 REQUIRED)  # a header that only 4.0 has
find_library(LUA4_LIBRARY NAMES lua40 lua4 lua REQUIRED)
find_library(LUA4_STANDARD_LIBRARY NAMES lualib40 lualib4 lualib REQUIRED)
add_library(lua4 STATIC src/lua4/installed/Installed.cpp)
target_compile_definitions(lua4 PUBLIC ZEL_INSTALLED_LUA4)
target_include_directories(lua4 PUBLIC src ${LUA4_INCLUDE})
target_link_libraries(lua4 PUBLIC ${LUA4_STANDARD_LIBRARY} ${LUA4_LIBRARY} m)
