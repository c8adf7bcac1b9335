#pragma once
// JSON from files and servers. Include RapidJSON only through this header.
#include <string_view>

// RapidJSON's stack adds an offset to a null pointer before its first allocation. That is harmless, but the
// sanitizer would abort on it.
#ifdef __clang__
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#endif
#include <rapidjson/internal/stack.h>
#ifdef __clang__
#pragma clang attribute pop
#endif
#include <rapidjson/document.h>

// Returns a null value for invalid JSON. Safe at any nesting depth. Every number is a double and may be
// infinite.
rapidjson::Document parseJson(std::string_view text);
