/*
 * Reads the tables that say which files, frame numbers, shadows and sounds a type of body uses,
 * and keeps one node for each type. AddNpcRes returns a known node or makes one, whose Init finds
 * the row of the type and takes one of two ways: an ordinary body has a single part and style, a
 * character has up to 24 parts, many styles and tables that map its actions by weapon. Later
 * lookups only read. The action names must be loaded before the first node, since their count and
 * order set the size and the index of its tables.
 */
#include "older/world/looks/KNpcResNode.h"

#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"
#include "core/text/ZrtStrings.h"
#include "engine/system/Device.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/looks/NpcResFiles.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kOrdinaryPart = 6;
constexpr int kShadowX = 160, kShadowY = 190;
constexpr char kSoundFolder[] = "sound";

std::string cell(KTabFile& table, int row, int column) {
  char text[256];
  table.GetString(row, column, "", text, sizeof text);
  return text;
}
std::string cell(KTabFile& table, int row, const char* column) {
  char text[256];
  table.GetString(row, column, "", text, sizeof text);
  return text;
}

// "frames,directions,interval"; missing numbers keep the usual values.
void readInfo(const std::string& text, int interval, SpriteInfo& out) {
  // Empty text gives 16 frames, 8 directions and the interval of the caller. The directions are
  // held within 1 to 64, so they are never 0.
  const char* cursor = text.c_str();
  out.frames = ZRT_StringGetInt(&cursor, 16);
  ZRT_StringSkipSymbol(&cursor, ',');
  out.dirs = std::clamp(ZRT_StringGetInt(&cursor, 8), 1, 64);
  ZRT_StringSkipSymbol(&cursor, ',');
  out.interval = ZRT_StringGetInt(&cursor, interval);
}

std::string withEnding(const std::string& file, const char* ending) {
  // Cuts at the first ".txt": "helm.txt" with "_effect.txt" becomes "helm_effect.txt". A name
  // without it gives an empty string, which loadHere refuses.
  const size_t end = file.find(".txt");
  return end == std::string::npos ? "" : file.substr(0, end) + ending;
}

bool loadHere(KTabFile& table, const std::string& file) {
  return !file.empty() && table.Load((npcres::kFolder + file).c_str());
}

}  // namespace

KNpcResNode::KNpcResNode() = default;

KNpcResNode::~KNpcResNode() = default;

int KNpcResNode::Init(const std::string& typeName, const CActionName& characterActions,
                      const CActionName& npcActions) {
  if (typeName.empty()) return 0;
  m_TypeName = typeName;
  KTabFile kinds;
  if (!kinds.Load(npcres::kKinds)) {
    showBox("KindFile is Error", "KindFile");
    return 0;
  }
  const int row = kinds.FindRow(typeName.c_str());
  if (row < 1) {
    showBox(typeName, "KNpcResNode::Init");
    return 0;
  }
  // Every other text in this column, an empty one too, makes the type ordinary.
  m_OrdinaryNpc = cell(kinds, row, npcres::kKindColumn) != "SpecialNpc";
  m_ResPath = cell(kinds, row, npcres::kPathColumn);
  return m_OrdinaryNpc ? initOrdinary(npcActions) : initCharacter(kinds, row, characterActions);
}

int KNpcResNode::initOrdinary(const CActionName& actions) {
  m_PartCount = 1;
  // Part 6 lies in the armor group of KNpcRes, and GetnSort names it as the one part to draw.
  m_PartDesc[kOrdinaryPart].exists = true;
  CRESINFO& sprites = m_PartRes[0][kOrdinaryPart];
  sprites.AutoNew(actions.GetActionCount(), 1);
  m_Shadow.Init(actions.GetActionCount());

  KTabFile files, info, sounds;
  if (!files.Load(npcres::kOrdinarySprites)) return 0;
  const int row = files.FindRow(m_TypeName.c_str());
  if (row < 1) return 0;
  // The results of these two loads are not needed: empty cells give the usual numbers and no
  // sound. Without the sprite table, in contrast, the type fails.
  info.Load(npcres::kOrdinaryInfo);
  sounds.Load(npcres::kOrdinarySounds);
  for (int action = 0; action < actions.GetActionCount(); ++action) {
    const char* const name = actions.GetActionName(action)->c_str();
    SpriteInfo& sprite = *sprites.find(action, 0);
    sprite.file = ComposePathAndName(m_ResPath, cell(files, row, name));
    readInfo(cell(info, row, name), 0, sprite);
    CShadowFileName::Record& shadow = *m_Shadow.find(action);
    // Copies the file name along with the numbers, so the name of the shadow has to be set after
    // this line.
    static_cast<SpriteInfo&>(shadow) = sprite;
    shadow.file = GetShadowName(sprite.file.text());
    shadow.centerX = kShadowX;
    shadow.centerY = kShadowY;
    m_ActionSound[static_cast<size_t>(action)] = ComposePathAndName(kSoundFolder, cell(sounds, row, name));
  }
  return 1;
}

