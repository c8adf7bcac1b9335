// Runs a fuzz target over the files saved for it, with little memory, as an ordinary test.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*))
    __attribute__((weak));

namespace {
constexpr size_t kMostAtOnce = 512u << 20;  // no reader may ask for more because a file says so

void checkRequest(const volatile void*, size_t size) {
  if (size > kMostAtOnce) {
    std::fprintf(stderr, "asked for %zu bytes at once\n", size);
    std::abort();
  }
}
}  // namespace

int main(int count, char** names) {
  if (__sanitizer_install_malloc_and_free_hooks)
    __sanitizer_install_malloc_and_free_hooks(checkRequest, [](const volatile void*) {});
  LLVMFuzzerTestOneInput(nullptr, 0);
  size_t files = 0;
  for (int i = 1; i < count; ++i) {
    std::vector<std::filesystem::path> saved;
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(names[i], missing))
      saved.push_back(entry.path());
    std::sort(saved.begin(), saved.end());
    for (const auto& path : saved) {
      std::ifstream file(path, std::ios::binary);
      const std::vector<char> bytes{std::istreambuf_iterator<char>(file), {}};
      std::fprintf(stderr, "%s\n", path.filename().c_str());  // the last one named is the one that failed
      LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
      ++files;
    }
  }
  std::printf("%zu saved files\n", files);
  return 0;
}
