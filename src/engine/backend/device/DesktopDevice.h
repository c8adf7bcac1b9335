#pragma once
#include <functional>
#include <memory>

#include "engine/system/Device.h"

namespace engine {

// frame: runs one whole frame with its input; false: the program ends.
std::unique_ptr<Device> makeDevice(std::function<bool()> frame);

}  // namespace engine