int KNpcResNode::initCharacter(KTabFile& kinds, int row, const CActionName& actions) {
  KTabFile parts;
  const std::string partsFile = cell(kinds, row, npcres::kPartsColumn);
  if (partsFile.empty()) return 0;
  if (!loadHere(parts, partsFile)) {
    app().device.messageBox(coreText("G_ERROR_LOAD_FILE"), "00000");
    return 0;
  }
  for (int part = 0; part < kNpcParts; ++part) {  // six rows of four
    PartDescription& description = m_PartDesc[static_cast<size_t>(part)];
    // Part 9 is in row 9 / 4 + 2 = 4 and column 9 % 4 + 3 = 4. The name found there is also the
    // heading of the column for this part in the table of kinds.
    description.name = cell(parts, part / 4 + 2, part % 4 + 3);
    description.exists = !description.name.empty();
    if (!description.exists) continue;
    ++m_PartCount;
    description.tableFile = cell(kinds, row, description.name.c_str());
    description.infoFile = withEnding(description.tableFile, npcres::kInfoEnding);
  }
  for (int layer = 0; layer < kNpcLayers; ++layer)
    for (int part = 0; part < kNpcParts; ++part) loadPart(layer, part, actions);
  loadEquipStyle(0, cell(kinds, row, npcres::kStyleOnFootColumn), actions);
  loadEquipStyle(1, cell(kinds, row, npcres::kStyleOnHorseColumn), actions);
  // m_PartCount is complete only after the loop over the parts, so the sort table can't be read
  // earlier.
  m_SortTable.GetcTable(cell(kinds, row, npcres::kSortColumn).c_str(), actions, m_PartCount);
  loadShadowsAndSounds(actions);
  return 1;
}

void KNpcResNode::loadPart(int layer, int part, const CActionName& actions) {
  const PartDescription& description = m_PartDesc[static_cast<size_t>(part)];
  // The second layer has tables of its own beside those of the first.
  const auto fileOf = [layer](const std::string& file) {
    return layer == 1 && file.find(".txt") != std::string::npos ? withEnding(file, "_effect.txt") : file;
  };
  const std::string infoFile = fileOf(description.infoFile);
  KTabFile table, info;
  // If one of its two tables is missing, the part gets no sprites in this layer; the other parts
  // still load.
  if (!description.exists || !loadHere(table, fileOf(description.tableFile)) || !loadHere(info, infoFile))
    return;
  CRESINFO& sprites = m_PartRes[static_cast<size_t>(layer)][static_cast<size_t>(part)];
  // The first row holds headings, so a table of height 5 has 4 styles. Style 0 is in row 2 and
  // action 0 in column 2.
  if (!sprites.AutoNew(actions.GetActionCount(), table.GetHeight() - 1)) return;

  const bool man = m_TypeName.find("MainMan") != std::string::npos;
  const bool woman = !man && m_TypeName.find("MainLady") != std::string::npos;
  // A woman's part whose info file bears the common name takes its pictures from the common folder
  // instead of m_ResPath.
  const bool isCommon = woman && infoFile.find(npcres::kWomenFile) != std::string::npos;
  const std::string own = isCommon ? "spr\\npcres" : m_ResPath;
  // Pictures that men and women share lie with the other one's.
  const std::string shared = man ? "spr\\npcres\\woman" : woman ? "spr\\npcres\\man" : own;
  for (int style = 0; style < table.GetHeight() - 1; ++style) {
    int isShared = 0;
    table.GetInteger(style + 2, npcres::kSharedColumn, 0, &isShared);
    for (int action = 0; action < actions.GetActionCount(); ++action) {
      SpriteInfo& sprite = *sprites.find(action, style);
      sprite.file = ComposePathAndName(isShared == 1 ? shared : own, cell(table, style + 2, action + 2));
      readInfo(cell(info, style + 2, action + 2), 1, sprite);
    }
  }
}

