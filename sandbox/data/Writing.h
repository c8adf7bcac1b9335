/*
 * Builds the contents of files by appending to the end of a byte vector, so the order of the calls
 * is the layout of the file.
 */
#pragma once
// Helpers shared by the writers of all file formats.
#include <zlib.h>

#include <cstdint>
#include <string_view>
#include <vector>

namespace writing {

// A little-endian number of `size` bytes.
template <class Number>
void put(std::vector<uint8_t>& to, Number value, int size) {
  // 0x1234 in two bytes gives 34 12; bits beyond the size are dropped.
  for (int i = 0; i < size; ++i) to.push_back(static_cast<uint8_t>(static_cast<uint64_t>(value) >> 8 * i));
}

template <class... Numbers>
void putEach(std::vector<uint8_t>& to, int size, Numbers... values) {
  (put(to, values, size), ...);
}

template <class Bytes>
void append(std::vector<uint8_t>& to, const Bytes& from) {
  to.insert(to.end(), from.begin(), from.end());
}

inline std::vector<uint8_t> rawDeflate(std::string_view bytes) {
  z_stream z{};
  // The negative window size leaves out zlib's header and checksum, which a ZIP entry must not
  // have.
  deflateInit2(&z, Z_BEST_SPEED, Z_DEFLATED, -15, 9, Z_DEFAULT_STRATEGY);
  // Room for the worst case, so that one call of deflate finishes.
  std::vector<uint8_t> out(deflateBound(&z, bytes.size()));
  z.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  z.avail_in = static_cast<uInt>(bytes.size());
  z.next_out = out.data();
  z.avail_out = static_cast<uInt>(out.size());
  deflate(&z, Z_FINISH);
  out.resize(z.total_out);
  deflateEnd(&z);
  return out;
}

}  // namespace writing
