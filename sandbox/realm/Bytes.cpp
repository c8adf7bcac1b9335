/*
 * Reads and replaces files, makes random bytes, and turns bytes into hex text and MD5 digests.
 * Random bytes come from OpenSSL until seedRandomBytes() fills g_repeatable, the one state shared
 * here. From then on a seeded generator supplies them to all callers.
 */
#include "sandbox/realm/Bytes.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <memory>
#include <optional>
#include <random>
#include <sstream>
#include <stdexcept>

namespace realm {
namespace {
std::optional<std::minstd_rand> g_repeatable;
}

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("Can't read " + path.string());
  std::ostringstream bytes;
  bytes << file.rdbuf();
  return std::move(bytes).str();
}

// The bytes go into a neighbour file, such as a.xml.new for a.xml, and only the rename puts them
// in place. If writing fails, the exception comes before the rename and the old file stays as it
// was.
void writeFile(const fs::path& path, std::string_view bytes) {
  const fs::path fresh = path.string() + ".new";
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(fresh.c_str(), "wb"), std::fclose);
  // Without fsync, a power cut after the rename could leave an empty file.
  if (!file || std::fwrite(bytes.data(), 1, bytes.size(), file.get()) != bytes.size() ||
      std::fflush(file.get()) != 0 || fsync(fileno(file.get())) != 0)
    throw std::runtime_error("Can't write " + path.string() + ": " + std::strerror(errno));
  fs::rename(fresh, path);
}

std::string randomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (g_repeatable) {
    // Bits 8 to 15 of each generated number make one byte.
    for (char& byte : bytes) byte = static_cast<char>((*g_repeatable)() >> 8);
    return bytes;
  }
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
    throw std::runtime_error("The random number generator failed");
  return bytes;
}

void seedRandomBytes(unsigned seed) { g_repeatable.emplace(seed); }

std::string hex(std::string_view bytes) {
  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  // The byte is unsigned so that the shift gives an index from 0 to 15: 0xAF becomes "af".
  for (const unsigned char byte : bytes) text += {kDigits[byte >> 4], kDigits[byte & 15]};
  return text;
}

std::string md5(std::string_view bytes) {
  std::string digest(16, '\0');
  EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, EVP_md5(),
             nullptr);
  return hex(digest);
}

}  // namespace realm