// A row stands for a weapon style, a column for what the character does, and the cell names the
// action to show. The name is turned into its number here, so that GetActNo needs only a lookup.
// Index 0 is on foot and 1 on horseback. If the file can't be loaded, the table isn't filled.
void KNpcResNode::loadEquipStyle(size_t index, const std::string& file, const CActionName& actions) {
  KTabFile table;
  if (!loadHere(table, file)) return;
  const int columns = table.GetWidth() - 1, rows = table.GetHeight() - 1;
  CEquipStyleTable& styles = m_EquipStyle[index];
  styles.AutoNew(columns, rows);
  for (int weapon = 0; weapon < rows; ++weapon)
    for (int action = 0; action < columns; ++action)
      styles.SetValue(action, weapon, actions.GetActionNo(cell(table, weapon + 2, action + 2)));
}

void KNpcResNode::loadShadowsAndSounds(const CActionName& actions) {
  const int count = actions.GetActionCount();
  m_Shadow.Init(count);
  KTabFile shadows, sounds;
  // 0 stands for a table that didn't load; below 1, the loop leaves the shadows or the sounds of
  // this type unfilled.
  const int row = shadows.Load(npcres::kCharacterShadows) ? shadows.FindRow(m_TypeName.c_str()) : 0;
  const int column = sounds.Load(npcres::kCharacterSounds) ? sounds.FindColumn(m_TypeName.c_str()) : 0;
  for (int action = 0; action < count; ++action) {
    if (row > 0) {
      CShadowFileName::Record& shadow = *m_Shadow.find(action);
      // The type has one row with two columns for each action: action 3 has its file in column 8
      // and its numbers in column 9.
      shadow.file = ComposePathAndName(m_ResPath, cell(shadows, row, 2 + 2 * action));
      readInfo(cell(shadows, row, 3 + 2 * action), 1, shadow);
      shadow.centerX = kShadowX;
      shadow.centerY = kShadowY;
    }
    // The sound table lies the other way round, with a column for each type and a row for each
    // action.
    if (column > 0)
      m_ActionSound[static_cast<size_t>(action)] =
          ComposePathAndName(kSoundFolder, cell(sounds, action + 2, column));
  }
}

int KNpcResNode::CheckPartExist(int part) const {
  // This speaks for the type as a whole. A part that exists can still lack sprites in one layer,
  // so a caller of sprite() has to check for null as well.
  return part >= 0 && part < kNpcParts && m_PartDesc[static_cast<size_t>(part)].exists;
}

// The pointer leads into the tables of this node and must not be used once the node is deleted.
const SpriteInfo* KNpcResNode::sprite(int part, int action, int style, int layer) const {
  if (part < 0 || part >= kNpcParts || layer < 0 || layer >= kNpcLayers) return nullptr;
  return m_PartRes[static_cast<size_t>(layer)][static_cast<size_t>(part)].find(action, style);
}

int KNpcResNode::GetFileName(int part, int action, int style, const char*, std::string& out,
                             int layer) const {
  const SpriteInfo* const found = sprite(part, action, style, layer);
  // Written on failure too, so that the caller doesn't go on with an old name.
  out = found ? found->file.text() : "";
  return found != nullptr;
}

int KNpcResNode::GetTotalFrames(int part, int action, int style, int missing, int layer) const {
  const SpriteInfo* const found = sprite(part, action, style, layer);
  return found ? found->frames : missing;
}

int KNpcResNode::GetTotalDirs(int part, int action, int style, int missing, int layer) const {
  const SpriteInfo* const found = sprite(part, action, style, layer);
  return found ? found->dirs : missing;
}

