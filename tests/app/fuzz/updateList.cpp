// Arbitrary bytes as an update list: no path may lead outside the folder.
#include <cstdlib>

#include "app/UpdateList.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto list = UpdateList::read({data, size});
  if (!list) return 0;
  for (const std::string& name : list->names())
    if (name.empty() || ("/" + name + "/").find("/../") != std::string::npos) std::abort();
  return 0;
}
