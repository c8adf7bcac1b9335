#pragma once
#include "engine/engine.h"

// Handles the program's launch and its moves to the background and the foreground.
class GameApplication : public engine::Application {
 public:
  bool launched() override;
  void toBackground() override;
  void toForeground() override;

 protected:
  virtual Node* firstLayer();  // of the first scene: the update, which leads to the login
};

// Loads effects and character states, which the login and the game need. Data already loaded is kept.
void loadEarlyTables();

// Sets the single notification shown above every scene, replacing the previous one.
void setNotificationNode(Node*, Vec2 at);

float contentScale(float frameHeight);  // the scale of the older layouts for this window height in pixels

void setUpDataFiles();  // search paths and packs; updated files override packaged ones
