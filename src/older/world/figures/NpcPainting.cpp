// What a character shows while a frame is drawn: its body, signs above its head and rising numbers. Nothing
// calls what paints its name, life, rank and cloak here: windows/draw/Plates.cpp shows those.
#include "core/packs/KImageStore2.h"
#include "core/settings/KIniFile.h"
#include "core/text/Strings.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Draws a character's body and gathers the signs around it for the game layer. Paint turns the
// body smoothly and draws it through m_DataRes; the functions that take a height return the one
// reached above it, so that the next can go on from there, as DrawBlood does with PaintLife and
// PaintInfo. Signs pass through SetClientSpr, which keeps a frame and a clock for each slot.
// SetBlood queues numbers with their time, and PaintBlood lets them rise until kBloodMs is over.
constexpr uint32_t kBloodMs = 830;
constexpr char kBestHelper[] = "\\spr\\skill\\others\\助攻王.spr";
constexpr int kNoSlot = -1;

constexpr const char* kSeriesSprites[] = {"\\Spr\\Ui3\\Npc\\series0.spr", "\\Spr\\Ui3\\Npc\\series1.spr",
                                          "\\Spr\\Ui3\\Npc\\series2.spr", "\\Spr\\Ui3\\Npc\\series3.spr",
                                          "\\Spr\\Ui3\\Npc\\series4.spr"};

// m_RankFF holds marks of other characters as well as honors, so those two values are no honor.
bool isHonor(int value) { return value && value != HonorMark::kCart && value != HonorMark::kCompanion; }

// Widths that texts are given here: half the size for each byte.
int textWidth(int fontSize, const std::string& text) { return fontSize * static_cast<int>(text.size()) / 2; }

