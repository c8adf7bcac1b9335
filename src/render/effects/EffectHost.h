#pragma once
// What magic effects need from the running game. The game scene fills it in when it starts and empties it
// when it ends. Every member may be empty.
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

struct EffectHost {
  struct EntityPlace {
    int tempId;
    Vec2 position;
  };

  static EffectHost& get();

  // The registered player, NPC or ground item of that temp id, tried in this order; null when there is none.
  std::function<Node*(int tempId)> findEntity;
  // `FindCharacterByID`, else `FindNpcByID`.
  std::function<Node*(int tempId)> findCharacter;
  std::function<std::vector<EntityPlace>()> allEntities;  // in the registry's order, ground items included
  std::function<bool(const Node&)> isEntity;
  std::function<bool(const Node& entity)> isRiding;
  std::function<void()> shakeCamera;
  std::function<void(const std::string& name, Vec2 position)> playMagicSound;
};
