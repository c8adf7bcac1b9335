#pragma once
// Libraries whose names would clash with ours.
#include <cstdint>
#include <string>
#include <vector>

void encipherWithLibcrypto(const uint8_t key[8], std::vector<uint8_t>& bytes);  // DES in ECB mode

// Writes a ZIP archive of deflated files, and reads every file of one, returning the sum of all bytes.
void writeZip(const std::string& path, const std::vector<std::string>& names,
              const std::vector<std::string>& texts);
uint64_t walkZip(const std::string& path);
