// What `make_data` wrote into build/data/, seen through the client's own readers.
#include <gtest/gtest.h>
#include <tinyxml2.h>

#include <cmath>
#include <regex>
#include <set>
#include <sstream>

#include "core/UiSound.h"
#include "core/files/dataChecksum.h"
#include "core/packs/KPakList.h"
#include "core/packs/Kgetinidata.h"
#include "core/packs/SprFile.h"
#include "core/settings/Json.h"
#include "core/settings/KIniFile.h"
#include "core/text/CXmlStream.h"
#include "core/text/Translate.h"
#include "engine/backend/sound/Decoders.h"
#include "engine/backend/type/Face.h"
#include "engine/picture/Atlas.h"
#include "gui/kit/ZELGuiParser.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/map/KScenePlaceRegionC.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "render/map/MapFile.h"
#include "render/particles/ParticleFile.h"
#include "res/DataFolder.h"
#include "res/archives/PackArchive.h"
#include "res/sprites/Grp.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/OlderMapPlace.h"
#include "sandbox/data/OptionalPictures.h"
#include "sandbox/data/Scrambled.h"
#include "scene/ZELTargetRing.h"

namespace {

namespace fs = std::filesystem;
using engine::bytesOf;
using Name = const std::string&;

// Relative to the working directory, so the tests must run in a folder beside build/. kDrawn holds
// the drawings from which the files in kData are made.
const fs::path kData = "../build/data", kDrawn = "../build/drawn";

std::string fileOf(Name name) { return app().files.readText(name); }

// A client before its first update.
class SampleData : public testing::Test {
 protected:
  // Copies just the packaged files; a test that needs more calls receive(). The settings come from
  // the copied client.ini, so they can't be set earlier.
  void SetUp() override {
    ASSERT_TRUE(fs::exists(kData / "packaged")) << "`make_data` of tools/common.sh has to run first";
    fs::copy(kData / "packaged", folder.app.packagedFolder(), fs::copy_options::recursive);
    setSettings(Settings(fileOf("client.ini")));
    g_SetRootPath();
  }
  // These globals outlive the test. A sound pointer into the app that is about to go, or pictures
  // and tables from this folder, must not reach the next test.
  void TearDown() override {
    __pSound = nullptr;
    ZELPakManager::destroyInstance();
    ZELTableManager::destroyInstance();
  }

  // Writes an update over what is there, so files of an earlier one stay unless they are replaced.
  // The manifest and the pack indexes have to be refreshed after the files have changed, not
  // before.
  void receive(const char* update) {
    for (const auto& [name, bytes] : readFolder(kData / update)) folder.write(name, bytes);
    PakManifest::getInstance().scanDir(folder.path("data"));
    ForgetAllPacks();
  }

