/*
 * Implements the string functions that scripts call, and registers them by name in one table. The
 * functions check their arguments on the Lua stack, push their results and return how many they
 * pushed. Case changes and repetition know the result's size beforehand and fill a reserved string
 * in place, while substitution and formatting grow a luaL_Buffer. Pattern searches go through a
 * Pattern, whose captures belong to its latest match and so are used before the next attempt.
 */
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstring>
#include <iterator>

#include "lua4/Pattern.h"
#include "lua4/State.h"

using namespace lua4;

namespace {

struct Text {
  const char* bytes;
  size_t length;
};

Text checkText(lua_State* L, int argument) {
  Text t;
  t.bytes = luaL_check_lstr(L, argument, &t.length);
  return t;
}

// Positions below zero count from the end.
long position(long n, size_t length) { return n >= 0 ? n : static_cast<long>(length) + n + 1; }

// Finishing may return an existing equal string, so the caller must not use the reserved one
// afterwards.
void pushReserved(lua_State* L, String* s) { *L->top++ = Value::of(finishString(L, s)); }

int length(lua_State* L) {
  lua_pushnumber(L, static_cast<double>(checkText(L, 1).length));
  return 1;
}

int part(lua_State* L) {
  const Text s = checkText(L, 1);
  // Clamping both ends makes out-of-range positions harmless: for "hello" with -3 and 10, from is
  // 3 and to is 5, giving "llo". If from ends up past to, the result is empty.
  const long from = std::max(position(luaL_check_long(L, 2), s.length), 1L);
  const long to = std::min(position(luaL_opt_long(L, 3, -1), s.length), static_cast<long>(s.length));
  lua_pushlstring(L, from <= to ? s.bytes + from - 1 : "", from <= to ? to - from + 1 : 0);
  return 1;
}

template <bool kUpper>
int changeCase(lua_State* L) {
  const Text s = checkText(L, 1);
  String* changed = reserveString(L, s.length);
  const char first = kUpper ? 'a' : 'A';
  for (size_t i = 0; i < s.length; ++i) {
    const char c = s.bytes[i];
    // Only ASCII letters change, whatever the locale. Upper and lower case differ in bit 32: 'a'
    // is 97 and 'A' is 65.
    changed->text()[i] = c >= first && c <= first + 25 ? static_cast<char>(c ^ 32) : c;
  }
  pushReserved(L, changed);
  return 1;
}

int repeated(lua_State* L) {
  const Text s = checkText(L, 1);
  const size_t count = static_cast<size_t>(std::max(luaL_check_int(L, 2), 0));
  // Dividing the limit avoids overflow in the product, and testing the length first avoids
  // division by zero. A text of 3 bytes may be repeated at most 715827882 times.
  if (s.length && count > (size_t{1} << 31) / s.length) fail(L, "string size overflow");
  String* all = reserveString(L, s.length * count);
  if (s.length == 1) {
    std::memset(all->text(), s.bytes[0], count);
  } else {
    // The length test ends the loop at once for an empty text, however large the count.
    for (size_t i = 0; i < count && s.length; ++i) std::memcpy(all->text() + i * s.length, s.bytes, s.length);
  }
  pushReserved(L, all);
  return 1;
}

int codeAt(lua_State* L) {
  const Text s = checkText(L, 1);
  const long at = position(luaL_opt_long(L, 2, 1), s.length);
  // An empty text has no valid position, so even the default of 1 fails here.
  luaL_arg_check(L, at > 0 && at <= static_cast<long>(s.length), 2, "out of range");
  lua_pushnumber(L, static_cast<uint8_t>(s.bytes[at - 1]));
  return 1;
}

int fromCodes(lua_State* L) {
  // Counted before the buffer is set up, because a luaL_Buffer may keep pieces on the stack.
  const int count = lua_gettop(L);
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  for (int i = 1; i <= count; ++i) {
    const int code = luaL_check_int(L, i);
    luaL_arg_check(L, code >= 0 && code <= 255, i, "invalid value");
    luaL_putchar(&b, static_cast<char>(code));
  }
  luaL_pushresult(&b);
  return 1;
}

// --- searching

int find(lua_State* L) {
  const Text s = checkText(L, 1), p = checkText(L, 2);
  const long init = position(luaL_opt_long(L, 3, 1), s.length) - 1;
  // A start just past the last byte is allowed, so that an empty match at the end can be found.
  luaL_arg_check(L, init >= 0 && init <= static_cast<long>(s.length), 3, "out of range");
  const char *from = s.bytes + init, *end = s.bytes + s.length;
  // A fourth argument of any value, even nil, asks for a plain search. A pattern without special
  // characters takes the same faster path.
  if (lua_gettop(L) > 3 || !std::strpbrk(p.bytes, "^$*+?.([%-")) {
    work(L, static_cast<size_t>(end - from) >> 6);
    const void* found = memmem(from, end - from, p.bytes, p.length);
    if (found) {
      const double start = static_cast<double>(static_cast<const char*>(found) - s.bytes);
      lua_pushnumber(L, start + 1);
      // The end position is inclusive: "ll" in "hello" has offset 2 and gives 3 and 4. An empty
      // text gives an end one below its start.
      lua_pushnumber(L, start + static_cast<double>(p.length));
      return 2;
    }
  } else {
    Pattern pattern(L, s.bytes, s.length, p.bytes);
    do {
      if (const char* stop = pattern.match(from)) {
        lua_pushnumber(L, static_cast<double>(from - s.bytes + 1));
        lua_pushnumber(L, static_cast<double>(stop - s.bytes));
        return pattern.pushCaptures() + 2;
      }
    } while (from++ < end && !pattern.isAnchored());
  }
  lua_pushnil(L);
  return 1;
}

// Appends the replacement for the latest match. In a replacement string, %1 to %9 insert captures,
// with %1 passed as index 0; % before another non-digit yields that character, and a final %
// stands for itself.
void addReplacement(lua_State* L, luaL_Buffer* b, const Pattern& pattern) {
  if (lua_isstring(L, 3)) {
    const Text text = checkText(L, 3);
    for (size_t i = 0; i < text.length; ++i) {
      if (text.bytes[i] != '%' || i + 1 == text.length) {
        luaL_putchar(b, text.bytes[i]);
      } else if (const char c = text.bytes[++i]; std::isdigit(static_cast<uint8_t>(c))) {
        pattern.addCapture(b, c - '1');
      } else {
        luaL_putchar(b, c);
      }
    }
    return;
  }
  lua_pushvalue(L, 3);
  lua_rawcall(L, pattern.pushCaptures(), 1);
  // A result that is neither string nor number is dropped, which removes the match from the
  // output. Both branches take the result off the stack, as the buffer needs.
  if (lua_isstring(L, -1)) {
    luaL_addvalue(b);
  } else {
    lua_pop(L, 1);
  }
}

int replace(lua_State* L) {
  const Text s = checkText(L, 1);
  const char* p = luaL_check_string(L, 2);
  luaL_arg_check(L, lua_isstring(L, 3) || lua_isfunction(L, 3), 3, "string or function expected");
  // One more than the length is enough for an empty match at every position, including the end.
  const int most = luaL_opt_int(L, 4, static_cast<int>(s.length) + 1);
  const char *from = s.bytes, *end = s.bytes + s.length;
  Pattern pattern(L, s.bytes, s.length, p);
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  int count = 0;
  while (count < most) {
    const char* stop = pattern.match(from);
    if (stop) {
      ++count;
      addReplacement(L, &b, pattern);
    }
    // An empty match must still advance, or the loop would never end, so one byte is copied as
    // after a failed match. Replacing "" by "-" in "abc" gives "-a-b-c-" and a count of 4.
    if (stop && stop > from) {
      from = stop;
    } else if (from < end) {
      luaL_putchar(&b, *from++);
    } else {
      break;
    }
    if (pattern.isAnchored()) break;
  }
  // Copies what remains after the limit or an anchored attempt stopped the loop early.
  luaL_addlstring(&b, from, static_cast<size_t>(end - from));
  luaL_pushresult(&b);
  lua_pushnumber(L, count);
  return 2;
}

// --- format

void addQuoted(lua_State* L, luaL_Buffer* b, int argument) {
  const Text s = checkText(L, argument);
  luaL_putchar(b, '"');
  for (size_t i = 0; i < s.length; ++i) {
    const char c = s.bytes[i];
    if (c == '\0') {
      luaL_addstring(b, "\\000");
      continue;
    }
    if (c == '"' || c == '\\' || c == '\n') luaL_putchar(b, '\\');
    luaL_putchar(b, c);
  }
  luaL_putchar(b, '"');
}

// One conversion: "%", flags, width and precision, letter.
struct Conversion {
  // The longest conversion takes 14 bytes: "%", 6 flags, 2 digits, a point, 2 digits, the letter
  // and the terminator.
  char text[16];
  size_t length = 1;
  bool hasPrecision = false;

