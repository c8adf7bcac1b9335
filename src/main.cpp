/*
 * Runs one GameApplication and returns its result as the exit code.
 */
#include "app/GameApplication.h"

int main() {
  GameApplication game;
  return runApplication(game);
}