int KNpcResNode::GetInterval(int part, int action, int style, int missing, int layer) const {
  const SpriteInfo* const found = sprite(part, action, style, layer);
  return found ? found->interval : missing;
}

int KNpcResNode::GetActNo(int npcAction, int weaponStyle, int onHorse) const {
  // An ordinary body shows the action as it is, whatever the weapon and the horse. For a character
  // any onHorse other than 0 picks the table for riders.
  return m_OrdinaryNpc ? npcAction : m_EquipStyle[onHorse ? 1 : 0].GetValue(npcAction, weaponStyle);
}

int KNpcResNode::GetnSort(int action, int direction, int frame, int* out, int outCount) const {
  if (!m_OrdinaryNpc) return m_SortTable.GetSort(action, direction, frame, out, outCount);
  if (!out || outCount < 1) return 0;
  // Entries that name no part hold -1, so the one part below is followed by -1 up to outCount.
  std::fill(out, out + outCount, -1);
  out[0] = kOrdinaryPart;
  return 1;
}

const std::string& KNpcResNode::GetActionSoundName(int action) const {
  // Static, so that the reference returned for an action out of range stays valid after the call.
  static const std::string none;
  return action >= 0 && action < kMaxNpcActions ? m_ActionSound[static_cast<size_t>(action)] : none;
}

std::string KNpcResNode::GetShadowName(const std::string& name) {
  // "run.spr" becomes "runb.spr"; a name without a dot just gets the ending added.
  return name.empty() ? "" : name.substr(0, name.rfind('.')) + "b.spr";
}

std::string KNpcResNode::ComposePathAndName(const std::string& folder, std::string name) {
  // An empty cell has to stay empty, or it would turn into the bare folder and pass for a file.
  if (name.empty() || folder.empty()) return name;
  if (const size_t up = name.find("..\\"); up != std::string::npos) name.erase(up, 3);
  // The folder gets a backslash at either end if it lacks one: "sound" and "a.wav" give
  // "\sound\a.wav".
  std::string path = folder.starts_with('\\') ? folder : "\\" + folder;
  if (!path.ends_with('\\')) path += '\\';
  return path + name;
}

// ---- The list of all types

Global<KNpcResList> g_NpcResList{[](KNpcResList& list) { list.Init(); }};
Global<KTabFile> g_NpcKindFile{[](KTabFile& table) { table.Load(npcres::kKinds); }};

KNpcResList::KNpcResList() = default;

KNpcResList::~KNpcResList() { ClearAllNpcRes(); }

int KNpcResList::Init() {
  return m_CharacterActions.Init(npcres::kCharacterActions) && m_NpcActions.Init(npcres::kNpcActions) &&
         m_StateGraphics.Init() && m_MenuStateGraph.Init();
}

KNpcResNode* KNpcResList::FindNpcRes(const std::string& typeName) const {
  // The names are compared exactly, so a different case would count as another type.
  for (KNode* item = m_List.GetHead(); item; item = item->GetNext())
    if (auto* node = static_cast<KNpcResNode*>(item); node->typeName() == typeName) return node;
  return nullptr;
}

KNpcResNode* KNpcResList::AddNpcRes(const std::string& typeName) {
  if (KNpcResNode* known = FindNpcRes(typeName)) return known;
  auto made = std::make_unique<KNpcResNode>();
  // A node that fails is deleted on return and not remembered, so the tables are read again at the
  // next call with this name.
  if (!made->Init(typeName, m_CharacterActions, m_NpcActions)) return nullptr;
  m_List.AddTail(made.get());
  // The list now holds the node, and release() keeps the unique_ptr from deleting it.
  return made.release();
}

int KNpcResList::ClearOneNpcRes(const std::string& typeName) {
  // For an unknown name this deletes null, which does nothing.
  delete FindNpcRes(typeName);
  return 0;
}

int KNpcResList::ClearAllNpcRes() {
  // A KNpcRes keeps a plain pointer to its node, so it needs a new Init before further use after
  // this.
  m_List.Delete();
  return 0;
}
