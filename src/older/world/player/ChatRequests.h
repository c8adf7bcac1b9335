#pragma once
// What the chat asks; see shell/CoreShell.h. The texts are sent unchanged.
#include <cstdint>
#include <string>

namespace request {

struct FindChannel {  // its id comes later, as ChannelNamed
  std::string name;
};
bool carryOut(const FindChannel&);
struct ListenToChannel {
  uint32_t channel = 0;
  bool on = true;
};
bool carryOut(const ListenToChannel&);
struct Say {
  uint32_t channel = 0;
  std::string text;
  uint32_t link = 0;  // the item that it names
  uint8_t cost = 0;
};
bool carryOut(const Say&);
struct SayTo {
  std::string player;  // as the server writes it
  std::string text;
  uint32_t link = 0;
};
bool carryOut(const SayTo&);
struct GmCommand {
  std::string text;
};
void carryOut(const GmCommand&);

}  // namespace request
