#pragma once
// Turns the saved state of a service into bytes and back. It handles trivially copyable types, strings,
// standard containers, pairs, and structs with a member `auto fields() { return std::tie(a, b); }`.
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

namespace realm {

template <class T>
void serialize(std::string& bytes, const T& value) {
  const auto each = [&](const auto&... field) { (serialize(bytes, field), ...); };
  if constexpr (requires(T& t) { t.fields(); }) {
    std::apply(each, const_cast<T&>(value).fields());
  } else if constexpr (requires { typename T::first_type; }) {
    each(value.first, value.second);
  } else if constexpr (std::is_trivially_copyable_v<T>) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  } else {
    each(static_cast<uint32_t>(value.size()));
    for (const auto& element : value) each(element);
  }
}

// Consumes the start of `bytes`. Throws std::out_of_range if they end too early.
template <class T>
void deserialize(std::string_view& bytes, T& value) {
  const auto each = [&](auto&... field) { (deserialize(bytes, field), ...); };
  if constexpr (requires { value.fields(); }) {
    std::apply(each, value.fields());
  } else if constexpr (requires { typename T::first_type; }) {
    each(value.first, value.second);
  } else if constexpr (std::is_trivially_copyable_v<T>) {
    if (bytes.size() < sizeof value) throw std::out_of_range("saved state is too short");
    std::memcpy(static_cast<void*>(&value), bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
  } else {
    uint32_t count = 0;
    each(count);
    value.clear();
    for (; count > 0; --count) {
      if constexpr (requires { typename T::mapped_type; }) {
        typename T::key_type key{};
        each(key);
        each(value[key]);
      } else {
        typename T::value_type element{};
        each(element);
        value.insert(value.end(), std::move(element));
      }
    }
  }
}

}  // namespace realm
