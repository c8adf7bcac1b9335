#pragma once
#include <memory>

#include "engine/system/Store.h"

namespace engine {

std::unique_ptr<Keyring> makeKeyring();  // the desktop's

}  // namespace engine
