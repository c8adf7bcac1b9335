// File and system functions, and the error handler that shows a traceback.
#include <cerrno>
#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <iterator>
#include <string>

#include "lua4/Libraries.h"

#ifndef _WIN32
#include <unistd.h>
#endif

using namespace lua4;

namespace {

// Globals that hold the current input and output handles. Scripts can assign to them, so current
// checks the handle on each use.
constexpr char kInput[] = "_INPUT", kOutput[] = "_OUTPUT";

// Relies on lua_iolibopen creating the two tags directly after each other.
int closedTag(lua_State* L) { return L->fileTag + 1; }

void pushFile(lua_State* L, FILE* file) { lua_pushusertag(L, file, L->fileTag); }

// Pushes the result of a file operation: success, or the system's error.
int result(lua_State* L, bool good) {
  if (good) {
    // Success is a null userdata, which scripts see as true because it is not nil.
    lua_pushuserdata(L, nullptr);
    return 1;
  }
  // Saved first, since the pushes below may change errno.
  const int code = errno;
  lua_pushnil(L);
  lua_pushstring(L, std::strerror(code));
  lua_pushnumber(L, code);
  return 3;
}

// Null when the argument is no file handle.
FILE* fileAt(lua_State* L, int argument) {
  if (lua_isnull(L, argument) || !lua_isuserdata(L, argument)) return nullptr;
  // A closed handle raises its own error instead of counting as no file, so read and write cannot
  // mistake it for an ordinary argument.
  if (lua_tag(L, argument) == closedTag(L)) lua_error(L, "cannot access a closed file");
  return lua_tag(L, argument) == L->fileTag ? static_cast<FILE*>(lua_touserdata(L, argument)) : nullptr;
}

FILE* checkFile(lua_State* L, int argument) {
  FILE* file = fileAt(L, argument);
  if (!file) luaL_argerror(L, argument, "invalid file handle");
  return file;
}

FILE* current(lua_State* L, const char* global) {
  lua_getglobal(L, global);
  FILE* file = fileAt(L, lua_gettop(L));
  if (!file) luaL_verror(L, "global variable `%s' is not a file handle", global);
  // The global still holds the handle, so the file stays open after the pop.
  lua_pop(L, 1);
  return file;
}

bool closeHandle(lua_State* L, int argument) {
  FILE* file = checkFile(L, argument);
  // The standard streams are never closed, and closing them counts as success.
  if (file == stdin || file == stdout || file == stderr) return true;
  lua_pushvalue(L, argument);
  // The tag changes before the file is closed. Later uses are then recognised as closed, and the
  // collector's method, set only for the file tag, does not close it twice.
  lua_settag(L, closedTag(L));
  lua_pop(L, 1);
  return std::fclose(file) == 0;
}

int collected(lua_State* L) {
  FILE* file = static_cast<FILE*>(lua_touserdata(L, 1));
  if (file != stdin && file != stdout && file != stderr) std::fclose(file);
  return 0;
}

int closeFile(lua_State* L) { return result(L, closeHandle(L, 1)); }

int openFile(lua_State* L) {
  const char *name = luaL_check_string(L, 1), *mode = luaL_check_string(L, 2);
  FILE* file = std::fopen(name, mode);
  if (!file) return result(L, false);
  pushFile(L, file);
  return 1;
}

// Makes a file the current one and returns its handle.
int redirect(lua_State* L, const char* global, FILE* standard, const char* mode) {
  // Without an argument the current file is closed and the standard stream takes its place, even
  // if closing fails.
  if (lua_isnull(L, 1)) {
    lua_getglobal(L, global);
    const bool good = closeHandle(L, lua_gettop(L));
    pushFile(L, standard);
    lua_setglobal(L, global);
    return result(L, good);
  }
  if (lua_tag(L, 1) == L->fileTag) {
    lua_pushvalue(L, 1);
  } else {
    const char* name = luaL_check_string(L, 1);
    // A name starting with '|' never reaches fopen, so this gives result a matching error. A
    // failing fopen sets its own.
    errno = ENOSYS;
    FILE* file = *name == '|' ? nullptr : std::fopen(name, mode);  // commands aren't supported
    if (!file) return result(L, false);
    pushFile(L, file);
  }
  // One copy is consumed by the assignment, the other is returned.
  lua_pushvalue(L, -1);
  lua_setglobal(L, global);
  return 1;
}

int readFrom(lua_State* L) { return redirect(L, kInput, stdin, "r"); }
int writeTo(lua_State* L) { return redirect(L, kOutput, stdout, "w"); }

int appendTo(lua_State* L) {
  // Takes only a name, unlike writeto, and leaves the previous output file open.
  FILE* file = std::fopen(luaL_check_string(L, 1), "a");
  if (!file) return result(L, false);
  pushFile(L, file);
  lua_pushvalue(L, -1);
  lua_setglobal(L, kOutput);
  return 1;
}

// --- reading

template <class Wanted>
void readWhile(FILE* file, luaL_Buffer* b, Wanted wanted) {
  int c = std::getc(file);
  for (; c != EOF && wanted(c); c = std::getc(file)) luaL_putchar(b, static_cast<char>(c));
  // The character that ended the run goes back, so the next read starts with it.
  if (c != EOF) std::ungetc(c, file);
}

bool readLine(lua_State* L, FILE* file) {
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  // Looking one character ahead tells an empty line, which succeeds with an empty string, from the
  // end of the file, which fails.
  const int first = std::getc(file);
  if (first != EOF) std::ungetc(first, file);
  readWhile(file, &b, [](int c) { return c != '\n'; });
  // Consumes the newline, which is not part of the result. On a last line without one this just
  // meets the end again.
  if (first != EOF) std::getc(file);
  luaL_pushresult(&b);
  return first != EOF;
}

bool readWord(lua_State* L, FILE* file) {
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  int c = std::getc(file);
  while (c != EOF && std::isspace(c)) c = std::getc(file);
  if (c != EOF) std::ungetc(c, file);
  readWhile(file, &b, [](int c) { return !std::isspace(c); });
  luaL_pushresult(&b);
  // An empty word means that only white space was left before the end.
  return lua_strlen(L, -1) > 0;
}

bool readNumber(lua_State* L, FILE* file) {
  double n;
  if (std::fscanf(file, "%lf", &n) != 1) return false;
  lua_pushnumber(L, n);
  return true;
}

bool readBytes(lua_State* L, FILE* file, size_t count, bool all) {
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  size_t done = 0;
  while (all || done < count) {
    char* part = luaL_prepbuffer(&b);
    // Each round asks for at most one buffer, and for a fixed count no more than is still missing.
    const size_t space = all ? LUAL_BUFFERSIZE : std::min(LUAL_BUFFERSIZE, count - done);
    const size_t size = std::fread(part, 1, space, file);
    luaL_addsize(&b, size);
    done += size;
    // A short read means the end or an error. It is the only way out when reading everything.
    if (size < space) break;
  }
  luaL_pushresult(&b);
  // Reading everything succeeds even at the end, with an empty string, as does a count of 0. Any
  // other count needs at least one byte.
  return all || done > 0 || count == 0;
}

bool readFormat(lua_State* L, FILE* file, int argument) {
  if (lua_type(L, argument) == LUA_TNUMBER)
    return readBytes(L, file, static_cast<size_t>(std::max(luaL_check_int(L, argument), 0)), false);
  const char* format = luaL_check_string(L, argument);
  if (*format != '*') lua_error(L, "read patterns are deprecated");
  switch (format[1]) {
    case 'l': return readLine(L, file);
    case 'n': return readNumber(L, file);
    case 'w': return readWord(L, file);
    case 'a': return readBytes(L, file, 0, true);
    default: luaL_argerror(L, argument, "invalid format");
  }
  return false;
}

int read(lua_State* L) {
  const int last = lua_gettop(L);
  FILE* file = fileAt(L, 1);
  // The handle is optional: when argument 1 is no file, it is already the first format.
  int argument = file ? 2 : 1;
  if (!file) file = current(L, kInput);
  if (argument > last) return readLine(L, file) ? 1 : 0;
  luaL_checkstack(L, last + LUA_MINSTACK, "too many arguments");
  for (; argument <= last; ++argument) {
    const int before = lua_gettop(L);
    if (readFormat(L, file, argument)) continue;
    // Drops what the failed format pushed and ends the reading. If the second of three formats
    // fails, only the first result is returned.
    lua_settop(L, before);
    break;
  }
  return lua_gettop(L) - last;
}

int write(lua_State* L) {
  const int last = lua_gettop(L);
  FILE* file = fileAt(L, 1);
  int argument = file ? 2 : 1;
  if (!file) file = current(L, kOutput);
  bool good = true;
  for (; argument <= last; ++argument) {
    size_t length;
    const char* text = luaL_check_lstr(L, argument, &length);
    // After a failure nothing more is written, though the remaining arguments are still checked. A
    // partly written string counts as a failure.
    good = good && std::fwrite(text, 1, length, file) == length;
  }
  if (good) return result(L, true);
  lua_pushnumber(L, errno);
  return 1;
}

int seek(lua_State* L) {
  constexpr const char* kNames[] = {"set", "cur", "end", nullptr};
  // Runs parallel to kNames, so the index found there selects the mode.
  constexpr int kModes[] = {SEEK_SET, SEEK_CUR, SEEK_END};
  FILE* file = checkFile(L, 1);
  const int mode = luaL_findstring(luaL_opt_string(L, 2, "cur"), kNames);
  const long offset = luaL_opt_long(L, 3, 0);
  // An unknown name gives a negative index, which has to be caught before kModes is read.
  luaL_arg_check(L, mode >= 0, 2, "invalid mode");
  if (std::fseek(file, offset, kModes[mode]) != 0) return result(L, false);
  // With the defaults, \"cur\" and 0, nothing moves and the call just reports the position.
  lua_pushnumber(L, static_cast<double>(std::ftell(file)));
  return 1;
}

int flush(lua_State* L) {
  // Without a handle fflush gets null, which flushes all open output streams.
  FILE* file = lua_isnull(L, 1) ? nullptr : checkFile(L, 1);
  return result(L, std::fflush(file) == 0);
}

// --- the system

int removeFile(lua_State* L) { return result(L, std::remove(luaL_check_string(L, 1)) == 0); }

int renameFile(lua_State* L) {
  return result(L, std::rename(luaL_check_string(L, 1), luaL_check_string(L, 2)) == 0);
}

int temporaryName(lua_State* L) {
#ifdef _WIN32
  char name[L_tmpnam];
  lua_pushstring(L, std::tmpnam(name));
#else
  const char* folder = std::getenv("TMPDIR");
  std::string name = std::string(folder && *folder ? folder : "/tmp") + "/lua_XXXXXX";
  // mkstemp replaces the six X's in place and creates the file, so the name is taken from then on.
  // Only the descriptor is closed, and the empty file remains.
  const int file = mkstemp(name.data());
  if (file < 0) return result(L, false);
  ::close(file);
  lua_pushstring(L, name.c_str());
#endif
  return 1;
}

int environment(lua_State* L) {
  lua_pushstring(L, std::getenv(luaL_check_string(L, 1)));
  return 1;
}

int execute(lua_State* L) {
  lua_pushnumber(L, std::system(luaL_check_string(L, 1)));
  return 1;
}

// Never returns to the script, so there is no result count. std::exit flushes and closes the C
// streams.
int leave(lua_State* L) { std::exit(luaL_opt_int(L, 1, EXIT_SUCCESS)); }

int clock(lua_State* L) {
  // Processor time used by the program in seconds, not the time of day.
  lua_pushnumber(L, static_cast<double>(std::clock()) / CLOCKS_PER_SEC);
  return 1;
}

int date(lua_State* L) {
  const char* format = luaL_opt_string(L, 1, "%c");
  const std::time_t now = std::time(nullptr);
  char text[256];
  const size_t length = std::strftime(text, sizeof(text), format, std::localtime(&now));
  // strftime gives 0 when the text does not fit in the buffer, but also when it is empty, so an
  // empty format ends here too.
  if (!length) lua_error(L, "invalid `date' format");
  lua_pushlstring(L, text, length);
  return 1;
}

int setLocale(lua_State* L) {
  constexpr const char* kNames[] = {"all", "collate", "ctype", "monetary", "numeric", "time", nullptr};
  // Same order as kNames, which supplies the index.
  constexpr int kCategories[] = {LC_ALL, LC_COLLATE, LC_CTYPE, LC_MONETARY, LC_NUMERIC, LC_TIME};
  const int category = luaL_findstring(luaL_opt_string(L, 2, "all"), kNames);
  luaL_arg_check(L, category >= 0, 2, "invalid option");
  lua_pushstring(L, std::setlocale(kCategories[category], luaL_check_string(L, 1)));
  return 1;
}

int debug(lua_State* L) {
  char line[250];
  for (;;) {
    std::fputs("lua_debug> ", stderr);
    // Ends at the end of input or at a line that is exactly `cont`.
    if (!std::fgets(line, sizeof(line), stdin) || std::strcmp(line, "cont\n") == 0) return 0;
    lua_dostring(L, line);
    // Discards whatever the line returned, so that the stack does not grow from one command to the
    // next.
    lua_settop(L, 0);
  }
}

// --- errors

std::string describe(const lua_Debug& record) {
  // The name may be null for an unnamed function, but namewhat must be set, so the record has to
  // be filled with 'n' first.
  const std::string source = record.short_src, kind = record.namewhat, name = record.name ? record.name : "";
  std::string text;
  bool named = true;
  if (kind == "global" || kind == "local") {
    text = "function `" + name + "'";
  } else if (kind == "field") {
    text = "method `" + name + "'";
  } else if (kind == "tag-method") {
    text = "`" + name + "' tag method";
  } else {
    named = false;
    const std::string what = record.what;
    if (what == "main") {
      text = "main of " + source;
    } else if (what == "C") {
      text = source;
    } else {
      text = "function <" + std::to_string(record.linedefined) + ":" + source + ">";
    }
  }
  if (record.currentline > 0) text += " at line " + std::to_string(record.currentline);
  return named ? text + " [" + source + "]" : text;
}

int traceback(lua_State* L) {
  constexpr int kFirst = 11, kLast = 10, kMost = 22;
  std::string text = std::string("error: ") + luaL_check_string(L, 1) + "\n";
  lua_Debug record{};
  int levels = 0;
  while (lua_getstack(L, levels + 1, &record)) ++levels;
  if (levels > 0) text += "stack traceback:\n";
  // Level 0 is this handler itself, so the listing starts at 1.
  for (int level = 1; level <= levels; ++level) {
    // Long stacks are cut in the middle. With 30 levels, 1 to 11 are shown, then dots, and the
    // level jumps from 12 to 21 to show the last ten.
    if (levels > kMost && level == kFirst + 1) {
      text += "       ...\n";
      level = levels - kLast + 1;
    }
    lua_getstack(L, level, &record);
    lua_getinfo(L, "Snl", &record);
    char number[16];
    std::snprintf(number, sizeof(number), "%4d:  ", level);
    text += number + describe(record) + "\n";
  }
  callAlert(L, text);
  return 0;
}

constexpr luaL_reg kFunctions[] = {
    {"_ERRORMESSAGE", traceback},
    {"appendto", appendTo},
    {"clock", clock},
    {"closefile", closeFile},
    {"date", date},
    {"debug", debug},
    {"execute", execute},
    {"exit", leave},
    {"flush", flush},
    {"getenv", environment},
    {"openfile", openFile},
    {"read", read},
    {"readfrom", readFrom},
    {"remove", removeFile},
    {"rename", renameFile},
    {"seek", seek},
    {"setlocale", setLocale},
    {"tmpname", temporaryName},
    {"write", write},
    {"writeto", writeTo},
};

}  // namespace

// These two need no file tag, so they work without lua_iolibopen.
void lua4::openTimeFunctions(lua_State* L) {
  lua_register(L, "clock", clock);
  lua_register(L, "date", date);
}

extern "C" void lua_iolibopen(lua_State* L) {
  L->fileTag = lua_newtag(L);
  // Has to follow directly, since closedTag computes this tag as fileTag + 1.
  lua_newtag(L);  // of closed files
  lua_pushcfunction(L, collected);
  lua_settagmethod(L, L->fileTag, "gc");
  // The first two can be redirected, while readfrom and writeto leave the other three alone, so
  // scripts can still reach the standard streams.
  const struct {
    const char* global;
    FILE* file;
  } kFiles[] = {
      {kInput, stdin}, {kOutput, stdout}, {"_STDIN", stdin}, {"_STDOUT", stdout}, {"_STDERR", stderr}};
  for (const auto& f : kFiles) {
    pushFile(L, f.file);
    lua_setglobal(L, f.global);
  }
  luaL_openlib(L, kFunctions, static_cast<int>(std::size(kFunctions)));
}
