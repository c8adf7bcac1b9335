/*
 * Plays sound effects and steers the music. An effect's name becomes a pack path, SoundFiles turns
 * that into a real file, and the audio engine plays it at a volume made of distance, options and a
 * factor of the ini file. Music goes through BackMusic, which is given its target volume anew in
 * each update. The tables are loaded when first needed and then kept.
 */
#include "render/sound/ZELSoundManager.h"

#include "core/Singleton.h"
#include "model/PlayerOptions.h"
#include "render/sound/BackMusic.h"
#include "render/sound/SoundFiles.h"
#include "res/ResFile.h"

namespace {

constexpr int kMaxLoadAttempts = 10;  // the packs may not be there yet at the first
constexpr float kMaxDistancePixels = 1280;
// Distances for the volume are counted in these cells, so 32 pixels down weigh as much as 64
// across.
constexpr Size kCell{64, 32};
constexpr float kDefaultRangeCells = 6;
// 384 / 64 gives 6 cells, the same as the default.
constexpr float kFigureRangePixels = 384;

// In the order of ZELSoundEnum.
constexpr const char* kFolders[] = {"sound\\Magic",
                                    "sound\\character",
                                    "sound\\character\\male",
                                    "sound\\character\\female",
                                    "sound\\npc",
                                    "sound\\ground",
                                    "sound\\item",
                                    "sound\\scene"};

std::string soundPath(ZELSoundEnum kind, const std::string& name) {
  // The enum's value is the index, so both orders must agree. Magic with "fire" gives
  // "sound\Magic\fire.wav"; a kind beyond the list gets an empty folder.
  const auto index = static_cast<size_t>(kind);
  return textf("%s\\%s.wav", index < std::size(kFolders) ? kFolders[index] : "", name.c_str());
}

bool isNoSound(const std::string& name) { return name.empty() || name == "null"; }

bool effectsAudible() { return playerOptions()._openSound && playerOptions()._soundVolume > 0; }

std::string readPacked(const std::string& path) {
  const auto bytes = readResFile(path);
  return bytes ? std::string(textOf(*bytes)) : "";
}

// The first of the packed files that has content, else the loose file.
std::string readFirst(std::initializer_list<const char*> packedPaths, const char* loosePath) {
  for (const char* path : packedPaths)
    if (std::string text = readPacked(path); !text.empty()) return text;
  return app().files.readText(loosePath);
}

// The pointer stays valid when rows are added, but not when the table is replaced.
template <class Row>
const Row* findRow(const std::unordered_map<int, Row>& table, int id) {
  const auto found = table.find(id);
  return found != table.end() ? &found->second : nullptr;
}

}  // namespace

ZELSoundManager* ZELSoundManager::getInstance() { return &singleton<ZELSoundManager>(); }

// m_music is made from m_files, so m_files must be declared before it: members are initialised in
// the order of their declaration.
ZELSoundManager::ZELSoundManager()
    : m_soundIniAttemptsLeft(kMaxLoadAttempts),
      m_sceneSoundAttemptsLeft(kMaxLoadAttempts),
      m_files(std::make_shared<SoundFiles>()),
      m_music(std::make_shared<BackMusic>(m_files)) {}

ZELSoundManager::~ZELSoundManager() = default;

void ZELSoundManager::init() {
  // The flag is set before the work, so the many callers of init can call it each time at no cost.
  if (std::exchange(m_initialized, true)) return;
  app().files.makeFolder(SoundFiles::cacheFolder());
  loadSoundIni();
  installUIClickSound();
}

void ZELSoundManager::installUIClickSound() {
  // Replaces the handler set before. The manager is looked up at each click, so the handler holds
  // no pointer to it.
  app().widgetReleased = [](Widget& widget) {
    if (!dynamic_cast<Button*>(&widget) && !dynamic_cast<CheckBox*>(&widget)) return;
    getInstance()->playUISound(getInstance()->getButtonClickSound());
  };
}

bool ZELSoundManager::isSoundEnabled() { return playerOptions()._openSound; }

std::string ZELSoundManager::resolveSoundFile(const std::string& packPath) {
  // Unpacking writes into the cache folder, which init makes.
  init();
  return m_files->resolve(packPath);
}

