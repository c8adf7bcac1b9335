#pragma once
#include <memory>

#include "engine/system/Store.h"

namespace engine {

// The desktop's. Each program sees only its own passwords: another one may talk to another server.
std::unique_ptr<Keyring> makeKeyring(const std::string& program);

}  // namespace engine
