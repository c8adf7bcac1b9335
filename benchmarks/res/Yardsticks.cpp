/*
 * Does with libcrypto and minizip what the benchmarks time in the program's own code. The
 * functions take and return standard types, so their callers needn't include the library headers.
 * writeZip() makes the archive that walkZip() reads.
 */
#include "res/Yardsticks.h"

#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>
#include <unzip.h>
#include <zip.h>

#include <numeric>

void encipherWithLibcrypto(const uint8_t key[8], std::vector<uint8_t>& bytes) {
  DES_key_schedule schedule;
  // The unchecked form takes the key without testing its parity or whether it is a weak one.
  DES_set_key_unchecked(reinterpret_cast<DES_cblock*>(const_cast<uint8_t*>(key)), &schedule);
  for (size_t at = 0; at < bytes.size(); at += 8) {
    auto* block = reinterpret_cast<DES_cblock*>(bytes.data() + at);
    // Input and output are the same block, so the bytes are replaced in place; their number must
    // be a multiple of 8.
    DES_ecb_encrypt(block, block, &schedule, DES_ENCRYPT);
  }
}

void writeZip(const std::string& path, const std::vector<std::string>& names,
              const std::vector<std::string>& texts) {
  zipFile zip = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
  for (size_t i = 0; i < names.size(); ++i) {
    const zip_fileinfo info{};
    zipOpenNewFileInZip(zip, names[i].c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                        Z_DEFAULT_COMPRESSION);
    zipWriteInFileInZip(zip, texts[i].data(), static_cast<unsigned>(texts[i].size()));
    zipCloseFileInZip(zip);
  }
  zipClose(zip, nullptr);
}

uint64_t walkZip(const std::string& path) {
  uint64_t sum = 0;
  unzFile zip = unzOpen(path.c_str());
  std::vector<uint8_t> bytes;
  // Follows the archive's directory, which lists the files in the order they were written. After
  // the last one the result is no longer UNZ_OK, which ends the loop.
  for (int more = unzGoToFirstFile(zip); more == UNZ_OK; more = unzGoToNextFile(zip)) {
    unz_file_info info;
    unzGetCurrentFileInfo(zip, &info, nullptr, 0, nullptr, 0, nullptr, 0);
    // The vector keeps its capacity, so memory is allocated only when a file is larger than those
    // before it.
    bytes.resize(info.uncompressed_size);
    unzOpenCurrentFile(zip);
    unzReadCurrentFile(zip, bytes.data(), static_cast<unsigned>(bytes.size()));
    unzCloseCurrentFile(zip);
    sum = std::accumulate(bytes.begin(), bytes.end(), sum);
  }
  unzClose(zip);
  return sum;
}
