/*
 * Times reading 10,000 small files through the program's pack layer against minizip walking the
 * same archive from front to back. The archive is written and registered with the manifest first.
 * Both sides then add up the bytes they read, and the ratio counts only if the sums agree and
 * aren't zero.
 */
#include <numeric>

#include "Bench.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "res/ResFile.h"
#include "res/Yardsticks.h"
#include "res/archives/PakManifest.h"

namespace {

// Returns the sum of all their bytes.
uint64_t readAll(const std::vector<std::string>& names) {
  ForgetAllPacks();  // minizip reopens the archive too
  uint64_t sum = 0;
  std::vector<uint8_t> bytes;
  for (const std::string& name : names) {
    const ResFile file(OpenResFile(name));
    // A file that can't be opened makes the whole sum zero, which measure() takes as failure.
    if (!file) return 0;
    bytes.resize(file->getSize());
    file->_read(bytes.data(), static_cast<uint32_t>(bytes.size()));
    // The 64-bit sum is the initial value, so the bytes are added in 64 bits and carry over from
    // file to file.
    sum = std::accumulate(bytes.begin(), bytes.end(), sum);
  }
  return sum;
}

double measure() {
  const TestApp test;
  std::vector<std::string> names, texts;
  for (int i = 0; i < 10000; ++i) {
    names.push_back(textf("maps/town/%d.txt", i));
    std::string& text = texts.emplace_back();
    for (int line = 0; line < 20; ++line) text += textf("line %d of a small text\n", i * line);
  }
  app().files.makeFolder("data");
  const std::string path = app().files.writableFolder() + "data/maps.pak";
  writeZip(path, names, texts);
  PakManifest::getInstance().setFromFileList({"maps.pak"}, true);

  uint64_t ours = 0, theirs = 0;
  const double ratio = bench::ratio([&] { ours = readAll(names); }, [&] { theirs = walkZip(path); });
  ForgetAllPacks();
  return ours && ours == theirs ? ratio : 1e9;
}

const bench::Row row{"10,000 small deflated entries, to minizip in order", 1, measure};

}  // namespace
