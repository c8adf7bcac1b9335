#include "core/Singleton.h"

#include <utility>
#include <vector>

namespace {

std::vector<std::function<void()>>& destructors() {
  static std::vector<std::function<void()>> list;
  return list;
}

}  // namespace

void detail::rememberSingleton(std::function<void()> destroy) { destructors().push_back(std::move(destroy)); }

void resetSingletons() {
  // A destructor may use, and so create, another singleton.
  while (!destructors().empty()) {
    const auto destroy = destructors().back();
    destructors().pop_back();
    destroy();
  }
}
