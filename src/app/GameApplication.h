#pragma once
#include "engine/engine.h"

// The program as the engine starts it, sends it to the background and brings it back.
class GameApplication : public engine::Application {
 public:
  bool launched() override;
  void toBackground() override;
  void toForeground() override;
};

// Effects and character states, needed before any scene. What is read already stays.
void loadEarlyTables();

// The one text that lies above every scene; it takes the former one's place.
void setNotificationNode(Node*, Vec2 at);

float contentScale(float frameHeight);  // of the older layouts, for a window so many pixels high

void setUpDataFiles();  // search paths and packs; updated files win over those that came with the program
