#include "core/Singleton.h"

#include <vector>

namespace {

std::vector<void (*)()>& destructors() {
  static std::vector<void (*)()> list;
  return list;
}

}  // namespace

void detail::rememberSingleton(void (*destroy)()) { destructors().push_back(destroy); }

void resetSingletons() {
  // A destructor may use, and so create, another singleton.
  while (!destructors().empty()) {
    const auto destroy = destructors().back();
    destructors().pop_back();
    destroy();
  }
}
