#pragma once
#include "engine/system/Device.h"

namespace engine {

// Gives the device the methods that record the default microphone into an ".m4a" file: hasRecordPermission,
// requestRecordPermission, startRecord (path), stopRecord, cancelRecord and getAmplitude (0 to 32767).
void provideMicrophone(Device&);

}  // namespace engine
