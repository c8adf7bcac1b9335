#include <cstring>

#include "older/app/OlderApplication.h"
#include "older/world/shell/Core.h"

// usage: older [plain]
int main(int count, char** words) {
  const bool isPlain = count > 1 && std::strcmp(words[1], "plain") == 0;
  OlderApplication game(isPlain ? OlderApplication::Edition::Plain : OlderApplication::Edition::Vietnamese);
  const int code = runApplication(game);
  g_ReleaseCore();  // the map's thread reads the packs, which are destroyed after main
  return code;
}
