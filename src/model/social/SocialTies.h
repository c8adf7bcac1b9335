#pragma once
#include <map>

#include "model/social/SocialRules.h"

struct WaitingPet {
  uint32_t id = 0, npcId = 0;
  std::string name, owner;
  uint8_t state = 0;
  uint32_t termSeconds = 0;
};

// Whom the player's character belongs to or knows, as the server last said.
struct SocialTies {
  Group guild{GroupKind::Guild}, family{GroupKind::Family};
  Relations m_relations;
  std::map<uint32_t, WaitingPet> m_waitingPets;  // other players' pets that wait for adoption, by id

  Group& group(GroupKind kind) { return kind == GroupKind::Guild ? guild : family; }
  bool FindTongMember(const std::string& name) const { return guild.hasMember(name); }
  bool FindSeptMember(const std::string& name) const { return family.hasMember(name); }
  RelationType GetRelationType(const std::string& name) const {
    const auto entry = m_relations.find(name);
    return entry == m_relations.end() ? RelationType::None : entry->second.type;
  }
};
