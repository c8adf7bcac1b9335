#pragma once
// Libraries whose names would clash with ours.
#include <cstdint>
#include <string>
#include <vector>

void encipherWithLibcrypto(const uint8_t key[8], std::vector<uint8_t>& bytes);  // DES, each block for itself

// A ZIP archive of deflated files, and a walk through it that reads every one; answers all their bytes' sum.
void writeZip(const std::string& path, const std::vector<std::string>& names,
              const std::vector<std::string>& texts);
uint64_t walkZip(const std::string& path);
