#pragma once
// What the chat asks; see shell/CoreShell.h. The texts are sent unchanged.
#include <cstdint>
#include <string>

namespace request {

struct FindChannel {  // its id comes later, as ChannelNamed
  std::string name;
};
struct ListenToChannel {
  uint32_t channel = 0;
  bool on = true;
};
struct Say {
  uint32_t channel = 0;
  std::string text;
  uint32_t link = 0;  // the item that it names
  uint8_t cost = 0;
};
struct SayTo {
  std::string player;  // as the server writes it
  std::string text;
  uint32_t link = 0;
};
struct GmCommand {
  std::string text;
};

}  // namespace request