  DataFolder folder;
};

// ---- A reader for each ending

void opensAsPicture(Name name) { EXPECT_TRUE(engine::decodePicture(bytesOf(fileOf(name)))); }

// A sheet that can't be read becomes an empty atlas, which the first check rejects. Then the right
// and bottom edges of the pieces must lie within the texture that the client loaded.
void opensAsSheet(Name name) {
  const auto atlas = engine::readAtlas(bytesOf(fileOf(name))).value_or(engine::Atlas());
  ASSERT_TRUE(!atlas.pieces.empty() && app().pictures.loadAtlas(name));
  for (const auto& piece : atlas.pieces) {
    const Frame* const frame = app().pictures.frame(piece.name);
    ASSERT_TRUE(frame) << piece.name;
    EXPECT_LE(piece.pixels.x + piece.pixels.width, frame->texture()->size().width) << piece.name;
    EXPECT_LE(piece.pixels.y + piece.pixels.height, frame->texture()->size().height) << piece.name;
  }
}

// -1 asks for the pictures of the whole file. A file that can't be decoded turns into an empty
// group and fails on that.
void opensAsGroup(Name name) {
  const auto group = decodeGrpFrames(bytesOf(fileOf(name)), -1).value_or(GrpFrames());
  EXPECT_FALSE(group.frames.empty());
  for (const GrpFrame& frame : group.frames) EXPECT_TRUE(frame.picture);
}

void opensAsOlderSprite(Name name) {
  int width = 0, height = 0, frames = 0;
  EXPECT_TRUE(_getinidata.findinidata_one(("\\" + name).c_str(), 0, width, height, frames));
}

// Every name that was packed is found, and every frame of a sprite can be shown.
void opensAsOlderPack(Name) {
  // The name of the pack is ignored: the packs listed in older.ini are opened together and
  // searched for the names.
  KPakList packs;
  ASSERT_EQ(packs.Open("\\data\\older.ini"), 1);
  std::istringstream names(readFile(kData / "older_names.txt"));
  for (std::string name; std::getline(names, name);) {
    XPackElemFileRef place;
    ASSERT_TRUE(packs.pGetFilePath(name.c_str(), place)) << name;
    const auto content = packs.ReadElemFile(place);
    if (name.ends_with(".spr")) {
      SprFrameEntry* table = nullptr;
      const SprHeaderPtr header(SprGetHeader(name.c_str(), table));
      // The directions share the frames equally, so a remainder means a wrong header.
      ASSERT_TRUE(header && table && header->frames > 0 && header->frames % header->directions == 0) << name;
      // The frames' data start right behind the table, which has one entry per frame; the offsets
      // in the table count from there.
      const auto* const frames = reinterpret_cast<const uint8_t*>(table + header->frames);
      for (int i = 0; i < header->frames; ++i) {
        const auto* const frame = reinterpret_cast<const SprFrame*>(frames + table[i].offset);
        ASSERT_TRUE(decodeSprFrame(*header, frame, table[i].length, false)) << name << " " << i;
      }
    } else if (name.ends_with(".png") || name.ends_with(".jpg")) {
      EXPECT_TRUE(engine::decodePicture(content.value_or(std::vector<uint8_t>()))) << name;
    } else {
      EXPECT_TRUE(content) << name;
    }
  }
}

// Strikes out the letters that the font can draw, so that a failure prints exactly the missing
// ones. If the font doesn't open, the whole list remains.
void hasEveryVietnameseLetter(Name name) {
  FT_Library library = nullptr;
  ASSERT_EQ(FT_Init_FreeType(&library), 0);
  std::u32string letters = U"ÀÁÂÃÈÉÊÌÍÒÓÔÕÙÚÝàáâãèéêìíòóôõùúýĂăĐđĨĩŨũƠơƯư";
  // From U+1EA0 to U+1EF9 the letters follow one another without a gap; those above are scattered
  // and have to be listed.
  for (char32_t letter = U'Ạ'; letter <= U'ỹ'; ++letter) letters += letter;
  for (char32_t letter = '!'; letter <= '~'; ++letter) letters += letter;
  if (const auto face = engine::Face::open(library, app().files.fullPath(name))) {
    // Index 0 stands for a letter that the font doesn't have. A glyph without ink doesn't count
    // either, as it would leave a hole in the text.
    std::erase_if(letters, [&](char32_t letter) {
      return face->index(letter) && !face->shape(face->index(letter), 16, 0, 0).cover.empty();
    });
  }
  // The face went out of scope with the if, as it must before its library is closed.
  FT_Done_FreeType(library);
  EXPECT_EQ(letters, U"");
}

std::vector<int16_t> samplesOf(Name name) {  // left and right interleaved
  engine::Conversion conversion;
  // Sounds are decoded as WAV whatever their extension. If that fails there are no samples, and
  // the resulting peak of 0 is too low for isHeardWithoutOverload().
  engine::decodeWav(bytesOf(fileOf(name)), conversion);
  const std::vector<uint8_t> bytes = conversion.finish();
  std::vector<int16_t> samples(bytes.size() / 2);
  if (!samples.empty()) std::memcpy(samples.data(), bytes.data(), bytes.size());
  return samples;
}

// Samples of 16 bits end at 32767. The lower limit rejects silence and sounds that are too faint,
// the upper one keeps a distance from clipping.
void isHeardWithoutOverload(Name name) {
  int peak = 0;
  for (const int sample : samplesOf(name)) peak = std::max(peak, std::abs(sample));
  EXPECT_GT(peak, 4000);
  EXPECT_LT(peak, 30000);
}

void opensAsTable(Name name) {
  using Tables = ZELTableManager;
  // Pairs the name of a table with its loader and the size of a row. The file has to be larger
  // than such a row, so that a table without contents isn't taken for a good one.
  const std::map<std::string, std::pair<bool (Tables::*)(Name), size_t>> loaders = {
      {"objectbase", {&Tables::loadObjectBase, sizeof(_ObjectBase)}},
      {"hairstyle", {&Tables::loadHairStyle, sizeof(_HairStyle)}},
      {"haircolour", {&Tables::loadHairColor, sizeof(_HairColor)}},
      {"headlistbase", {&Tables::loadHeadList, sizeof(_HeadList)}},
      {"npcbase", {&Tables::loadNpcBase, sizeof(_NpcBase)}},
      {"knight", {&Tables::loadKnight, sizeof(KnightTitle)}},
      {"skillbase", {&Tables::loadSkillBase, sizeof(_SkillBase)}},
      {"skilllevelbase", {&Tables::loadSkillLevelBase, sizeof(_SkillBase)}}};
  const std::string table = fs::path(name).stem();
  if (table == "characterstatebase") {
    EXPECT_TRUE(ZELPropertyManager().loadCharacterStateBase(name));
    return;
  }
  // Throws for a table without a loader, so a new one fails here until it is added above.
  const auto [load, rowSize] = loaders.at(table);
  EXPECT_TRUE((Tables::getInstance()->*load)(name)) << Tables::getInstance()->m_strLastError;
  EXPECT_GT(fileOf(name).size(), rowSize);
}

// Magic files have to define number 1. For a character file the number in its name is the model,
// which needs more than one usable action.
void opensAsProperties(Name name) {
  ZELPropertyManager properties;
  if (name.starts_with("datas/magic/")) {
    EXPECT_TRUE(properties.loadMagicProperty(name) && properties.getMagicProperty(1));
  } else {
    EXPECT_GT(properties.getCharacterProperty(std::stoul(fs::path(name).stem()))->usable, 1);
  }
}

void opensAsXml(Name name) {
  EXPECT_EQ(tinyxml2::XMLDocument().Parse(fileOf(name).c_str()), 0);
  EXPECT_TRUE(!name.starts_with("gui/") || ZELGuiParser::create(name));
}

void opensAsJson(Name name) {
  EXPECT_FALSE(rapidjson::Document().Parse(fileOf(name).c_str()).HasParseError());
}
void opensAsBitmapFont(Name name) { EXPECT_TRUE(Label::create("")->setStyle({.font = name})); }
void opensAsMap(Name name) {
  if (name.find("/CityMaps/") != std::string::npos) {
    KScenePlaceCVN places;
    // rfind passes over the City in CityMaps: for a file called City7.map the rest is 7.map, and
    // stoi stops at the dot.
    EXPECT_EQ(places.LoadDataMap(std::stoi(name.substr(name.rfind("City") + 4))), 1);
    EXPECT_TRUE(places.hasGraph());
  } else {
    EXPECT_TRUE(MapFile::parse(engine::bytesOf(fileOf(name))));
  }
}
void opensAsParticles(Name name) { EXPECT_TRUE(ParticleFile::parse(engine::bytesOf(fileOf(name)))); }
void opensAsTargetRing(Name name) { EXPECT_TRUE(decodeTargetRingFile(engine::bytesOf(fileOf(name)))); }
void isText(Name name) { EXPECT_NE(fileOf(name).find('\n'), std::string::npos); }

// Extensions are compared with their case, which is why .MP3 has an entry of its own.
const std::map<std::string, void (*)(Name)> kReaders = {{".png", opensAsPicture},
                                                        {".jpg", opensAsPicture},
                                                        {".tga", opensAsPicture},
                                                        {".map", opensAsMap},
                                                        {".psf", opensAsParticles},
                                                        {".ab", opensAsTargetRing},
                                                        {".plist", opensAsSheet},
                                                        {".grp", opensAsGroup},
                                                        {".spr", opensAsOlderSprite},
                                                        {".pck", opensAsOlderPack},
                                                        {".ttf", hasEveryVietnameseLetter},
                                                        {".fnt", opensAsBitmapFont},
                                                        {".MP3", isHeardWithoutOverload},
                                                        {".wav", isHeardWithoutOverload},
                                                        {".mp3", isHeardWithoutOverload},
                                                        {".tbl", opensAsTable},
                                                        {".pro", opensAsProperties},
                                                        {".xml", opensAsXml},
                                                        {".json", opensAsJson},
                                                        {".ini", isText},
                                                        {".txt", isText}};

// Checks a pack by opening its entries in turn under their stored names, through the client's
// lookup instead of from the pack directly. This also shows that they can be found. An extension
// without a reader is a failure, so a new kind of file can't pass unnoticed.
void opens(std::string name) {
  std::replace(name.begin(), name.end(), '\\', '/');
  SCOPED_TRACE(name);
  const std::string ending = fs::path(name).extension();
  if (ending == ".pak") {
    const auto pack = loadPackIndex(name);
    ASSERT_TRUE(pack && !pack->entries.empty());
    for (const auto& entry : pack->entries) opens(entry.second.name);
    return;
  }
  ASSERT_TRUE(kReaders.contains(ending)) << "no reader for this extension";
  kReaders.at(ending)(name);
}

// The order of the parts counts: changed is laid over update, as on a client that updates twice.
// The packaged files are already there from SetUp().
TEST_F(SampleData, EveryFileOpens) {
  for (const std::string part : {"packaged", "update", "changed", "web"}) {
    if (part != "packaged") receive(part.c_str());
    const FileSet files = readFolder(kData / part);
    EXPECT_FALSE(files.empty()) << part;
    for (const auto& file : files) opens(file.first);
  }
}

// ---- What the client asks for

// All string literals of this form in the client's sources.
std::set<std::string> quotedInSources(const std::regex& form, std::initializer_list<const char*> folders) {
  std::set<std::string> found;
  for (const char* sourceFolder : folders) {
    for (const auto& [name, code] : readFolder(fs::path("../src") / sourceFolder)) {
      std::istringstream parts(name.ends_with(".md") ? "" : code);
      // Cutting at the quotes yields the literals and also the code between them, which the form
      // has to sort out. Escapes stay as they are written in the source. Long parts are skipped
      // before the regex looks at them.
      for (std::string part; std::getline(parts, part, '"');)
        if (part.size() < 120 && std::regex_match(part, form)) found.insert(part);
    }
  }
  // A form that matches nothing would let the caller's loop pass without a single check.
  EXPECT_FALSE(found.empty());
  return found;
}

TEST_F(SampleData, TheStartNeedsNoUpdate) {
  for (const char* name : {"fonts/simli.ttf", "bg_zel.jpg", "loading_di.png", "loading_dijindutiao.png",
                           "loadingStart.png", "loadingEnd.png", "show.png", "ui/textbg.png", "package.ini"})
    EXPECT_TRUE(app().files.exists(name)) << name;
  for (Name key : quotedInSources(std::regex("CLIENT_UI_\\w+"), {"app"}))
    EXPECT_TRUE(CXmlStream::GetStringByKeyFromFile("string_vn.xml", key.c_str())) << key;
  EXPECT_STREQ(CXmlStream::GetStringByKeyFromFile("string_vn.xml", "CLIENT_UI_LOADING_12"),
               "Đang tải dữ liệu");
  EXPECT_FALSE(app().files.exists("data")) << "packs come by update";
}

TEST_F(SampleData, HasEveryPictureFontAndTextThatTheSourcesName) {
  receive("update");
  const auto folders = {"core", "res", "model", "render", "gui", "scene", "login", "app"};
  const std::regex picture(R"((?!_)[\w/-]+\.(png|jpg))"),
      other(R"([\w-]+/[\w/-]+\.(plist|ttf|tbl)|gui/\w+\.(xml|json))");
  for (Name name : quotedInSources(picture, folders))
    EXPECT_TRUE(isOptionalPicture(name) || app().pictures.picture(name)) << name;
  for (Name name : quotedInSources(other, folders))
    EXPECT_TRUE(isOptionalPicture(name) || !fileOf(name).empty()) << name;
  _clientlanguage = 2;  // as after the start
  // Called for its effect alone: the texts are looked up in strCoreInfo afterwards, and the
  // language has to be set before.
  CoreGetShell();
  for (Name key : quotedInSources(std::regex("(G_TEXT|G_LOGIN|WARM_INFO)_\\w+"), {"app", "older/windows"}))
    EXPECT_NE(strCoreInfo[key], "") << key;
  EXPECT_EQ(strCoreInfo["G_TEXT_RETRY"], "Thử lại");
}

TEST_F(SampleData, HasEveryPictureThatTheOlderClientNames) {
  receive("update");
  const auto folders = {"older"};
  // Loaded first because a name may belong to a piece of this sheet and not to a file of its own.
  ASSERT_TRUE(app().pictures.loadAtlas("ui_vn/UiKgameWorld.plist"));
  for (Name name : quotedInSources(std::regex(R"([\w-]+/[\w/-]+\.(png|jpg))"), folders))
    EXPECT_TRUE(app().pictures.frame(name) || app().pictures.picture(name)) << name;

  KPakList packs;
  ASSERT_EQ(packs.Open("\\data\\older.ini"), 1);
  // The sources are searched as text, where a backslash in a literal is written twice, so the
  // pattern expects pairs. It excludes %, which keeps format strings from being taken for names.
  for (std::string name : quotedInSources(std::regex(R"((\\\\[^\\%]+)+\.(spr|png|jpg))"), folders)) {
    // Undoes the escaping: of two backslashes one is erased, and the step forward passes the
    // other.
    for (size_t at = 0; (at = name.find("\\\\", at)) != std::string::npos; ++at) name.erase(at, 1);
    XPackElemFileRef place;
    EXPECT_TRUE(isOptionalPicture(name) || packs.pGetFilePath(name.c_str(), place)) << name;
  }
}

TEST_F(SampleData, TheScrambledAddressDecodes) {
  receive("update");
  KIniFile file;
  ASSERT_TRUE(file.Load("\\data\\package.ini"));
  char scrambled[64], plain[21];
  file.GetString("Package", "down", "", scrambled, sizeof scrambled);
  ASSERT_TRUE(dataChecksum::SimplyDecrypt(plain, scrambled));
  EXPECT_STREQ(plain, "127.0.0.1:8011");

  for (const char* address : {"10.0.1.5", "198.51.100.23"})
    EXPECT_NE(::scrambled(address).back(), ' ') << "an editor may cut it off: " << address;
}

TEST_F(SampleData, TheSoundsThatArePlayedByNumberAreThere) {
  receive("update");
  // The sounds by number are played through this pointer; TearDown() resets it.
  __pSound = &app().audio;
  ASSERT_TRUE(UiSoundLoadSetting());
  for (const int number : {2, 3, 7}) UiSoundPlay_Ui(number);
  for (const int number : {9, 13}) UiSoundPlay_Game(number);
  ASSERT_EQ(folder.app.sounds.size(), 5u);
  for (const auto& sound : folder.app.sounds) EXPECT_TRUE(fs::is_regular_file(sound.path)) << sound.path;
}

TEST_F(SampleData, TheTuneLoopsWithoutClickOrGap) {
  const std::string file = readFile(kData / "update/data/music/login.mp3");
  // The file is a WAV despite its name: 44 bytes of header, then samples of two bytes.
  std::vector<int16_t> samples((file.size() - 44) / 2);  // read directly: resampling distorts both ends
  std::memcpy(samples.data(), file.data() + 44, 2 * samples.size());
  const auto loudest = [&](int (*measure)(int, int)) {
    int most = 0;
    for (size_t i = samples.size() - 100; i < samples.size(); ++i)
      most = std::max(most, std::abs(measure(samples[i - 1], samples[i])));
    return most;
  };
  // An end that fades into silence would be heard as a gap. The jump from the last sample to the
  // first may be at most twice the largest step among the last 100 samples, else it would click.
  EXPECT_GT(loudest([](int, int now) { return now; }), 500);
  EXPECT_LE(std::abs(samples.front() - samples.back()),
            2 * loudest([](int before, int now) { return now - before; }));
}

TEST_F(SampleData, TheTablesNameOnlyWhatExists) {
  receive("update");
  ZELTableManager& tables = *ZELTableManager::getInstance();
  ZELPakManager& pictures = *ZELPakManager::getInstance();
  ZELPropertyManager properties;
  // Fills the shared table manager, from which the loops below read.
  for (const char* name :
       {"objectbase", "hairstyle", "headlistbase", "npcbase", "skillbase", "skilllevelbase"})
    opensAsTable(textf("datas/tables/%s.tbl", name));
  ASSERT_TRUE(properties.loadMagicProperty());
  ASSERT_TRUE(properties.loadCharacterStateBase("datas/tables/characterstatebase.tbl"));
  const auto shows = [&](const char* name, uint32_t group, uint32_t frame) {
    Rect rect;
    return pictures.getTexture({name, static_cast<int>(group), static_cast<int>(frame)}, &rect) &&
           rect.width > 1;
  };
  // Tells whether a body has pictures for the actions of its model. An action with a negative
  // animation group is skipped. A model without usable actions fails, since the loop would have
  // checked nothing.
  const auto moves = [&](const char* name, uint32_t group, uint32_t model) {
    const CharacterDataProperty& actions = *properties.getCharacterProperty(model);
    for (int i = 0; i < actions.usable; ++i)
      if (const int frame = actions.action(i)->animationGroup; frame >= 0 && !shows(name, group, frame))
        return false;
    return actions.usable > 0;
  };

  constexpr uint32_t kFirstVipGift = 202'322;  // these share one icon
  std::set<uint32_t> itemIcons, skillIcons;
  for (const auto& [id, item] : tables.objects) {
    EXPECT_TRUE(shows("items", 0, item.iconFrame)) << id;
    EXPECT_TRUE(id >= kFirstVipGift || itemIcons.insert(+item.iconFrame).second) << id << " shares its icon";
  }
  // Hair is checked against the actions of model 0, whereas the number of an NPC's body is also
  // that of its model.
  for (const auto& [id, style] : tables.hairStyles) EXPECT_TRUE(moves("hair", style.actionPicture, 0)) << id;
  for (const auto& [id, head] : tables.heads) EXPECT_TRUE(shows("interfaces", 33, head.picture)) << id;
  for (const auto& [id, npc] : tables.npcs)
    EXPECT_TRUE(moves("npc", npc.bodyAnimation, npc.bodyAnimation)) << id;
  for (const auto& [id, skill] : tables.skills) {
    EXPECT_TRUE(properties.getMagicProperty(tables.getSkillMagicID(id))) << id;
    EXPECT_TRUE(shows("icons", 1, skill.relatedSkill)) << id;
    EXPECT_TRUE(skillIcons.insert(+skill.relatedSkill).second) << id << " shares its icon";
    // An id of 0 means that the skill needs no other; otherwise the one it needs must exist.
    EXPECT_TRUE(!skill.needed[0].id || tables.getSkillBase(skill.needed[0].id)) << id;
    EXPECT_TRUE(tables.getSkillLevelBase(id, 1) && tables.getSkillLevelBase(id, 5)) << id;
    std::vector<uint32_t> states;
    // More than one state is taken as a sign that the skill has picked up another's, except for
    // type 0.
    properties.collectStateIDsForSkill(id, skill.relatedSkill, states);
    EXPECT_TRUE(skill.type == 0 || states.size() <= 1) << id << " seems to give the state of another skill";
  }
  // 200 pixels take 200 / 480 s = 416.67 ms, cut to whole milliseconds.
  EXPECT_EQ(properties.computeEffectImpactDelayMs(properties.getMagicPropertyIDByName("fire_palm"), 200),
            416);  // at 480 pixels per second
}

TEST_F(SampleData, TheChangedUpdateRenamesAHairStyle) {
  ZELTableManager& tables = *ZELTableManager::getInstance();
  // The same manager loads the table twice, so the second load must replace the first row and not
  // just append to the list.
  for (const auto& [update, name] : {std::pair{"update", "Búi tóc cao"}, {"changed", "Tóc mùa xuân"}}) {
    receive(update);
    ASSERT_TRUE(tables.loadHairStyle("datas/tables/hairstyle.tbl"));
    EXPECT_EQ(tables.hairStyleList.at(0).name.view(), name);
    EXPECT_TRUE(ZELPropertyManager().loadMagicProperty());
  }
}

// ---- From the drawing to the file

// The mean error of all channels of visible pixels, 0 to 255. The picture is at (left, top) in the strip.
double meanError(const engine::Pixels& picture, const engine::Pixels& strip, int left, int top) {
  // Looks at every third pixel in both directions, about a ninth of the picture. Multiplying by
  // alpha makes the colour of invisible pixels irrelevant.
  double sum = 0;
  for (int y = 0; y < picture.height; y += 3) {
    for (int x = 0; x < picture.width; x += 3) {
      const uint8_t* const ours = &picture.rgba.at(4 * (y * picture.width + x));
      const uint8_t* const drawn = &strip.rgba.at(4 * ((top + y) * strip.width + left + x));
      // The remainder is nonzero for alpha strictly between transparent and opaque. A skipped
      // pixel still counts in the divisor, as if it had no error.
      if (drawn[3] % 255 != 0 && ours[3] % 255 == 0) continue;  // a soft edge, stored as a hard one
      for (int i = 0; i < 3; ++i) sum += std::abs(ours[i] * ours[3] - drawn[i] * drawn[3]) / 255.0;
    }
  }
  // The number of values compared: a row of 10 pixels is sampled at 0, 3, 6 and 9, which is
  // ceil(10 / 3) = 4, with three channels each.
  return sum / (3 * std::ceil(picture.width / 3.0) * std::ceil(picture.height / 3.0));
}

// The lists beside the drawings say what a file should contain: frame number, delay, position on
// the canvas (at) and place in the strip of drawings (box).
TEST_F(SampleData, EveryFrameMatchesTheDrawnPictureAndItsPosition) {
  receive("update");
  for (const auto& [name, text] : readFolder(kDrawn / "groups")) {
    if (!name.ends_with(".json")) continue;
    rapidjson::Document list;
    list.Parse(text.c_str());
    const std::string file = fileOf(textf("%s/%05d.grp", list["name"].GetString(), list["group"].GetInt()));
    std::map<std::string, engine::Pixels> strips;
    std::vector<GrpFrame> frames;
    int number = -1;
    size_t step = 0;
    for (const auto& drawn : list["pictures"].GetArray()) {
      // A new frame number decodes that frame's pictures and restarts step. Entries of one frame
      // must therefore stand together in the list; the initial -1 makes the first entry decode.
      if (std::exchange(number, drawn["frame"].GetInt()) != drawn["frame"].GetInt()) {
        GrpFrames group = decodeGrpFrames(bytesOf(file), number).value_or(GrpFrames());
        EXPECT_EQ(group.delayMs, drawn["delay"].GetUint()) << name;
        frames = std::move(group.frames);
        step = 0;
      }
      const GrpFrame& frame = frames.at(step++);
      engine::Pixels& strip = strips[drawn["strip"].GetString()];
      const fs::path stripFile = kDrawn / "groups" / list["name"].GetString() / drawn["strip"].GetString();
      if (strip.rgba.empty())
        strip = engine::decodePicture(bytesOf(readFile(stripFile))).value_or(engine::Pixels());
      const auto &at = drawn["at"], &box = drawn["box"], &canvas = drawn["canvas"];
      ASSERT_EQ(frame.rect, (Rect{at[0].GetFloat(), at[1].GetFloat(), box[2].GetFloat(), box[3].GetFloat()}))
          << name;
      ASSERT_EQ(frame.canvas, (Size{canvas[0].GetFloat(), canvas[1].GetFloat()})) << name;
      ASSERT_LT(meanError(frame.picture.value_or(engine::Pixels()), strip, box[0].GetInt(), box[1].GetInt()),
                8)
          << name << " " << number;
    }
  }
}

TEST_F(SampleData, TheOlderSpriteIsTheDrawnPanel) {
  receive("update");
  SprFrameEntry* table = nullptr;
  const SprHeaderPtr header(SprGetHeader("\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr", table));
  ASSERT_TRUE(header);
  // table + 1 skips a table with a single entry, so this fits a sprite with one frame.
  const engine::Pixels frame =
      decodeSprFrame(*header, reinterpret_cast<const SprFrame*>(table + 1), table->length, false)
          .value_or(engine::Pixels());
  // The same panel is packaged as show.png, against which the sprite may differ by half a level on
  // average.
  const engine::Pixels drawn = engine::decodePicture(bytesOf(fileOf("show.png"))).value_or(engine::Pixels());
  ASSERT_EQ(std::pair(frame.width, frame.height), std::pair(drawn.width, drawn.height));
  EXPECT_LT(meanError(frame, drawn, 0, 0), 0.5);
}

// Else the realm moves a player who stands at the shore, or lets him through the water.
TEST_F(SampleData, TheOlderClientAndTheRealmAgreeWhereTheShoreIs) {
  receive("update");
  KPakList packs;
  ASSERT_EQ(packs.Open("\\data\\older.ini"), 1);
  constexpr int kStep = 5, kHalf = OlderMapPlace::kCell / 2;  // map units
  const std::vector<SampleMap> maps = readSampleMaps("../sandbox/data/maps");
  const SampleMap& map = *std::ranges::find(maps, "nanjiao", &SampleMap::name);
  constexpr map::Region kPond{OlderMapPlace::kColumn + 5, OlderMapPlace::kRow + 4};
  const KScenePlaceRegionC region(kPond, LoadRe("\\maps\\nanjiao", kPond));
  int corners = 0;
  for (int y = 0; y < map::kRegionHeight; y += kStep)
    for (int x = 0; x < map::kRegionWidth; x += kStep) {
      const OlderMapPlace place{kPond.column * map::kRegionWidth + x, kPond.row * map::kRegionHeight + y};
      const bool isAtCorner = isAtCornerOfWater(map, place);
      // Adding half a cell before the division picks the nearest cell rather than the one before.
      // Corners of water count as free even where the cell itself can't be passed.
      const bool isFree =
          isAtCorner || map.isPassable((place.x - OlderMapPlace::kLeft + kHalf) / OlderMapPlace::kCell,
                                       (place.y - OlderMapPlace::kTop + kHalf) / OlderMapPlace::kCell);
      EXPECT_EQ(region.GetObstacleInfoMin(place.x, place.y, 0, 0) == 0, isFree) << place.x << " " << place.y;
      corners += isAtCorner;
    }
  // Without a corner in this region the special case would go untested.
  EXPECT_GT(corners, 0);
}

// Makes the data again in memory and crosses off the names it has compared. What is left over are
// files that the sources no longer produce.
TEST_F(SampleData, IsReproducibleByteForByte) {
  FileSet written = readFolder(kData);
  for (const auto& [name, bytes] : makeAll("../sandbox", kDrawn)) {
    EXPECT_TRUE(written[name] == bytes) << name;
    written.erase(name);
  }
  EXPECT_EQ(written.size(), 0u);
}

}  // namespace
