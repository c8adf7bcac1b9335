#pragma once
#include "app/GameApplication.h"

// The same client with another beginning: after the update comes the start screen of the older game.
class OlderApplication : public GameApplication {
 public:
  enum class Edition { Vietnamese, Plain };
  explicit OlderApplication(Edition edition) : m_edition(edition) {}

 protected:
  Node* firstLayer() override;

 private:
  const Edition m_edition;
};

// Puts the learned skills on the eight skill keys, those first that can't be the main attack, once the saved
// ones are restored.
void fillSkillKeys();