// ---- Effects

int ZELSoundManager::playSoundAt(const std::string& path, Vec2 position, float factor, bool loop,
                                 float rangePixels) {
  // Tested before the file is resolved, so silent or distant sounds cost no reading. This limit is
  // in pixels, not in cells.
  if (!effectsAudible() || (position - listenerPos).length() > kMaxDistancePixels) return kNoSound;
  const std::string file = resolveSoundFile(path);
  if (file.empty()) return kNoSound;
  return app().audio.play(file, loop, volumeAt(position, factor, rangePixels));
}

float ZELSoundManager::volumeAt(Vec2 position, float factor, float rangePixels) const {
  const Vec2 offset = position - listenerPos;
  // With the default range of 6, 640 pixels to the right are 10 cells and give 6 / 10 = 0.6 of the
  // volume; 640 pixels down are 20 cells and give 0.3. The division is reached only beyond the
  // range, so never with 0 cells.
  const float cells = std::hypot(offset.x / kCell.width, offset.y / kCell.height);
  const float range = rangePixels > 0 ? rangePixels / kCell.width : kDefaultRangeCells;
  return (cells <= range ? 1 : range / cells) * playerOptions()._soundVolume * factor;
}

void ZELSoundManager::playCharacterSound(ZELSoundEnum kind, const std::string& name, Vec2 position) {
  if (!isNoSound(name))
    playSoundAt(soundPath(kind, name), position, soundIni().sceneFactor, false, kFigureRangePixels);
}

void ZELSoundManager::playMagicSound(const std::string& name, Vec2 position) {
  playCharacterSound(ZELSoundEnum::Magic, name, position);
}

void ZELSoundManager::playItemSoundAt(const std::string& name, Vec2 position) {
  // Items also use "0" for no sound.
  if (name != "0") playCharacterSound(ZELSoundEnum::Item, name, position);
}

// The caller keeps the returned id to move or stop the sound later, which a looping one needs.
int ZELSoundManager::playSceneSound(const std::string& name, Vec2 position, bool loop, float rangePixels) {
  if (isNoSound(name)) return kNoSound;
  return playSoundAt(soundPath(ZELSoundEnum::Scene, name), position, soundIni().circumstanceFactor, loop,
                     rangePixels);
}

void ZELSoundManager::moveSceneSound(int audioId, Vec2 position, float rangePixels) {
  // There is no cut-off here: a sound that gets beyond kMaxDistancePixels goes on, only quieter.
  app().audio.setVolume(audioId, volumeAt(position, soundIni().circumstanceFactor, rangePixels));
}

void ZELSoundManager::stopSound(int audioId) {
  if (audioId != kNoSound) app().audio.stop(audioId);
}

int ZELSoundManager::playSound2D(const std::string& path, float factor) {
  if (!effectsAudible()) return kNoSound;
  const std::string file = resolveSoundFile(path);
  return file.empty() ? kNoSound : app().audio.play(file, false, playerOptions()._soundVolume * factor);
}

void ZELSoundManager::playNumbered(const char* folder, unsigned number) {
  if (number != 0) playSound2D(textf("%s\\%05u.wav", folder, number), soundIni().uiFactor);
}

void ZELSoundManager::playItemSound(unsigned number) { playNumbered("sound\\item", number); }

void ZELSoundManager::playUISound(unsigned number) { playNumbered("sound\\ui", number); }

void ZELSoundManager::playUISound2(unsigned number) { playNumbered("sound2\\ui", number); }

void ZELSoundManager::playWeatherSound(const std::string& fileName) {
  // This name brings its own extension, unlike those given to soundPath.
  if (!fileName.empty() && fileName != "nomusic")
    playSound2D("sound\\other\\" + fileName, soundIni().circumstanceFactor);
}

// ---- Music

void ZELSoundManager::loadMapMusicInfo(const std::string& mapName) {
  init();
  // Only the table is replaced; the music changes with the next playMapBackMusic. An unknown map
  // leaves the table empty, and that call then stops the music.
  m_mapMusic = parseMapMusic(readPacked("datas\\mapsinfo.xml"), mapName);
}

