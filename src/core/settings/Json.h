#pragma once
// JSON from files and servers. RapidJSON is included by this door only.
#include <string_view>

// Its stack compares null plus an offset with null before it first allocates; that is harmless, but would end
// every run under the sanitizer.
#ifdef __clang__
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#endif
#include <rapidjson/internal/stack.h>
#ifdef __clang__
#pragma clang attribute pop
#endif
#include <rapidjson/document.h>

// Null when the text isn't JSON. Any text is safe, however deep; every number is a double, possibly infinite.
rapidjson::Document parseJson(std::string_view text);
