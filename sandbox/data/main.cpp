// Writes all data that the client reads: sample_data SANDBOX DRAWN FOLDER
#include <cstdio>
#include <exception>

#include "sandbox/data/Makers.h"

// The try covers the whole function: an exception becomes one line on stderr and exit code 1,
// while wrong arguments give 2.
int main(int count, char** words) try {
  if (count != 4) {
    std::fputs("usage: sample_data SANDBOX DRAWN FOLDER\n", stderr);
    return 2;
  }
  // Nothing is written until all files have been made.
  const FileSet files = makeAll(words[1], words[2]);
  writeFolder(words[3], files);
  size_t size = 0;
  for (const auto& file : files) size += file.second.size();
  std::printf("%zu files, %.1f MB in %s\n", files.size(), static_cast<double>(size) / 1e6, words[3]);
  return 0;
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
