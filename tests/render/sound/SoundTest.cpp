/*
 * Tests music, sound effects and the tables behind them, against an app that records sounds in a
 * list with their path, volume and playing state. The fixture is a data folder itself, so tests
 * write files and look at the app directly. A request for music takes effect only during run(),
 * which waits for the search for music files and then updates the manager in small steps.
 * Singletons are reset around each test, and within one to imitate a restart.
 */
#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "model/PlayerOptions.h"
#include "render/sound/ZELSoundManager.h"
#include "res/DataFolder.h"

namespace {

struct Sound : testing::Test, DataFolder {
  Sound() {
    resetSingletons();
    for (const char* name : {"a.mp3", "b.mp3", "c.ogg"}) write(std::string("data/music/") + name, "music");
  }
  ~Sound() override { resetSingletons(); }

  static ZELSoundManager& manager() { return *ZELSoundManager::getInstance(); }
  // Steps of 1/16 second add up exactly in a float, so run(0.25f) makes four updates and the
  // volumes below can be compared for equality.
  void run(float seconds) {
    manager().waitForMusicSearch();
    app.run(0.05f);
    for (float time = 0; time < seconds; time += 0.0625f) manager().update(0.0625f);
  }
  std::string playing() const {
    std::string names;
    for (const engine::Sound& sound : app.sounds)
      if (sound.playing) names += std::filesystem::path(sound.path).filename();
    return names;
  }
};

TEST_F(Sound, CrossFadesToAnotherTrack) {
  manager().playBackMusic("a");
  run(1);
  manager().playBackMusic("c.ogg");
  manager().playBackMusic("c.ogg");
  run(0.25f);
  // The second request for the same track must not start it twice. Volumes change by 0.5 a second:
  // after a quarter the old track is at 0.5 - 0.125 = 0.375 and the new one at 0.125.
  ASSERT_EQ(playing(), "a.mp3c.ogg");
  EXPECT_EQ(app.sounds[0].volume, 0.375f);
  EXPECT_EQ(app.sounds[1].volume, 0.125f);
  run(0.75f);
  EXPECT_EQ(playing(), "c.ogg");
  EXPECT_TRUE(app.sounds[1].loop);
  EXPECT_EQ(app.sounds[1].volume, 0.5f);
}

TEST_F(Sound, PlaysOnlyTheTrackAskedForLast) {
  manager().playBackMusic("b");
  manager().playBackMusic("a");
  run(1);
  manager().playBackMusic("b");
  manager().playBackMusic("a");  // the playing one
  run(1);
  manager().playBackMusic("missing");
  run(1);
  EXPECT_EQ(playing(), "a.mp3");
  // A single sound in the list means that "b" never started and that "a" was neither restarted nor
  // stopped for the missing track.
  EXPECT_EQ(app.sounds.size(), 1u);
}

TEST_F(Sound, MusicBeginsOnceThereIsASoundDevice) {
  app.hasSoundDevice = false;
  manager().playBackMusic("a");
  run(40);
  EXPECT_EQ(playing(), "");
  app.hasSoundDevice = true;
  run(30);
  run(1);
  EXPECT_EQ(playing(), "a.mp3");
}

TEST_F(Sound, SilencesMusicWhileDuckedOrSwitchedOff) {
  playerOptions()._openSound = false;
  manager().playBackMusic("a");
  run(1);
  EXPECT_EQ(playing(), "");
  playerOptions()._openSound = true;
  // The request made while sound was off isn't relied on; the track is asked for again.
  manager().playBackMusic("a");
  run(1);
  manager().setMusicDucked(true);
  // An update of no length is enough, so ducking cuts the music without a fade.
  manager().update(0);
  EXPECT_EQ(app.sounds.at(0).volume, 0);
  manager().setMusicDucked(false);
  playerOptions()._musicVolume = 0.8f;
  manager().refreshVolume();
  EXPECT_EQ(app.sounds[0].volume, 0.8f);
}

TEST_F(Sound, TakesAZonesMusicElseTheMaps) {
  write("data/datas/mapsinfo.xml",
        R"(<maps><map name="Town" backmusic="c.ogg"/><map name="town" backmusic="a">
    <zones><zone id="1" backmusic="b"/><zone id="2" backmusic=""/></zones></map></maps>)");
  manager().loadMapMusicInfo("town");
  // The name "Town" differs in case and must not match, or zone 2 would get c.ogg. Zone 9 isn't
  // listed and gets the map's track, like zone 2.
  for (const auto& [zone, music] : {std::pair{2, "a.mp3"}, {1, "b.mp3"}, {9, "a.mp3"}}) {
    manager().playMapBackMusic(zone);
    run(1);
    EXPECT_EQ(playing(), music) << zone;
  }
  manager().loadMapMusicInfo("field");
  manager().playMapBackMusic(1);
  EXPECT_EQ(playing(), "");
}

TEST_F(Sound, GetsQuieterWithDistance) {
  write("data/sound/scene/1.wav", "river");
  manager().listenerPos = {100, 100};
  // Another 384 pixels across halve the volume. Height counts double, so 384 up are as quiet as
  // 768 across. At 1281 no sound is made at all.
  const std::pair<Vec2, float> cases[] = {
      {{384, 0}, 0.5f}, {{768, 0}, 0.25f}, {{0, -384}, 0.25f}, {{1281, 0}, -1}};
  for (const auto& [offset, volume] : cases) {
    const int id = manager().playSceneSound("1", Vec2{100, 100} + offset, true, 0);
    EXPECT_EQ(id < 0 ? -1 : app.sounds.back().volume, volume) << offset.x;
  }
  EXPECT_EQ(app.sounds[0].path, path("sndcache/sound_scene_1.wav"));
  EXPECT_EQ(engine::app().files.readText(app.sounds[0].path), "river");
  EXPECT_EQ(manager().playSceneSound("2", {}, false, 0), ZELSoundManager::kNoSound);
}

TEST_F(Sound, PlaysWhatAnUpdateHasChanged) {
  // Both texts have five letters, so a copy in the cache can't be judged by its size alone.
  for (const char* const sound : {"river", "ocean"}) {  // of the same size
    write("data/sound/scene/1.wav", sound);
    resetSingletons();  // the next run
    manager().playSceneSound("1", {}, false, 0);
    EXPECT_EQ(engine::app().files.readText(app.sounds.back().path), sound);
  }
}

TEST_F(Sound, ClicksForButtonsOnlyWithTheSoundOfTheTable) {
  manager().init();  // the table arrives later, as with a first update
  // Section and key match in any case, and spaces, line ends and the trailing remark are dropped.
  // The key of the same name under [item] must not replace 12, which is padded to 00012.wav.
  write("data/datas/sound.ini",
        "[UI]\r\n ButtonClick = 12 // click\n[item]\nbuttonclick=1\n[soundfactor]\nui=0.5");
  write("data/sound/ui/00012.wav", "click");
  ForgetAllPacks();
  engine::app().widgetReleased(*Label::create(""));
  engine::app().widgetReleased(*Button::create());
  ASSERT_EQ(playing(), "sound_ui_00012.wav");
  EXPECT_EQ(app.sounds[0].volume, 0.25f);
}

TEST_F(Sound, ReadsFootstepsAndActionSounds) {
  // No ground table has been written, so these values are built in.
  EXPECT_EQ(manager().getGroundMusic(3)->runFirst, 14000);
  EXPECT_EQ(manager().getGroundMusic(12)->walkFirst, 90000);
  EXPECT_FALSE(manager().getGroundMusic(16));
  // A first number without a count is ignored, which leaves the run at 0. A count of 0 is no
  // better, so item 2 has nothing left and is dropped.
  const auto ground =
      parseGroundSounds(R"(<type><item id="1"><music><walk first="7,2"/><run first="9"/></music></item>
    <item id="2"><music><walk first="7,0"/></music></item></type>)");
  ASSERT_EQ(ground.size(), 1u);
  EXPECT_EQ(ground.at(1).walkCount, 2);
  EXPECT_EQ(ground.at(1).runFirst, 0);

  // Four bytes, two records of 200 and a third one byte short. Record 1 starts at 4 + 200 = 204;
  // its name fills all 16 bytes without a terminator, and reading must stop there. The short
  // record doesn't count, so index 2 finds nothing.
  std::string model(4 + 2 * 200 + 199, '\0');
  model.replace(204 + 48, 16, "0123456789abcdef");
  for (const auto& [offset, value] : {std::pair{64, 3}, {128, 1}, {156, 4}, {164, 2}, {192, 5}})
    model[204 + offset] = static_cast<char>(value);
  write("data/datas/character/0007.pro", model);
  const ZELAniSound& sound = *manager().getAniSound(7, 1);
  EXPECT_EQ(sound.soundName, "0123456789abcdef");
  EXPECT_EQ((std::vector{sound.playFrame, sound.stepFrame1, sound.stepFrame2}), (std::vector{3, -1, 5}));
  EXPECT_FALSE(manager().getAniSound(7, 2));
  EXPECT_FALSE(manager().getAniSound(7, -1));
  EXPECT_EQ(parseAnimationSounds(model.substr(0, 4 + 2 * 200)).size(), 2u);
}

TEST_F(Sound, ReadsAmbientSoundsWithTheirHours) {
  // The later item with id 4 replaces the earlier one, and an hour without start and end is left
  // out. The id "x" isn't a number and must not turn up as 0.
  write("data/MapAddinInfo.xml", R"(<map><scenemusic><item id="x" file="1"/><item id="4" file="1"/>
    <item id="4" MinInterval="5" file="2"><hour/><hour start="6" end="9"/></item></scenemusic></map>)");
  const SceneSoundInfo& info = *manager().getSceneSoundInfo(4);
  EXPECT_EQ(info.file, 2);
  EXPECT_EQ(info.minInterval, 5);
  EXPECT_EQ(info.hours, (std::vector<std::pair<int, int>>{{6, 9}}));
  EXPECT_FALSE(manager().getSceneSoundInfo(0));
}

}  // namespace
