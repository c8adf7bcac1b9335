/*
 * Turns a status into its name; kTexts must keep the order of Stream::Status, with
 * StreamUnknownError last.
 */
#include "res/streams/Stream.h"

const char* Stream::getStatusString(uint32_t status) {
  static constexpr const char* kTexts[] = {"StreamOk",          "StreamIOError", "StreamEOS",
                                           "StreamIllegalCall", "StreamClosed",  "StreamUnknownError"};
  return status <= StreamUnknownError ? kTexts[status] : "Invalid Stream::Status";
}