void ZELSoundManager::playMapBackMusic(int zoneId) {
  const std::string* const zoneMusic = findRow(m_mapMusic.zones, zoneId);
  playBackMusic(zoneMusic ? *zoneMusic : m_mapMusic.music);
}

void ZELSoundManager::playBackMusic(const std::string& name) {
  init();
  // currentMusicTargetVolume reads m_soundIni directly, so a load that failed in init must be
  // tried again here.
  loadSoundIni();
  if (name.empty() || !isSoundEnabled()) return stopBackMusic();
  // A dot anywhere counts as an extension: "town" becomes "town.mp3", but "town.ogg" stays as it
  // is.
  m_music->play(name.find('.') == std::string::npos ? name + ".mp3" : name);
  // The new track may still be searched for, so this sets the volume of the one that is playing.
  refreshVolume();
}

void ZELSoundManager::stopBackMusic() { m_music->stop(); }

void ZELSoundManager::refreshVolume() { m_music->setTargetVolume(currentMusicTargetVolume()); }

void ZELSoundManager::update(float dt) { m_music->update(dt, currentMusicTargetVolume()); }

// Takes effect with the next update. The track goes on at volume 0, so it doesn't start over
// afterwards.
void ZELSoundManager::setMusicDucked(bool ducked) { m_ducked = ducked; }

float ZELSoundManager::currentMusicTargetVolume() const {
  return m_ducked || !isSoundEnabled() ? 0 : playerOptions()._musicVolume * m_soundIni.musicFactor;
}

void ZELSoundManager::waitForMusicSearch() { BackMusic::waitForSearches(); }

// ---- Tables

const SoundIni& ZELSoundManager::soundIni() {
  loadSoundIni();
  return m_soundIni;
}

void ZELSoundManager::loadSoundIni() {
  if (m_soundIniAttemptsLeft == 0) return;
  const std::string text = readPacked("datas\\sound.ini");
  // Text with content ends the attempts at once. An empty read uses up one, and after the tenth
  // the defaults stay for good.
  m_soundIniAttemptsLeft = text.empty() ? m_soundIniAttemptsLeft - 1 : 0;
  m_soundIni = parseSoundIni(text);
}

void ZELSoundManager::loadMapAddinSoundInfo() {
  if (m_sceneSoundAttemptsLeft == 0) return;
  const std::string xml = readFirst({"MapAddinInfo.xml"}, "data/MapAddinInfo.xml");
  // Rows exist only after a read with content, and that read was the last, so pointers from
  // getSceneSoundInfo aren't invalidated by later calls.
  m_sceneSoundAttemptsLeft = xml.empty() ? m_sceneSoundAttemptsLeft - 1 : 0;
  m_sceneSounds = parseSceneSounds(xml);
}

const SceneSoundInfo* ZELSoundManager::getSceneSoundInfo(int id) {
  loadMapAddinSoundInfo();
  return findRow(m_sceneSounds, id);
}

void ZELSoundManager::loadTileTypeTable() {
  const std::string xml =
      readFirst({"tiletype.xml", "datas\\tiletype.xml", "setting\\tiletype.xml"}, "data/tiletype.xml");
  m_groundSounds = parseGroundSounds(xml);
  // Without a usable row the built-in sounds step in. The table is set in either case, so
  // getGroundMusic loads it only once.
  if (m_groundSounds->empty()) m_groundSounds = builtInGroundSounds();
}

const GroundSoundInfo* ZELSoundManager::getGroundMusic(int tileType) {
  if (!m_groundSounds) loadTileTypeTable();
  return findRow(*m_groundSounds, tileType);
}

const ZELAniSound* ZELSoundManager::getAniSound(unsigned characterType, int index) {
  const auto [entry, isNew] = m_animationSounds.try_emplace(characterType);
  std::vector<ZELAniSound>& sounds = entry->second;
  // Even a missing file leaves an empty list behind, so a type is read only at its first request.
  // Type 12 reads "datas\character\0012.pro".
  if (isNew) sounds = parseAnimationSounds(readPacked(textf("datas\\character\\%04u.pro", characterType)));
  return index >= 0 && std::cmp_less(index, sounds.size()) ? &sounds[static_cast<size_t>(index)] : nullptr;
}
