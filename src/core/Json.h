#pragma once
// RapidJSON, to be included by this door only. Its stack compares null plus an offset with null before it
// first allocates; that is harmless, but would end every run under the sanitizer.
#ifdef __clang__
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#endif
#include <rapidjson/internal/stack.h>
#ifdef __clang__
#pragma clang attribute pop
#endif
#include <rapidjson/document.h>
