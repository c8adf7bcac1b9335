// Runs a fuzz target over the files saved for it, with little memory, as an ordinary test.
// Usage: replay_FOLDER tests/FOLDER/fuzz/NAME
#include <dlfcn.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <vector>

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*))
    __attribute__((weak));

namespace {
constexpr size_t kMostAtOnce = 512u << 20;  // no reader may allocate more, whatever a file claims

void checkRequest(const volatile void*, size_t size) {
  if (size > kMostAtOnce) {
    std::fprintf(stderr, "asked for %zu bytes at once\n", size);
    std::abort();
  }
}
}  // namespace

int main(int count, char** words) {
  const std::filesystem::path folder = count == 2 ? words[1] : "";
  const std::string entryPoint = "fuzz_" + folder.filename().string();
  const auto target =
      reinterpret_cast<int (*)(const uint8_t*, size_t)>(dlsym(RTLD_DEFAULT, entryPoint.c_str()));
  if (!target) {
    std::fprintf(stderr, "usage: %s tests/FOLDER/fuzz/NAME\n", words[0]);
    return 2;
  }
  if (__sanitizer_install_malloc_and_free_hooks)
    __sanitizer_install_malloc_and_free_hooks(checkRequest, [](const volatile void*) {});
  target(nullptr, 0);

  std::vector<std::filesystem::path> saved;
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
    saved.push_back(entry.path());
  std::sort(saved.begin(), saved.end());
  for (const auto& path : saved) {
    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes{std::istreambuf_iterator<char>(file), {}};
    std::fprintf(stderr, "%s\n", path.filename().c_str());  // the last one named is the one that failed
    target(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
  }
  std::printf("%zu saved files\n", saved.size());
  return 0;
}
