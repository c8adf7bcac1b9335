// Ending frames and the program while other threads are running.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/backend/Assembly.h"
#include "engine/backend/curl/CurlHttp.h"
#include "engine/backend/device/DesktopDevice.h"
#include "engine/backend/none/None.h"
#include "engine/backend/sound/SdlAudio.h"
#include "engine/engine.h"
#include "engine/system/Folder.h"
#include "engine/system/TlsServer.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

// Built from the current folder, so the program has to be started where engine/fuzz can be found.
const std::string kTone = std::filesystem::current_path().string() + "/engine/fuzz/sound/tone.ogg";

// Uses every service in its destructor.
struct UsesServicesOnExit : Node {
  int* deaths = nullptr;
  bool init(int& count) {
    deaths = &count;
    return Node::init();
  }
  // Runs while the assembly is being torn down and expects the services still to answer: sounds
  // are refused with -1, a request never calls back, a label can still be measured and the store
  // still takes a number. Each run stores the new count, so the last one leaves the total.
  ~UsesServicesOnExit() override {
    ++*deaths;
    app().audio.stop(0);
    EXPECT_EQ(app().audio.play(kTone), -1);
    app().http.send({.url = "https://127.0.0.1:1/"}, [](const HttpReply&) { ADD_FAILURE(); });
    app().pictures.dropUnused();
    Label* label = app().scenes.overlay().add(Label::create("Tạm biệt"), {});
    EXPECT_GT(label->size().width, 0);
    app().store.setNumber("gone", *deaths);
  }
};

TEST(EndThreads, NodesHeldByCallbacksAreDestroyedBeforeTheServices) {
  // Declared before the server, so they outlive its handler, which refers to both.
  std::atomic<bool> asked = false, leave = false;
  TlsServer server;
  server.server().Get("/slow", [&](const httplib::Request&, httplib::Response&) {
    // Reports that the request has arrived, then holds it open until the test lets go.
    for (asked = true; !leave;) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  });
  server.start();
  const Folder folder;
  const int before = Life::ownedObjects();
  int deaths = 0;
  {
    Platform platform{.packagedFolder = folder.path(), .writableFolder = folder.path()};
    platform.clock = std::make_unique<Clock>();
    platform.graphics = std::make_unique<Graphics>();
    platform.screen = std::make_unique<NoneScreen>(Size{100, 100});
    platform.keyboard = std::make_unique<Keyboard>();
    platform.http = makeHttp();
    platform.audio = makeAudio();
    platform.device = makeDevice([] { return false; });
    const Assembly assembly(std::move(platform));
    app().files.write("own.pem", bytesOf(server.certificate()));
    app().http.trust("own.pem");
    // Each call makes a new node whose only owner is the returned callback. Four callbacks and one
    // child of the overlay make the 5 deaths expected below. Calling any of these callbacks fails
    // the test.
    const auto keeping = [&] {
      return [kept = RefPtr<Node>(make<UsesServicesOnExit>(deaths))](auto&&...) { ADD_FAILURE(); };
    };
    app().http.send({.url = server.url("/slow")}, keeping());
    app().audio.whenFinished(app().audio.play(kTone, true), keeping());
    app().audio.preload(kTone + "missing", keeping());
    app().later(keeping());
    app().device.messageBox("never seen", "");
    app().scenes.overlay().addChild(make<UsesServicesOnExit>(deaths));
    // Waits up to 4000 * 5 ms = 20 s for the request to reach the server, so that the assembly
    // ends in the middle of a transfer.
    for (int i = 0; i < 4000 && !asked; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  // Set only after the block, so the assembly has to shut down without getting this reply.
  leave = true;
  EXPECT_TRUE(asked);
  EXPECT_EQ(deaths, 5);
  EXPECT_EQ(Life::ownedObjects(), before);
  // A new Files and Store read the number from the disk, which shows that what the destructors
  // stored was also saved.
  Files files(folder.path(), folder.path());
  EXPECT_EQ(Store(files).number("gone", 0), 5);
}

TEST(EndThreads, AWorkerMayBeTheLastOwnerWhileTheFrameEnds) {
  TestApp test;
  const int before = test.liveObjects();
  for (int round = 0; round < 300; ++round) {
    std::vector<RefPtr<Node>> nodes(50);
    for (auto& node : nodes) node = make<Node>();
    // The closure takes over the vector, so clear() drops the last references on the worker while
    // the main thread is in frame(). The many rounds vary how the two overlap.
    std::thread worker([carried = std::move(nodes)]() mutable { carried.clear(); });
    test.frame();
    worker.join();
  }
  EXPECT_EQ(test.liveObjects(), before);
}

}  // namespace
}  // namespace engine
