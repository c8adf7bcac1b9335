#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace tour {

// A situation of the newer game that taps alone hardly ever lead to, and the presses by which players go on.
// NAME is the own character, OTHER the partner.
struct NewerOccasion {
  const char* name;
  uint32_t npcId;  // the townsperson he talks to; 0: nobody; `kPartner`: the partner's menu
  std::vector<const char*> commands;  // for the realm, before
  // As `RandomGame::pressSoon` takes them. ITEM: something in the bag. OPTION: an answer in the dialogue.
  // #name: the node of that name, not a text. @name: the figure of that name. STORED name: a thing in the
  // chest. !command: no press, but a command for the realm.
  std::vector<const char*> presses;

  static constexpr uint32_t kPartner = 1;
};

std::span<const NewerOccasion> newerOccasions();

}  // namespace tour
