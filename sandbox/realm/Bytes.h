#pragma once
// The realm keeps bytes in strings. Failures throw std::runtime_error with a message for the user.
#include <filesystem>
#include <string>
#include <string_view>

namespace realm {

namespace fs = std::filesystem;

std::string readFile(const fs::path&);
void writeFile(const fs::path&, std::string_view bytes);  // atomic

std::string randomBytes(size_t count);
void seedRandomBytes(unsigned);           // for simulations: from now on they are the same each time
std::string hex(std::string_view bytes);  // lower case
std::string md5(std::string_view bytes);  // as hex

template <class Record>
std::string bytesOf(const Record& record) {
  return {reinterpret_cast<const char*>(&record), sizeof record};
}

}  // namespace realm