  const char* read(lua_State* L, const char* at) {
    const auto digits = [&] {
      for (int i = 0; i < 2 && std::isdigit(static_cast<uint8_t>(*at)); ++i) text[length++] = *at++;
    };
    text[0] = '%';
    while (*at && std::strchr("-+ #0", *at)) {
      if (length > 6) fail(L, "invalid format (repeated flags)");
      text[length++] = *at++;
    }
    digits();
    if (*at == '.') {
      hasPrecision = true;
      text[length++] = *at++;
      digits();
    }
    if (std::isdigit(static_cast<uint8_t>(*at))) fail(L, "invalid format (width or precision too long)");
    text[length++] = *at;
    text[length] = '\0';
    // Stays on the terminator if the format ends early, so the caller's loop stops. The letter is
    // then zero, which the caller rejects as an invalid option.
    return *at ? at + 1 : at;
  }
};

int format(lua_State* L) {
  const char* at = luaL_check_string(L, 1);
  int argument = 1;
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  while (*at) {
    if (*at != '%') {
      luaL_putchar(&b, *at++);
      continue;
    }
    if (*++at == '%') {
      luaL_putchar(&b, *at++);
      continue;
    }
    ++argument;
    if (std::isdigit(static_cast<uint8_t>(*at)) && at[1] == '$') {
      // "%2$s" reads stack slot 3, since slot 1 holds the format. Later conversions without a
      // number continue from there.
      argument = *at - '0' + 1;
      at += 2;
    }
    Conversion c;
    at = c.read(L, at);
    char item[520];  // the longest: %99.99f of the largest number
    int size = 0;
    switch (c.text[c.length - 1]) {
      case 'c':
      case 'd':
      case 'i': size = std::snprintf(item, sizeof(item), c.text, luaL_check_int(L, argument)); break;
      case 'o':
      case 'u':
      case 'x':
      case 'X':
        size = std::snprintf(item, sizeof(item), c.text, static_cast<unsigned>(luaL_check_long(L, argument)));
        break;
      case 'e':
      case 'E':
      case 'f':
      case 'g':
      case 'G': size = std::snprintf(item, sizeof(item), c.text, luaL_check_number(L, argument)); break;
      // Writes straight to the buffer, so it skips the shared append after the switch.
      case 'q': addQuoted(L, &b, argument); continue;
      case 's': {
        const Text s = checkText(L, argument);
        // A width has at most two digits and can't pad a text this long, so it is added whole,
        // zero bytes included. Shorter texts, or those cut by a precision, fit in the item.
        if (!c.hasPrecision && s.length >= 100) {
          lua_pushvalue(L, argument);
          luaL_addvalue(&b);
          continue;
        }
        size = std::snprintf(item, sizeof(item), c.text, s.bytes);
        break;
      }
      default: lua_error(L, "invalid option in `format'");
    }
    // Uses the returned size, not the terminator, so %c with code 0 still adds its byte. A
    // negative size from a failed conversion adds nothing.
    luaL_addlstring(&b, item, static_cast<size_t>(std::clamp(size, 0, static_cast<int>(sizeof(item)) - 1)));
  }
  luaL_pushresult(&b);
  return 1;
}

constexpr luaL_reg kFunctions[] = {
    {"ascii", codeAt},
    {"format", format},
    {"gsub", replace},
    {"strbyte", codeAt},
    {"strchar", fromCodes},
    {"strfind", find},
    {"strlen", length},
    {"strlower", changeCase<false>},
    {"strrep", repeated},
    {"strsub", part},
    {"strupper", changeCase<true>},
};

}  // namespace

extern "C" void lua_strlibopen(lua_State* L) {
  luaL_openlib(L, kFunctions, static_cast<int>(std::size(kFunctions)));
}
