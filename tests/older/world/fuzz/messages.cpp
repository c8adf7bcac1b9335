// A stream of messages to a character that stands in the older world, then a second of its life.
#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "engine/test/TestApp.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/SendOlder.h"
#include "tests/older/world/Entry.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  TestApp test;
  StorageFolder folder;
  // Takes the messages that the world would send and answers true for each, so the run needs no
  // server.
  redirectOlder([](std::string_view) { return true; });
  {
    // The block ends the shell before the redirection is lifted and the singletons are reset.
    KCoreShell shell;
    const auto feed = [&](const Message& stream) {
      eachMessage(stream, [&](const Message& message) {
        shell.NetMsgCallbackFunc(message);
        return true;
      });
    };
    // The entry comes first, so that the fuzzed bytes meet a character already in the world.
    for (const std::string& bytes : OlderEntry{.peaceful = true}.messages())
      feed({bytes.data(), bytes.size()});
    feed({data, size});
    constexpr int kTicks = 18;
    for (int i = 0; i < kTicks; ++i) shell.Breathe();
  }
  redirectOlder({});
  // The next input runs in the same process and must not find texts of this one.
  strCoreInfo.clear();
  resetSingletons();
  return 0;
}
