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