// For 3725 seconds the parts are 1, 2 and 5.
std::string remaining(int seconds) {
  return textf("(存活时间:%d小时%d分%d秒)", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

int seenRelation(int npc) { return NpcSet->GetRelation(npc, Player[1].m_nNpcIndex); }

}  // namespace

// Concerns players and companions only, and only those that are enemies of the local player;
// others stay visible although they hide.
bool KNpc::isHiddenEnemy() const {
  return (m_Kind == NpcKind::kPlayer || m_Kind == NpcKind::kCompanion) &&
         m_NormalState[NormalState::kHidden].Time >= 1 && seenRelation(m_Index) == Relation::kEnemy;
}

void KNpc::Paint() {
  // Takes the shorter way round and half of it in each frame. From 60 to 4 the difference of -56
  // becomes 8, so the next shown direction is 64, which the mask makes 0. A difference of 1 is
  // halved to 0 and stays.
  int turn = m_Dir - m_ShownDir;
  if (turn > 32) turn -= 64;
  if (turn < -32) turn += 64;
  m_ShownDir = (m_ShownDir + turn / 2) & 63;

  // Drawn before the check of isShown(), so the sign stays even when the options hide the body.
  if (m_DataRes.hasMenuState()) {
    int height = GetNpcPate() + GetNpcPatePeopleInfo();
    if (m_RankId || !m_TongName.empty()) height += 10;
    DrawMenuState(m_TitleId || m_TitleId2 ? height + 40 : height);
  }
  if (!isShown()) return;
  m_DataRes.SetDoing(m_Action);
  m_DataRes.Draw(m_Index, m_ShownDir, m_FrameCount, m_CurFrame, 0);
}

// Whether the player's options let it appear.
bool KNpc::isShown() const {
  if (IsPlayer()) return true;
  const auto& [hidesMonsters, hidesPlayers] = Npc[Player[1].m_nNpcIndex].m_HideOthersFlag;
  if (m_Kind == NpcKind::kPlayer) return !options->nIsHidePlayer && !hidesPlayers;
  // Kinds from kShow upwards are hidden together with the monsters.
  const bool monster = m_Kind == NpcKind::kMonster || m_Kind >= NpcKind::kShow;
  return !options->nIsHideNpc && !(monster && hidesMonsters);
}

int KNpc::GetNpcPate() const {
  int height = m_Height + m_Stature;
  if (m_Kind != NpcKind::kPlayer) return height;
  if (m_BianShen > 0) {
    const KNpcTemplate* const look = NpcSet->GetTemplate(m_BianShen, std::max(1, m_Level));
    // A look with a stature of its own replaces the heights below, which depend on sex, riding and
    // sitting. Without one the fixed 20 is added further down.
    if (look && look->m_Stature > 0) return height + look->m_Stature;
  }
  height += m_Sex ? 80 : 90;
  if (m_BianShen) return height + 20;
  // Lowers the head only from 80 percent of sitting down: with 15 frames, frame 11 changes nothing
  // and frame 12 takes off 24.
  if (m_Doing == Doing::kSit && m_FrameCount > 0 && m_CurFrame * 10 / m_FrameCount >= 8)
    height -= m_CurFrame * 30 / m_FrameCount;
  return m_RideHorse ? height + 20 : height;
}

int KNpc::GetNpcPatePeopleInfo() const {
  int extra = 0;
  if (NpcSet->CheckShowLife() && (m_Kind == NpcKind::kPlayer || m_Kind == NpcKind::kCompanion) &&
      m_CurrentLifeMax > 0 && seenRelation(m_Index) == Relation::kEnemy)
    extra = 3;
  if (NpcSet->CheckShowName()) {
    // The 1 is a gap between the bar of life and the name. An enemy player with both shown gets 3
    // + 1 + 19 = 23, an enemy companion 4.
    extra = extra ? extra + 1 : 0;
    if (m_Kind == NpcKind::kPlayer || m_Kind == NpcKind::kDialog) extra += 19;
  }
  return extra;
}

// `force` lets in kinds that are normally left out, such as monsters, but not those from kShow on.
// The height comes back unchanged where no life is to be shown.
int KNpc::PaintLife(int height, bool force) const {
  const bool player = m_Kind == NpcKind::kPlayer;
  if ((!force && !player && m_Kind != NpcKind::kCompanion) || m_Kind >= NpcKind::kShow ||
      m_CurrentLifeMax <= 0 || isHiddenEnemy())
    return height;
  // The life of enemy players counts only while the local player is in the mode kKill.
  if (player && seenRelation(m_Index) == Relation::kEnemy &&
      Npc[Player[1].m_nNpcIndex].m_PKFlag != PkMode::kKill)
    return height;
  return height + (player ? 1 : 3);
}

int KNpc::PaintMana(int height) const {
  if ((m_Kind != NpcKind::kPlayer && m_Kind != NpcKind::kCompanion) || m_CurrentManaMax < 1 ||
      isHiddenEnemy() ||
      (seenRelation(m_Index) == Relation::kEnemy && Npc[Player[1].m_nNpcIndex].m_PKFlag != PkMode::kKill))
    return height;
  return height + 5;
}

int KNpc::PaintOther() {
  gameLayer().DrawPrimitives_NpcOther(m_Index, m_Kind, false);
  return 1;
}

void KNpc::DrawBlood() {
  if (m_Kind == NpcKind::kMonster) PaintInfo(PaintLife(m_Height + m_Stature, true) + 1, true, 12);
}

int KNpc::DrawMenuState(int height) {
  if (m_Index < 1 || !m_DataRes.hasMenuState()) return height;
  m_MenuDrawn = false;
  return m_DataRes.DrawMenuState(height, m_Index);
}

void KNpc::DrawBorder() {
  if (m_Index > 0) m_DataRes.DrawBorder();
}

// An enemy in hiding gives 0 and not the height passed in, so callers can't take the result as a
// height in that case.
int KNpc::PaintInfo(int height, bool monster, int fontSize, unsigned) {
  if (isHiddenEnemy()) return 0;
  const int line = fontSize + 1, base = height + line, pate = GetNpcPate();
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  switch (m_Kind) {
    case NpcKind::kPlayer: return paintPlayerInfo(height, fontSize, x, y);
    case NpcKind::kCompanion:
      if (m_TimerSeconds < 1) return base;
      if (m_RankFF == HonorMark::kCompanion)
        SetClientSpr(kBestHelper, x - textWidth(fontSize, remaining(m_TimerSeconds)) / 2 - 10,
                     y - base * 27 / 10, 0, 7, nullptr, 0);
      return base + line;
    case NpcKind::kDialog: return m_TimerSeconds >= 1 ? height + 3 * fontSize + 3 : base;
    case NpcKind::kShow:
    case NpcKind::kShow2: return height;
    default: break;
  }
  if (!monster) return height;
  if (m_AutoTargetMark) SetClientSpr("\\spr\\skill\\task\\randomtask.spr", x, y - pate, 0, 7, nullptr, 0);
  // A series outside 0 to 4 takes the first sprite, as the array has just five.
  const auto series = static_cast<size_t>(m_Series >= 0 && m_Series < 5 ? m_Series : 0);
  SetClientSpr(kSeriesSprites[series], x - textWidth(fontSize, markedName()) / 2 - 20, y - base * 18 / 10 + 1,
               0, 5, nullptr, 0);
  // Two lines above the height and a third for the timer: from 50 with size 12 this is 76, or 89.
  return 2 * fontSize + height + 2 + (m_TimerSeconds >= 1 ? line : 0);
}

// Its name with the signs of its states.
std::string KNpc::markedName() const {
  struct Mark {
    size_t state;
    const char* text;
  };
  constexpr Mark kMarks[] = {{NormalState::kFreeze, "冰"},
                             {NormalState::kPoison, "毒"},
                             {NormalState::kConfusion, "乱"},
                             {NormalState::kStun, "晕"},
                             {NormalState::kFear, "恐"}};
  std::string marks;
  for (const Mark& mark : kMarks)
    if (m_NormalState[mark.state].Time) marks += mark.text;
  // States are gathered in the order of kMarks in one pair of brackets, behind the sign of being
  // caught: freeze and poison add (冰毒).
  const std::string name = m_CatchValue >= 1 ? m_Name + "(被抓捕中..)" : m_Name;
  return marks.empty() ? name : name + "(" + marks + ")";
}

int KNpc::paintPlayerInfo(int height, int fontSize, int x, int y) {
  const int line = fontSize + 1, base = height + line, pate = GetNpcPate();
  const int halfName = textWidth(fontSize, m_Name) / 2;
  const int top = y - 10;
  int reached = base;
  // The room for the cloak stays in `reached` and so lifts all that follows; it depends on a mask
  // and on sitting.
  if (m_PiFeng > 0) {
    reached += m_BianShen ? 2 : m_Doing == Doing::kSit ? 14 : 8;
    PaintPifeng(m_PiFeng, x - halfName - 40, top - reached - pate, 7);
  }
  if (isHonor(m_RankFF)) {
    PaintHonor(m_RankFF);
    SetClientSpr("\\spr\\skill\\special\\skill_heart.spr", x, top + 50, 0, 8, nullptr, 0);
  }
  if (m_AutoFight == 1)
    SetClientSpr("\\spr\\Ui3\\Durvamel助手\\state_autofight.spr", x, top - pate - base * 18 / 10, 0, 0,
                 nullptr, 0);
  if (m_Totem > 0)
    SetClientSpr("\\spr\\skill\\others\\totempole_phoenix.spr", x, top - pate, 0, 7, nullptr, 0);
  if (!m_TongName.empty()) {
    // The name of the tong is dropped here, during painting, and from then on it takes up no line.
    if (m_ClearTong) {
      m_TongName.clear();
    } else {
      reached += line;
    }
  }
  // The icons for riding and sitting are for masked characters only, and riding goes before
  // sitting.
  if (m_BianShen && m_RideHorse) {
    SetClientSpr("\\Spr\\UI3\\Npc\\ActionIcon_RideHorse.spr", x + halfName, top - base * 18 / 10, 0, 1,
                 nullptr, 0);
  } else if (m_BianShen && m_Doing == Doing::kSit) {
    SetClientSpr("\\Spr\\UI3\\Npc\\ActionIcon_Sit.spr", x + halfName, top - base * 17 / 10, 0, 2, nullptr, 0);
  }
  reached += line;
  if (!m_IsStall) return reached;
  const std::string* const stall = GetstrInfo(NpcText::kStall);
  // Half the width of the board, so that its two ends stand equally far from the middle. Without a
  // stall text only the margin is left.
  const int width = (textWidth(fontSize, stall ? *stall : "") + 10) / 2;
  SetClientSpr("\\Spr\\Ui3\\摆摊\\摆摊头顶条－左.spr", x - width - 10, y + 6, reached + 23, 4, nullptr, 0);
  SetClientSpr("\\Spr\\Ui3\\摆摊\\摆摊头顶条－右.spr", x + width, y + 6, reached + 23, 3, nullptr, 0);
  return reached + line;
}

// `slot` picks the frame counter and the clock, so signs with the same slot advance the same
// counter. A slot out of range or a null path draws nothing.
void KNpc::SetClientSpr(const char* path, int x, int y, int z, int slot, const char* tag, int param) {
  if (!path || slot < 0 || slot >= static_cast<int>(m_ClientSprFrame.size())) return;
  KRUImage image;
  image.szImage = path;
  image.oPosition = {x, tag && std::strstr(tag, "Head") ? y - 10 : y, z};
  image.Color[3] = 255;
  image.bRenderFlag = KRUImage::kCentered;
  image.nISPosition = kNoSlot;

  int& frame = m_ClientSprFrame[static_cast<size_t>(slot)];
  KImageParam info{};
  m_ImageStore.GetImageParam(path, KImageStore2::kSprite, &info, param);
  // A frame beyond the end, as when a shorter sprite takes over the slot, starts again at 0.
  if (info.frames > 0 && frame < info.frames) {
    // The interval is held to at least 1, even if the sprite states 0.
    IR_NextFrame(frame, info.frames, static_cast<uint32_t>(std::max<int>(1, info.interval)),
                 m_ClientSprTime[static_cast<size_t>(slot)]);
  } else {
    frame = 0;
  }
  image.nFrame = static_cast<int16_t>(frame);
  gameLayer().getIniDataForGame(1, &image, DrawKind::Images, false, param, 0, 0);
}

void KNpc::PaintPifeng(int cloak, int x, int y, int slot) {
  static Global<KIniFile> ranks{[](KIniFile& file) { file.Load("\\Ui\\npcbobo.ini"); }};
  int count = 11;
  ranks->GetInteger("FortuneRank", "count", count, &count);
  char path[128];
  // Cloaks above the count share the last sprite: with 11 of them, number 15 takes Spr_11.
  ranks->GetString("FortuneRank", textf("Spr_%d", std::min(count, cloak)).c_str(), "", path, sizeof path);
  SetClientSpr(path, x, y, 0, slot, nullptr, 0);
}

void KNpc::PaintHonor(int honor) {
  static Global<KTabFile> honors{[](KTabFile& table) { table.Load("\\Settings\\HonorSetting.txt"); }};
  // An honor beyond the last row of the table has no sprite there and takes this one.
  if (honor > honors->GetHeight()) return SetFrameSpr(kBestHelper, 0, 0, GetNpcPate(), 100);
  char file[64];
  // These values stay for columns that the table leaves out.
  int x = 10, y = 10, interval = 100;
  honors->GetString(honor, "HONORLINK", "", file, sizeof file);
  honors->GetInteger(honor, "HONORX", x, &x);
  honors->GetInteger(honor, "HONORY", y, &y);
  honors->GetInteger(honor, "nInterval", interval, &interval);
  SetFrameSpr((std::string("\\spr\\skill\\others\\") + file).c_str(), x, y + 6, GetNpcPate(), interval);
}

void KNpc::SetFrameSpr(const char* path, int x, int y, int z, int interval) {
  m_DataRes.SetFrameSpr(path, x, y, z, interval);
}

// A number without a sprite leaves the current effect as it is.
void KNpc::SetInstantSpr(int number) {
  const std::string path = NpcSet->m_InstantSpecial.GetSprName(number);
  if (!path.empty()) SetSpecialSpr(path.c_str());
}

void KNpc::SetMenuState(int state, const char* text, int) { m_DataRes.SetMenuState(state, text); }

void KNpc::SetBlood(int value) {
  if (value <= 0) return;
  // Brings the last entry to the front, where the new number replaces it. The oldest is lost when
  // all are in use, and the others move up one row.
  std::ranges::rotate(m_Blood, m_Blood.end() - 1);
  m_Blood[0] = {value, IR_GetCurrentTime()};
}

int KNpc::PaintBlood(int) {
  if (IsPlayer() || m_Kind == NpcKind::kDialog) return 0;
  const int base = GetNpcPate() / 4;
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  bool any = false;
  for (int row = 0; row < static_cast<int>(m_Blood.size()); ++row) {
    constexpr float kRisesPerMs = 0.006f;
    auto& [value, since] = m_Blood[static_cast<size_t>(row)];
    if (value <= 0) continue;
    any = true;
    m_BloodCleared = false;
    m_BloodText = textf("%d", value);
    const uint32_t age = IR_GetCurrentTime() - since;
    // Each row starts 12 above the one before: with a base of 30, row 1 after 500 ms is at 30 + 12
    // + 3 = 45.
    gameLayer().DrawPrimitives_NpcBlood(
        m_Index, row, m_BloodText.c_str(), x, y,
        static_cast<float>(base + 12 * row) + kRisesPerMs * static_cast<float>(age), false);
    // A number that has had its time is withdrawn from the game layer, and the 0 frees its row.
    if (age < kBloodMs) continue;
    gameLayer().DrawPrimitives_NpcBlood(m_Index, row, nullptr, 0, 0, 0, true);
    value = 0;
  }
  // Once no number is left, the layer is told so a single time; the next number resets the flag.
  if (!any && !m_BloodCleared) {
    m_BloodCleared = true;
    gameLayer().DrawPrimitives_NpcBlood(m_Index, -1, nullptr, 0, 0, 0, true);
  }
  return 0;
}

// The length only has to be nonzero. What is kept runs to the terminating zero of the text, and
// m_ChatLen is counted from that.
int KNpc::SetChatInfo(const char*, const char* text, int length) {
  if (!length || !text) return 0;
  m_ChatText = text;
  m_ChatLen = static_cast<int>(m_ChatText.size());
  m_ChatTime = IR_GetCurrentTime();
  return 1;
}
