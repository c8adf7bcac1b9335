/*
 * Starts the older client, in the Plain edition only if the first argument is exactly "plain".
 */
#include <cstring>

#include "sandbox/older/OlderApplication.h"

// usage: older [plain]
int main(int count, char** words) {
  const bool isPlain = count > 1 && std::strcmp(words[1], "plain") == 0;
  OlderApplication game(isPlain ? OlderApplication::Edition::Plain : OlderApplication::Edition::Vietnamese);
  return runApplication(game);
}
