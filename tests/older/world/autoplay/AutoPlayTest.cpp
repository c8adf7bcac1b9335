/*
 * Drives automatic play on a small map without a server and checks what it would do there: fight,
 * heal, drink, collect loot, run errands in town, move and deal with teams. A test sets options in
 * the global autoOptions, puts figures, items or dropped things around the own character, and runs
 * single steps such as MHAttack or MHMove, or the whole update. The results are read from the
 * requests in sent, the messages in client.texts, the character's target and autoState. Answers of
 * the server are fed in as messages, and test.frame or test.run lets waiting times pass. Much of
 * this state is global and outlasts a step, so tests with several cases assign a fresh value to
 * autoPlay between them.
 */
#include "older/world/autoplay/AutoPlay.h"

#include "core/text/Translate.h"
#include "engine/base/App.h"
#include "engine/system/Store.h"
#include "older/world/Entry.h"
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/autoplay/AutoFiles.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/DialogState.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/unused/SetAutoPlay.h"
#include "protocol/older/Figures.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"

namespace {

// First bytes of requests
constexpr char kRun = 76, kSkill = 77, kLeaveTeam = 88, kUse = 97, kThrow = 102, kSit = '\x82';

// Puts the own character, named by own, into the middle of the map with automatic play switched on
// and the options loaded. The helpers play the part of the server: they add figures and items
// directly or feed the messages that would bring them. Their distances count from SmallMap::kX,
// not from where the character stands after a SetPos.
class AutoPlayTest : public WorldTest {
 public:
  // Fills in the texts of the choices before loading the options. Tests choose by text, so the
  // texts that they pass to autoOptions have to be spelled as here, such as "Về thành" for the
  // third choice of SelfPK.
  AutoPlayTest() {
    for (const auto& [key, text] :
         std::initializer_list<std::pair<const char*, const char*>>{{"SelfPK1", "Không"},
                                                                    {"SelfPK2", "Đánh trả"},
                                                                    {"SelfPK3", "Về thành"},
                                                                    {"ReturnCity1", "Không"},
                                                                    {"ReturnCity2", "Tự chọn"},
                                                                    {"HorseAuto1", "Theo kỹ năng"},
                                                                    {"HorseAuto2", "Đi bộ"},
                                                                    {"BuyItem1", "Kim sang dược"},
                                                                    {"BuyItem2", "Ngưng thần đan"}})
      strCoreInfo[key] = text;
    addFigure(NpcKind::kPlayer, 0);  // takes the place of the map's player
    // Fight mode 1 stands for the fields and 0 for a town throughout these tests, so a test begins
    // outside unless it changes this. Camp 1 makes figures of camp 1 his friends.
    own.m_PlayerIdx = own.m_FightMode = 1;
    own.m_Camp = own.m_CurrentCamp = 1;
    own.m_Name = "Lan";
    own.m_AutoFight = 1;
    autoOptions->load();
  }

  // One that the set of characters knows; its slot.
  static int addFigure(int kind, int distance) {
    constexpr int kWithoutTable = -2 * 65536 + 1;
    // The set creates the figure first, so that searches through NpcSet can find it, and
    // SmallMap::place then gives the same slot its kind and position.
    const int slot = NpcSet->AddServerNpcA(kWithoutTable, 0, SmallMap::kX + distance, SmallMap::kY, 0);
    KNpc& npc = SmallMap::place(slot, kind, SmallMap::kX + distance, SmallMap::kY);
    npc.m_Name = "Sói";
    // With a maximum of 100, an amount of life is also its percentage, which keeps the limits in
    // the tests easy to read.
    npc.m_CurrentLife = npc.m_CurrentLifeMax = 100;
    return slot;
  }
  // An item of that genre and detail, in a column of its own; its slot, which is also its id on the server.
  static int addItem(int genre, int detail, int count = 1, Place place = Place::Bag) {
    // The number of items gives both the column and the slot, so the third item lies in column 2
    // and has slot 12. The slots differ as long as nothing is removed between two additions; tests
    // that remove single items therefore add all of theirs before.
    const int column = Player[1].m_ItemList.GetItemCount(), slot = 10 + column;
    KItem& item = Item[slot] = KItem();
    item.Index = slot;
    item.ServerId = static_cast<uint32_t>(slot);
    item.Genre = genre;
    item.DetailType = detail;
    item.StackCount = count;
    item.Width = item.Height = 1;
    Player[1].m_ItemList.Add(slot, static_cast<int>(place), column, 0, 0, 0, 0, 0);
    return slot;
  }
  void writeBelts(const char* name = "Đai lưng") {  // the server can send some then
    ItemTables tables(folder);
    tables["Belt"].set(2, 1, name).set(2, 2, {ItemGenre::kEquipment, EquipKind::kBelt}).set(2, 7, {1, 1});
    tables.write();
  }
  // Takes the way of a real delivery: it looks for a free cell in the bag, feeds the message for
  // it and then finds the slot by the server's number. Tests set quiet for what he carried when he
  // entered, and give another randomSeed to make a different item with the same number. The belt
  // needs the table from writeBelts.
  int receiveBelt(uint32_t id, bool quiet = false, int randomSeed = 0) {
    ItemPos free;
    Player[1].m_ItemList.SearchPosition(1, 1, &free);
    feed(ItemReceived{.item = id,
                      .detail = EquipKind::kBelt,
                      .level = 1,
                      .place = static_cast<uint32_t>(Place::Bag),
                      .x = static_cast<uint32_t>(free.nX),
                      .y = static_cast<uint32_t>(free.nY),
                      .randomSeed = randomSeed,
                      .stack = 1,
                      .inForce = 1,
                      .quiet = quiet});
    return Player[1].m_ItemList.SearchID(id);
  }
  static int addPotion(int detail, int count) { return addItem(ItemGenre::kMedicine, detail, count); }
  // Both maxima are 100, so the two numbers are percentages as well.
  void feedVitals(int life, int mana) {
    feed(OwnVitals{.life = life, .mana = mana, .lifeMax = 100, .manaMax = 100});
  }
  // Looks at the first byte alone, which tells the kind of request. The requests pile up in sent
  // until a test clears it, so without that the result is a total over all steps so far.
  int count(char request) const {
    return static_cast<int>(
        std::ranges::count_if(sent, [&](const std::string& bytes) { return bytes[0] == request; }));
  }

  // A table of objects in which row 1 is an item and row 2 money.
  static StorageFolder& withObjects(StorageFolder& folder) {
    folder.write("settings/obj/ObjData.txt", "1\t2\t3\nx\tx\tItem\nx\tx\tMoney\n");
    return folder;
  }
  // The thing lies 20 units beside the middle unless told otherwise. worldId names it on the
  // ground, while itemId is the number that the item will have in the bag; tests pass 0 for a
  // thing whose number is unknown until then.
  static int drop(int row, int worldId, int itemId, int distance = 20) {  // its slot
    return ObjSet->ClientAdd(worldId, row, 0, 0, 0, SmallMap::kX + distance, SmallMap::kY,
                             {.values = {itemId, 0, 1, 1}, .name = "Đai lưng"});
  }

  // The table of objects has to be in the folder before the map is built, which is why withObjects
  // wraps the folder in this initializer. Both members are ready before the constructor's body
  // runs, as addFigure there needs the map.
  SmallMap map{withObjects(folder)};
  KNpc& own = Npc[SmallMap::kPlayer];
};

TEST_F(AutoPlayTest, OptionsLastOverARestart) {
  autoOptions->set(Auto::Life1, std::string("35"));
  autoOptions->set(Auto::QuanhDiemCK, true);  // the other ways to move go off
  autoOptions->set(Auto::AIPassRuongEdit, std::string("123456"));
  autoOptions->set(Auto::ChatNhamEdit, std::string("Xin chào"));
  autoOptions->m_stateSkills = {20, 0, 21};
  std::string route = "100,200 300,400";
  // Points 2 to 63 follow the two written out above, 64 in all. Their second coordinates exceed
  // 65535, so the check of point 63 notices a loss of the upper bits.
  for (int i = 2; i < 64; ++i) route += textf(" %d,%d", 51200 + i, 102400 + i);
  g_ScenePlaceVN->LoadNode(route);
  autoOptions->save();
  const std::string file = folder.read(autoOptions->file());
  EXPECT_EQ(file.find("123456"), std::string::npos);

  *autoOptions = {};
  // Assigning fresh options doesn't touch the route, which belongs to g_ScenePlaceVN. Without this
  // line the old points would still be there after a load that reads none.
  g_ScenePlaceVN->LoadNode("");
  autoOptions->load();
  EXPECT_EQ(autoOptions->number(Auto::Life1), 35);
  EXPECT_TRUE(autoOptions->on(Auto::QuanhDiemCK));
  EXPECT_FALSE(autoOptions->on(Auto::DCNgauNhienCK));
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "123456");
  EXPECT_EQ(autoOptions->text(Auto::ChatNhamEdit), "Xin chào");
  EXPECT_EQ(autoOptions->m_stateSkills[2], 21);
  EXPECT_EQ(g_ScenePlaceVN->routePoint(1), (POINT{300, 400}));
  EXPECT_EQ(g_ScenePlaceVN->routePoint(63), (POINT{51263, 102463}));
}

// A password in an older file moves into the platform's store.
TEST_F(AutoPlayTest, APlainPasswordIsTakenOver) {
  folder.write(autoOptions->file(), "[AAAA]\r\nAIPassRuongEdit=4321\r\nLife1=44\r\n");
  autoOptions->load();
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "4321");
  EXPECT_EQ(folder.read(autoOptions->file()).find("4321"), std::string::npos);
  EXPECT_EQ(autoOptions->number(Auto::Life1), 44);
}

// An update may have another text for it.
TEST_F(AutoPlayTest, AnUnknownChoiceBecomesTheUsualOne) {
  for (const auto& [saved, loaded] : {std::pair{"Về thành", "Về thành"}, {"Trả đũa", "Đánh trả"}}) {
    autoOptions->set(Auto::SelfPK, std::string(saved));
    autoOptions->save();
    autoOptions->load();
    EXPECT_EQ(autoOptions->text(Auto::SelfPK), loaded);
  }
}

// The platform's store may answer long after the options were loaded.
TEST_F(AutoPlayTest, OnlyAChangedPasswordIsSaved) {
  auto& passwords = engine::app().passwords;
  const std::string file = autoOptions->file();
  passwords.set(file, "1234");
  autoOptions->save();
  EXPECT_EQ(passwords.get(file), "1234");
  // First another password replaces the stored one, then an empty one does. Before that, a save
  // without a change has left "1234" alone, although the options themselves didn't know it.
  for (const char* password : {"5678", ""}) {
    autoOptions->set(Auto::AIPassRuongEdit, std::string(password));
    autoOptions->save();
    EXPECT_EQ(passwords.get(file), password);
  }
}

TEST_F(AutoPlayTest, TheDefaultsHaveNoPassword) {
  autoOptions->set(Auto::AIPassRuongEdit, std::string("1234"));
  autoOptions->save();
  own.m_AutoFight = 0;
  ASSERT_TRUE(autoOptions->restoreDefaults());
  autoOptions->load();
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "");
}

TEST_F(AutoPlayTest, LargeAmountsStayLarge) {
  // Twelve digits don't fit into an int. The number is held at its greatest value, so a wish for a
  // huge amount doesn't turn into a small or negative one.
  autoOptions->set(Auto::AIRutTienEdit, std::string("999999999999"));
  EXPECT_EQ(autoOptions->number(Auto::AIRutTienEdit), INT_MAX);
}

TEST_F(AutoPlayTest, CountsPotionsByWhatTheyDo) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  // Ten of a kind are wanted by default. Four are in the bag and the five in the storage don't
  // count, so six are missing; of the second kind there are none, so all ten are.
  Item[addPotion(0, 4)].Name = "Kim sang dược";
  Item[addItem(ItemGenre::kMedicine, 0, 5, Place::Storage)].Name = "Kim sang dược";  // out of reach
  EXPECT_EQ(autoPlay->NeedNum(1), 6);
  EXPECT_EQ(autoPlay->NeedNum(2), 10);
}

TEST_F(AutoPlayTest, WarnsOnceOnEachTripToTown) {
  struct Client : RecordingClient {
    using RecordingClient::RecordingClient;
    // Returns how many messages have come since the last call and empties the list, so each
    // expectation below concerns its own stretch of play.
    int take() { return static_cast<int>(std::exchange(texts, {}).size()); }
  } client(shell);
  autoOptions->set(Auto::TPLifeCK, true);
  // With a scroll in the bag, the lack of potions is the one thing to report. The second half of
  // the test removes it and gets a second message.
  const int scroll = addItem(ItemGenre::kTownPortal, 0);
  const auto play = [](int frames) {
    for (int i = 0; i < frames; ++i) autoPlay->MHRecover();
  };
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  play(1);
  EXPECT_EQ(client.take(), 1);
  own.m_FightMode = 0;
  // Many calls in town stay silent. The return to the field afterwards counts as a new trip, so
  // the same lack may be reported once more.
  play(400);
  EXPECT_EQ(client.take(), 0);
  own.m_FightMode = 1;
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  play(1);
  EXPECT_EQ(client.take(), 1) << "it came back without potions";

  Player[1].m_ItemList.Remove(scroll, 0, 0, false, -1);
  own.m_FightMode = 0;
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  // One step in town ends the earlier trip. Without it the warnings would still count as given,
  // and the long stretch in the field below would say nothing.
  play(1);
  own.m_FightMode = 1;
  client.take();
  play(400);
  EXPECT_EQ(client.take(), 2) << "once also that it has no scroll";
}

TEST_F(AutoPlayTest, TheStepsHaveTheirFrames) {
  autoState->g_RunningTimer = 0;
  autoOptions->set(Auto::FightNpcCK, true);
  addFigure(NpcKind::kMonster, 400);
  own.m_Doing = Doing::kStand;
  // The check stands before the update, so in the last round it sees the result of six updates.
  // Together with the count after the loop, this pins the order to run to the seventh update.
  for (int frame = 0; frame < 7; ++frame) {
    EXPECT_EQ(count(kRun), 0) << frame;
    autoPlay->update();
  }
  EXPECT_EQ(count(kRun), 1);  // toward the monster
}

TEST_F(AutoPlayTest, FightsWhatIsNear) {
  // These two stand nearer than the monster, at 30 against 60, so a choice by distance alone would
  // take one of them. Sharing the own camp is what must rule them out.
  for (const int distance : {30, -30})
    Npc[addFigure(NpcKind::kMonster, distance)].SetCurrentCamp(1);  // friends
  const int monster = addFigure(NpcKind::kMonster, 60);
  // Pretends that he has walked for long already. Finding a target has to set the counter back, or
  // the ways between several monsters would add up.
  Player[1].m_nAutoMoveCount = 300;
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(own.m_TargetNpc, monster);
  EXPECT_GT(count(kSkill), 0);
  EXPECT_EQ(Player[1].m_nAutoMoveCount, 0) << "the ways to several monsters aren't one long way";
}

// Each press would cost it the monster that it has nearly killed.
TEST_F(AutoPlayTest, TheKeyOfASkillIsOneBlowAndTheFightGoesOn) {
  constexpr int kMain = 3, kStrong = 4, kHelp = 5, kTooDear = 6, kClose = 7, kOwnAction = 14;
  std::string table =
      "SkillId\tSkillStyle\tTargetEnemy\tTargetSelf\tTargetOnly\tAttackRadius\tEqtLimit\tCostValue\t"
      "CharAnimId";
  // The main skill, the strong one and the first two are plain blows. The others each differ in
  // one respect: kHelp isn't for enemies, kTooDear costs 999 mana when he has 100, and kClose
  // reaches 50 units while the monster stands 60 away.
  const struct {
    int id, atEnemy, cost, radius = 150;
  } skills[] = {{1, 1, 0},     {2, 1, 0},          {kMain, 1, 0},     {kStrong, 1, 0},
                {kHelp, 0, 0}, {kTooDear, 1, 999}, {kClose, 1, 0, 50}};
  for (const auto& [id, atEnemy, cost, radius] : skills)
    table += textf("\r\n%d\t0\t%d\t%d\t%d\t%d\t-2\t%d\t%d", id, atEnemy, !atEnemy, atEnemy, radius, cost,
                   kOwnAction);
  folder.write("settings/Skills.txt", table + std::string(100, '\n'));
  feedVitals(100, 100);
  for (const auto& skill : skills) own.m_SkillList.Add(skill.id, 1);
  Player[1].SetLeftSkill(kMain, false);
  __open_autoact = true;
  const int monster = addFigure(NpcKind::kMonster, 60);
  const auto play = [&] {  // a second
    std::vector<int> cast;
    // One second is 60 updates of automatic play with 20 ticks of the game spread between them.
    // The skills are collected in the order in which they are sent, so that the last one shows
    // what the fight goes on with.
    for (int frame = 0; frame < 60; ++frame) {
      autoPlay->update();
      if (frame % 3 == 0) tick();
      for (const std::string& bytes : newlySent())
        if (UseSkill request; bytes[0] == kSkill) {
          // The request is copied out of the bytes into a real UseSkill, as the text has neither
          // its type nor necessarily its alignment.
          std::memcpy(&request, bytes.data(), sizeof request);
          cast.push_back(int{request.skill});
        }
    }
    return cast;
  };
  play();
  ASSERT_EQ(own.m_TargetNpc, monster);
  // This monster is nearer than the one being fought, 30 against 60. If a key made him choose
  // anew, the target would change to it.
  addFigure(NpcKind::kMonster, 30);
  for (const int key : {kMain, kStrong, kHelp, kTooDear, kClose}) {  // for the last one, he goes nearer
    // The main skill has a button of its own, so its key goes through MainAttack and the others
    // through UseSkill.
    if (key == kMain) {
      shell.MainAttack(0);
    } else {
      shell.UseSkill(0, 0, key, 1);
    }
    EXPECT_EQ(own.m_TargetNpc, monster) << key;
    const std::vector<int> cast = play();
    // For the main skill all casts in that second have to be its own. Another key adds exactly one
    // cast of its skill, and the one that is too dear adds none. Afterwards the main skill has to
    // be the last one cast.
    EXPECT_EQ(std::ranges::count(cast, key), key == kMain ? std::ssize(cast) : key != kTooDear) << key;
    EXPECT_EQ(cast.back(), kMain) << key;
    EXPECT_EQ(own.m_TargetNpc, monster) << key;
  }
  // The switch is global and not part of the fixture, so it is put back for the tests that follow.
  __open_autoact = false;
}

TEST_F(AutoPlayTest, AHealerFightsOnWhenHeCannotHeal) {
  constexpr int kHeal = 93, kNeedsMana = 30;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1%s", kHeal, std::string(100, '\n').c_str()));
  KSkill* const heal = g_SkillManager->ordinary(kHeal, 1);
  ASSERT_TRUE(heal);
  heal->CostValue = kNeedsMana;
  Player[1].m_cFaction.m_nCurFaction = 4;
  addFigure(NpcKind::kMonster, 60);
  // In the first case he hasn't learned the skill, in the second he has 29 mana and needs 30.
  // Neither may mark him as busy healing, since he would then wait for a cast that can't come. The
  // third case shows that he does heal when he can.
  const struct {
    int level, mana;
    bool heals;
  } cases[] = {{0, 100, false}, {1, kNeedsMana - 1, false}, {1, 100, true}};
  for (const auto& c : cases) {
    own.m_SkillList.Add(kHeal, c.level);
    feedVitals(40, c.mana);
    autoState->m_nNMBuffCount = 30;
    autoPlay->MHRecover();
    EXPECT_EQ(autoState->m_bDoingBuffNM, c.heals) << c.level << " " << c.mana;
    // The requests aren't cleared between the cases, but the first two send none, so the total
    // after the third is 1.
    EXPECT_EQ(count(kSkill), c.heals);
  }
}

// The next stroke follows a moment later.
TEST_F(AutoPlayTest, CastsAsSoonAsAStrokeIsOver) {
  constexpr int kHeal = 93, kBuff = 20, kHealingFaction = 4;
  // Key 0 carries the buff and the other keys are empty, so there is one buff to cast.
  struct : RecordingLayer {
    int auxiliarySkill(int key) override { return key ? 0 : kBuff; }
  } keys;
  folder.write("settings/Skills.txt", textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1\r\n%d\t0\t1%s",
                                            kHeal, kBuff, std::string(100, '\n').c_str()));
  folder.write("settings/Ai/skill.txt", textf("faction\tskill_1\r\n0\t%d\r\n", kBuff));
  for (const int skill : {kHeal, kBuff}) own.m_SkillList.Add(skill, 1);
  feedVitals(40, 100);
  // Life is at 40 in both rounds. The healing faction takes the way through the healing skill, and
  // faction 0 the way through the buff; each way has to obey the same rule.
  for (const int faction : {0, kHealingFaction}) {
    sent.clear();
    Player[1].m_cFaction.m_nCurFaction = faction;
    // While he isn't free for a command, nothing may be sent. The refused try must not use up a
    // waiting time either: the very next call after he is free has to cast.
    own.m_FreeForCommand = 0;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), 0) << faction;
    own.m_FreeForCommand = 1;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), 1) << faction;
  }
}

// A server may refuse each one with a message.
TEST_F(AutoPlayTest, TriesSkillsOnlyNowAndThenInTown) {
  constexpr int kState = 20, kBuff = 21, kHeal = 93, kHealingFaction = 4;
  struct : RecordingLayer {
    int auxiliarySkill(int key) override { return key ? 0 : kBuff; }
  } keys;
  std::string table = "SkillId\tSkillStyle\tTargetSelf\r\n";
  for (const int skill : {kState, kBuff, kHeal}) table += textf("%d\t0\t1\r\n", skill);
  folder.write("settings/Skills.txt", table + std::string(100, '\n'));
  for (const int skill : {kState, kBuff, kHeal}) own.m_SkillList.Add(skill, 1);
  folder.write("settings/Ai/skill.txt", textf("faction\tskill_1\r\n0\t%d\r\n", kBuff));
  autoOptions->m_stateSkills = {kState, 0, 0};
  feedVitals(40, 100);
  // Runs one step a hundred times for the given faction and returns the number of casts in that
  // series. The step is passed as a pointer to a method, so states, buffs and healing share the
  // same check.
  const auto casts = [&](int faction, void (AutoPlay::*step)()) {
    Player[1].m_cFaction.m_nCurFaction = faction;
    sent.clear();
    for (int frame = 0; frame < 100; ++frame) {
      // He is made free and standing before each call, because a cast may change both. Only the
      // waiting time of automatic play itself is then left to hold a skill back.
      own.m_FreeForCommand = 1;
      own.m_Doing = Doing::kStand;
      (*autoPlay.*step)();
    }
    return count(kSkill);
  };
  for (const bool inField : {false, true}) {
    own.m_FightMode = inField;
    for (const auto& [faction, step] : {std::pair{0, &AutoPlay::MHUtil},  // a state
                                        {0, &AutoPlay::MHRecover},        // a buff
                                        {kHealingFaction, &AutoPlay::MHRecover}}) {
      // In town the first series casts once, and the second, which follows without a pause, casts
      // nothing. In the field there is just the one series, and it has to cast.
      if (!inField) EXPECT_EQ(casts(faction, step), 1);
      EXPECT_EQ(casts(faction, step) > 0, inField) << faction;
      // Lets the wait in town run out, so that one case doesn't hold back the first cast of the
      // next.
      test.run(10);
    }
  }
}

TEST_F(AutoPlayTest, AFriendWhomNobodyHasHealedStaysWeak) {
  constexpr int kHeal = 93, kHealingFaction = 4;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1%s", kHeal, std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kHeal, 1);
  own.m_FightMode = 0;
  Player[1].m_cFaction.m_nCurFaction = kHealingFaction;
  autoOptions->set(Auto::NMBuffCK, true);
  feedVitals(100, 100);
  // The friend stands 60 units away in the same camp, and the own life is full, so a cast here can
  // only be meant for him.
  KNpc& friendly = Npc[addFigure(NpcKind::kPlayer, 60)];
  friendly.m_CurrentCamp = own.m_CurrentCamp;
  for (const bool heals : {true, false, true}) {  // in town, the second time comes too soon
    sent.clear();
    friendly.m_CurrentLife = 10;
    autoState->m_nNMBuffCount = 30;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), heals);
    // A cast sets the friend's life to 100 in the client at once, before the server has said
    // anything. When the cast is held back, the life has to stay at 10, or he would look healthy
    // although nobody has helped him.
    EXPECT_EQ(friendly.m_CurrentLife, heals ? 100 : 10);
    if (!heals) test.run(10);
  }
}

TEST_F(AutoPlayTest, WhatThePlayerChoosesIsFetchedBeforeTheFightGoesOn) {
  constexpr char kPickUp = '\x62';
  constexpr int kDistance = 200;
  // The monster is on the left and the thing that he chooses is on the right, so fetching and
  // fighting pull him in opposite directions.
  addFigure(NpcKind::kMonster, -60);
  Player[1].m_bRunMode = 1;
  __open_autoact = true;
  // Empties sent first, so counts after a call concern these seconds alone. It runs updates, ticks
  // and time together, as he really has to walk to the thing.
  const auto play = [&](int seconds) {
    sent.clear();
    for (int frame = 0; frame < 60 * seconds; ++frame) {
      autoPlay->update();
      if (frame % 3 == 0) tick();
      test.frame(1 / 60.f);
    }
  };
  // Lets go of the present target before a new thing is dropped and chosen, as if the player had
  // tapped it. The long life time keeps the thing from vanishing during the test.
  const auto choose = [&](int worldId) {
    shell.LockSomeoneAction(0);
    const int thing = drop(1, worldId, worldId, kDistance);
    Object_[thing].m_LifeTime = 1000;
    shell.LockObjectAction(thing);
  };
  play(1);
  EXPECT_GT(count(kSkill), 0);
  choose(500);
  // The order to walk belongs to the choice. Within three seconds he has to arrive, ask for the
  // thing once and be fighting again.
  Player[1].setOff(true, SmallMap::kX + kDistance, SmallMap::kY);
  play(3);
  EXPECT_EQ(count(kPickUp), 1);
  EXPECT_GT(count(kSkill), 0);

  own.SetPos(SmallMap::kX, SmallMap::kY);
  choose(501);
  // This time the walk is interrupted at the start. Automatic play has to give the order again,
  // hence more than one run and no blow in the first four seconds, and in the next four it has to
  // give up and fight.
  own.SendSerCommand(NPCCMD::Stand);  // something has stopped him
  play(4);
  EXPECT_GT(count(kRun), 1);
  EXPECT_EQ(count(kSkill), 0);
  play(4);
  EXPECT_GT(count(kSkill), 0) << "he can't go there";
  __open_autoact = false;
}

TEST_F(AutoPlayTest, AroundAPointOfAnotherMapItFightsWhereItIs) {
  autoOptions->set(Auto::QuanhDiemCK, true);
  // The point belongs to map 99 and not to the map he is on, so its coordinates mean nothing here.
  // He has to fight the monster beside him instead of walking 5000 units, and to be told of it
  // once in 40 updates.
  autoOptions->m_aroundPoint = {.map = 99, .x = SmallMap::kX + 5000, .y = SmallMap::kY};
  const int monster = addFigure(NpcKind::kMonster, 60);
  for (int frame = 0; frame < 40; ++frame) autoPlay->update();
  EXPECT_EQ(own.m_TargetNpc, monster);
  EXPECT_EQ(std::ranges::count_if(
                client.texts, [](const auto& text) { return text.find("bản đồ khác") != std::string::npos; }),
            1);
}

// Whom it followed, the player hasn't chosen. He goes on fighting, though.
TEST_F(AutoPlayTest, WhenItEndsHeFollowsNobody) {
  const int companion = addFigure(NpcKind::kPlayer, 60), monster = addFigure(NpcKind::kMonster, 60);
  Npc[companion].m_Camp = Npc[companion].m_CurrentCamp = own.m_CurrentCamp;
  // The first update sees automatic play switched on and the second sees it switched off, which is
  // when it tidies up. A companion as target is dropped then, while a monster is kept.
  for (const int target : {companion, monster}) {
    own.m_AutoFight = 1;
    autoPlay->update();
    own.m_AutoFight = 0;
    own.m_TargetNpc = target;
    autoPlay->update();
    EXPECT_EQ(own.m_TargetNpc, target == monster ? monster : 0);
  }
}

TEST_F(AutoPlayTest, WhenItEndsHeGoesOnToWhereThePlayerHasSentHim) {
  autoPlay->update();
  // This way isn't one that automatic play has begun. Ending automatic play may stop its own ways,
  // but not this one.
  g_fp->setFaceBookState(1, false);
  autoPlay->update();
  own.m_AutoFight = 0;
  autoPlay->update();
  EXPECT_TRUE(g_fp->isFollowing());
}

TEST_F(AutoPlayTest, WhileItIsPausedItForbidsNothing) {
  // m_AutoFight is 1 in both rounds, so the answer has to follow from __open_autoact: with
  // automatic play chosen but paused, the shell must not report it as active.
  for (const bool runs : {false, true}) {
    __open_autoact = runs;
    EXPECT_EQ(shell.GetAutoplayid(true), runs);
  }
  __open_autoact = false;
}

TEST_F(AutoPlayTest, OneMonsterThatCannotBeHurtDoesNotSendItFarAway) {
  const int near = addFigure(NpcKind::kMonster, 60), far = addFigure(NpcKind::kMonster, 300);
  const int stubborn = addFigure(NpcKind::kMonster, 30);
  // Asks until the patience with this monster is used up, since each call counts as one more try.
  // The limit of 200 ends the loop should that never happen.
  for (int call = 0; call < 200 && !autoPlay->IsLagTarget(stubborn); ++call) continue;
  // The search works on the list that this call fills. Of the monsters at 30, 60 and 300 the
  // nearest is given up by now, and the next one has to be 60 away and not 300.
  autoPlay->RefreshNpcs();
  EXPECT_EQ(autoPlay->SearchNearestNpc(SmallMap::kX, SmallMap::kY, 400), near) << far;
}

// Some skills pause for many seconds.
TEST_F(AutoPlayTest, GivesAMonsterUpLaterWhenItsSkillIsSlow) {
  constexpr int kBlow = 3;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\r\n%d\t0%s", kBlow, std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kBlow, 1);
  own.SetActiveSkill(own.m_SkillList.FindSame(kBlow));
  own.m_HorseType = 0;
  // Returns how many calls pass before the monster is given up, at most 500. The pause is written
  // into the shared skill object itself, so it holds from that call on.
  const auto patience = [&](int pause) {  // in calls
    g_SkillManager->ordinary(kBlow, 1)->TimePerCast = pause;
    const int monster = addFigure(NpcKind::kMonster, 60);
    // Gives the second monster another number besides its slot, so that it isn't taken for the
    // first one, with which the patience has already run out.
    Npc[monster].m_ID += static_cast<uint32_t>(pause);
    int calls = 0;
    while (calls < 500 && !autoPlay->IsLagTarget(monster)) ++calls;
    return calls;
  };
  const int usual = patience(0);
  // A pause of 90 prolongs the patience by half as many calls, 45, compared with a skill without a
  // pause.
  EXPECT_EQ(patience(90), usual + 45);
}

// The server switches it on and off. Meanwhile a chosen target isn't followed as in play by hand, unless the
// player wants to buy something or to talk.
TEST_F(AutoPlayTest, OnlyOneSteersTheCharacter) {
  const int monster = addFigure(NpcKind::kMonster, 400), merchant = addFigure(NpcKind::kDialog, 400);
  const int seller = addFigure(NpcKind::kPlayer, 400), companion = addFigure(NpcKind::kPlayer, 400);
  Npc[seller].m_IsStall = 1;
  // Feeds the character's state with automatic play on or off, sets a target 400 units away, and
  // lets the ordinary steering run once. The number of requests tells whether that steering has
  // moved him.
  const auto requests = [&](uint8_t autoPlay, int target) {
    feed(PlayerState{.npc = own.m_ID,
                     .horse = -1,
                     .flags = PlayerFlag::kPk | PlayerFlag::kFightMode,
                     .autoPlay = autoPlay});
    own.m_TargetNpc = target;
    sent.clear();
    NpcAI->Activate(SmallMap::kPlayer);
    return sent.size();
  };
  // With automatic play on, the ordinary steering keeps still for a monster and a companion but
  // goes to a merchant and a stall. By hand it goes to the monster as well, which shows that the
  // distance isn't the reason for the silence.
  EXPECT_EQ(requests(1, monster), 0u);
  EXPECT_EQ(requests(1, companion), 0u);
  EXPECT_EQ(requests(1, merchant), 1u);
  EXPECT_EQ(requests(1, seller), 1u);
  EXPECT_EQ(requests(0, monster), 1u);
}

TEST_F(AutoPlayTest, WithoutGettingNearerItGoesSomewhereElse) {
  // The same values come in five times, so there is no progress. Four calls are tolerated and the
  // fifth reports that he is stuck.
  for (const bool lags : {false, false, false, false, true})
    EXPECT_EQ(g_ScenePlaceVN->IsLagMoving(1000, 2000, 1000), lags);
}

TEST_F(AutoPlayTest, FindsItsWayInTheGraph) {
  // The second block lists four nodes and the third the edges 0-1, 1-2 and 2-77. Node 77 doesn't
  // exist, so node 2 is a dead end, and node 3 has no edge at all, which is why no way leads to
  // it.
  folder.write("maps/CityMaps/City37.map", "5,6\n\n0,0\n100,0\n100,100\n900,900\n\n0,1\n1,2\n2,77\n");
  engine::app().files.setSearchPaths({folder.path()});
  ASSERT_TRUE(g_ScenePlaceVN->LoadDataMap(37));
  EXPECT_TRUE(g_ScenePlaceVN->Dijkstra(0, 2));
  EXPECT_FALSE(g_ScenePlaceVN->Dijkstra(0, 3));
  autoState->m_nCurNode = 0;
  g_ScenePlaceVN->GetNextNode(true);
  EXPECT_EQ(autoState->m_nCurNode, 1);
  // From node 1 the walk goes on to node 2 instead of straight back to 0. Node 2 has no other
  // neighbour, so the next step returns to 1.
  g_ScenePlaceVN->GetNextNode(true);
  g_ScenePlaceVN->GetNextNode(true);
  EXPECT_EQ(autoState->m_nCurNode, 1);  // a dead end: back again
  EXPECT_FALSE(g_ScenePlaceVN->LoadDataMap(999));
}

TEST_F(AutoPlayTest, ChoosesTheOptionsOfAnErrandOneByOne) {
  // Reports any window as open, so each call of GetReputation finds a dialog that it can answer.
  struct : RecordingLayer {
    bool CheckOpenUI(int) override { return true; }
  } askingLayer;
  g_bUISelLastSelCount = 3;
  g_bUISelIntelActiveWithServer = true;
  std::vector<std::string> answers;
  for (int option = 0; option < 2; ++option) {
    // Two calls on a dialog with three options have to give option 0 and then option 1, so the
    // object remembers where it was.
    autoPlay->GetReputation();
    answers.push_back(olderBytes(PLAYER_SELECTUI_COMMAND{.option = option}));
  }
  EXPECT_EQ(sent, answers);
}

TEST_F(AutoPlayTest, RemembersTheLastThingsThatItTried) {
  KBadObj bad;
  // Holds 60 entries: the 61st pushes out the oldest, so 2 is now at the front. Pushing 61 again
  // with another world number neither adds an entry nor changes the old one, which keeps 1061.
  for (int i = 1; i <= 61; ++i) bad.Push(i, 1000 + i);
  bad.Push(61, 5);
  EXPECT_EQ(bad.ids.front(), 2);
  EXPECT_EQ(bad.worlds.back(), 1061);
}

TEST_F(AutoPlayTest, KeepsWhatTheRulesName) {
  constexpr int slot = 5;
  KItem& item = Item[slot];
  item.Name = "Kiếm";
  item.Price = 500;
  // The number tells which rule keeps the item, and 0 means that none does. The second argument is
  // 0 when it is about throwing away and 1 when it is about selling.
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 0);
  autoOptions->set(Auto::GiuTBGiaCaoCK, true);
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 12) << "dearer than 0";
  // The price of 500 is above 400 just as it was above the empty limit, so the answer stays the
  // same until a rule that is asked earlier applies.
  autoOptions->set(Auto::GiuTBGiaCaoEdit, std::string("400"));
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 12);
  autoOptions->m_keepNames = {{.name = "Kiếm"}};
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 11);
  // The grade comes before the name when something is to be thrown away. For a sale the grade
  // doesn't protect the item, so the rule of names answers again.
  item.Grade = 3;
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 4);
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 1), 11);  // to sell
}

TEST_F(AutoPlayTest, NeverThrowsAwayOrSellsWhatIsRare) {
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  autoOptions->set(Auto::LocTrangBiCK, true);
  // Each change makes one plain item special in one way, and the two numbers are the answers for
  // throwing away and for selling. They differ for grade 2 alone, which may be sold but not thrown
  // away. The last two cases stand on both sides of the chosen limit for attribute 85: a value of
  // 50 is kept and 49 isn't.
  const struct {
    void (*change)(KItem&);
    int reason, whenSold;  // why it is kept; 0: it isn't
  } cases[] = {
      {[](KItem&) {}, 0, 0},
      {[](KItem& item) { item.LockState = 1; }, 2, 2},
      {[](KItem& item) { item.GoldId = 3; }, 2, 2},
      {[](KItem& item) { item.Grade = 2; }, 4, 0},
      {[](KItem& item) { item.DetailType = EquipKind::kMask; }, 9, 9},
      {[](KItem& item) { item.DetailType = EquipKind::kHorse; }, 0, 0},
      {[](KItem& item) { item.DetailType = EquipKind::kHorse, item.ParticularType = 5; }, 10, 10},
      {[](KItem& item) {
         item.MagicAttrib[2] = {85, {50}};
       },
       14, 14},
      {[](KItem& item) {
         item.MagicAttrib[2] = {85, {49}};
       },
       0, 0},
  };
  for (const auto& c : cases) {
    // The slot starts from a blank item each time, or the lock of the second case would protect
    // the items of the later ones.
    Item[5] = KItem();
    c.change(Item[5]);
    EXPECT_EQ(autoPlay->KeepTheItem(5, 0), c.reason) << &c - cases;
    EXPECT_EQ(autoPlay->KeepTheItem(5, 1), c.whenSold) << &c - cases;
  }
}

TEST_F(AutoPlayTest, PicksUpWhatThePlayerWants) {
  KObj thing;
  thing.m_WorldID = 5;
  thing.m_RegionIdx = own.m_RegionIdx;
  thing.m_MapX = own.m_MapX + 2;
  thing.m_MapY = own.m_MapY;
  thing.m_Name = "Kiếm";
  constexpr int kSword = 1, kOther = 40;  // rows of the table of objects
  // The row tells equipment from other items: refusing equipment leaves row 1 lying but not row
  // 40. The other option covers row 40 and money. An option keeps the value from its case, except
  // the one that is set again at the end of the loop.
  const struct {
    int kind, row;
    Auto option;
    bool on, wanted;
  } cases[] = {{ObjKind::kItem, kSword, Auto::KhongNhatTBCK, false, true},
               {ObjKind::kItem, kSword, Auto::KhongNhatTBCK, true, false},
               {ObjKind::kItem, kOther, Auto::KhongNhatTBCK, true, true},
               {ObjKind::kItem, kOther, Auto::TienDacPhamCK, false, false},
               {ObjKind::kMoney, kOther, Auto::TienDacPhamCK, false, false},
               {ObjKind::kMoney, kOther, Auto::TienDacPhamCK, true, true}};
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  for (const auto& c : cases) {
    thing.m_Kind = c.kind;
    thing.m_DataID = c.row;
    autoOptions->set(c.option, c.on);
    EXPECT_EQ(autoPlay->CheckObj(thing, x, y) > 0, c.wanted) << &c - cases;
    // Some cases switch this option off, and others need it on without setting it, such as the
    // third one with its item of row 40.
    autoOptions->set(Auto::TienDacPhamCK, true);
  }
  // The item would be taken under the options as they stand now, so the refusal comes from its
  // name.
  autoOptions->m_dontNeedNames = {"Kiếm"};
  thing.m_Kind = ObjKind::kItem;
  EXPECT_EQ(autoPlay->CheckObj(thing, x, y), 0);
}

// More than 50 pieces can't be used, and one kind mustn't fill them. A stack with room needs no free cell.
TEST_F(AutoPlayTest, LeavesMedicineThatItCouldNotUse) {
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang");
  tables.write();
  autoOptions->set(Auto::TienDacPhamCK, true);
  KObj& thing = Object_[5];
  thing.m_WorldID = 77;
  thing.m_Kind = ObjKind::kItem;
  thing.m_DataID = 50;
  thing.m_Name = "Kim sang";
  thing.m_ItemWidth = thing.m_ItemHeight = 1;
  // He carries 24 of this kind and 25 of another, 49 in all. There is room for one more by both
  // limits, 25 of a kind and 50 together.
  const int potion = addPotion(0, 24), other = addPotion(1, 25);
  Item[potion].Name = "Kim sang";
  Item[potion].Stackable = 1;
  const auto takes = [&] { return autoPlay->CheckObj(thing, SmallMap::kX, SmallMap::kY) > 0; };
  EXPECT_TRUE(takes());
  while (Player[1].m_ItemList.m_Room[0].HoldItem(99, 1, 1)) continue;
  EXPECT_TRUE(takes()) << "onto the stack";
  // In the first pair the kind itself has reached 25, while the other two reach 50 in all: 24 and
  // 26, then 0 and 50. One limit is enough for a refusal.
  const std::pair<int, int> enough[] = {{25, 0}, {24, 26}, {0, 50}};
  for (const auto& [pieces, others] : enough) {
    Item[potion].StackCount = pieces;
    Item[other].StackCount = others;
    EXPECT_FALSE(takes()) << pieces;
  }
  Item[potion].StackCount = Item[other].StackCount = 20;
  EXPECT_TRUE(takes());
  autoOptions->set(Auto::AIFullAutoCK, true);
  autoOptions->set(Auto::AIBuyGiaiDocCK, true);  // ten
  // He carries 40, and ten antidotes are to be bought. If this potion is the antidote itself, it
  // helps to fill that wish and is taken; if not, the ten places are kept free and 40 + 10 leaves
  // none.
  for (const char* const antidote : {"Kim sang", "Giải độc"}) {
    autoOptions->set(Auto::KindAntidote, std::string(antidote));
    EXPECT_EQ(takes(), antidote == thing.m_Name) << antidote;
  }
  // Now he carries 32. With three kinds to buy, the antidotes get 17 of the 50 places, and 32 + 17
  // = 49 leaves one for this potion. With fewer kinds their share is larger and nothing is left.
  Item[potion].StackCount = Item[other].StackCount = 16;
  for (const Auto amount : {Auto::AmountBlood, Auto::AmountMana, Auto::AmountAntidote})
    autoOptions->set(amount, std::string("50"));
  EXPECT_FALSE(takes());
  autoOptions->set(Auto::AIBuyLifeCK, true);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang"));
  autoOptions->set(Auto::AIBuyManaCK, true);
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần"));
  EXPECT_TRUE(takes()) << "it will buy 17 antidotes, as the three kinds share what he can carry";
  autoOptions->set(Auto::AIBuyLifeCK, false);
  EXPECT_FALSE(takes());
  autoOptions->set(Auto::AIFullAutoCK, false);
  EXPECT_TRUE(takes()) << "it buys nothing";
}

TEST_F(AutoPlayTest, TwoPotionsThatLieTogetherAreTakenOneByOne) {
  constexpr char kPickUp = '\x62';
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang");
  tables.write();
  // With 49 carried there is room for one potion. The first request has to count already while its
  // answer is under way, so the second thing isn't asked for and the player gets the message
  // instead.
  const int carried = addPotion(0, 49);
  const int things[] = {drop(1, 500, 10), drop(1, 501, 11)};
  for (const int thing : things) {
    Object_[thing].m_Name = "Kim sang";
    Player[1].PickUpObj(thing);
  }
  EXPECT_EQ(count(kPickUp), 1);
  EXPECT_EQ(client.texts, std::vector<std::string>{"Đã có đủ 50 bình dược phẩm!"});
  // Stands for the arrival of the first potion: now the bag itself is at the limit, and the second
  // thing is still refused.
  Item[carried].StackCount = 50;
  Player[1].PickUpObj(things[1]);
  EXPECT_EQ(count(kPickUp), 1);
  Item[carried].StackCount = 49;  // he has drunk one
  Player[1].PickUpObj(things[1]);
  EXPECT_EQ(count(kPickUp), 2);
}

// What it has picked up by itself, and only if the player has chosen attributes.
TEST_F(AutoPlayTest, ThrowsAwayOnlyItsOwnLoot) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  writeBelts();
  receiveBelt(900, true);  // the player's
  int last = 900;          // its id
  // Plays one find from drop to bag and returns the total of things thrown away so far. The thing
  // is dropped, perhaps tapped, and asked for by MHCollect; after arrivesAfter it vanishes and the
  // belt comes in with the same number. The 40 calls at the end give automatic play time to throw
  // it away.
  const auto pickUp = [&](void (*change)(KItem&), float arrivesAfter = 0.1f, bool tapped = false) {
    // A new number for each find, used for the thing and for the belt, keeps the earlier finds in
    // the bag from being mixed up with it.
    ++last;
    const int thing = drop(1, 500 + last, last);
    if (tapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    test.frame(arrivesAfter);
    Object_[thing].Remove(0);
    change(Item[receiveBelt(static_cast<uint32_t>(last))]);
    for (int frame = 0; frame < 40; ++frame) autoPlay->MHCollect();
    return count(kThrow);
  };
  const auto plain = [](KItem&) {};
  for (const Auto keeps : {Auto::GiuDayChuyenNgocBoiCK, Auto::LocTrangBiCK}) {
    autoOptions->set(keeps, true);
    EXPECT_EQ(pickUp(plain), 0) << "no attribute is chosen";
  }
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  autoOptions->set(Auto::AIBanRacCK, true);  // without the errands nothing is sold
  EXPECT_EQ(pickUp([](KItem& item) { item.Bound = 1; }), 0);
  EXPECT_EQ(pickUp(plain, 10), 0) << "a friend has taken it and then given it to him";
  EXPECT_EQ(pickUp(plain, 0.1f, true), 0) << "the player has picked it up himself";
  test.frame(200);  // it tries some things again after three minutes
  EXPECT_EQ(pickUp(plain), 1);
  constexpr char kPickUp = '\x62';
  const int asked = count(kPickUp);
  // Carries the number of the belt that was thrown away last. Without that memory he would pick it
  // up and throw it away in turn, again and again.
  const int lying = drop(1, 2000, last);
  for (int frame = 0; frame < 40; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), asked) << "it has just thrown this away";
  Object_[lying].Remove(0);

  // The server says only in words that it won't take it.
  const int thrown = Player[1].m_ItemList.SearchID(static_cast<uint32_t>(last));
  // The piece is locked while the request is on its way. No answer comes, so after some seconds
  // the update has to free both the piece and the bag, or he could do nothing more with either.
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), ItemLock::kThrownAway);
  test.run(6);
  autoPlay->update();
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), 0);
  EXPECT_EQ(Player[1].m_ItemList.m_bLockOperation, 0);
}

TEST_F(AutoPlayTest, LeavesWhatThePlayerThrowsAway) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int item = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  ask(request::ThrowItem{item, true});
  // In this fixture an item's slot is also its number on the server, so item serves both for the
  // request to throw and for the thing on the ground.
  const int thing = drop(1, 500, item);
  for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 0);
  // A tap by the player himself overrides the memory that he has thrown it away.
  Player[1].CheckObject(thing);
  EXPECT_EQ(count(kPickUp), 1) << "he has changed his mind";
}

// What will be sold would fill the bag, if he doesn't go to town for that.
TEST_F(AutoPlayTest, KeepsRoomForWhatThePlayerIsLookingFor) {
  writeBelts();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::LocTrangBiCK, Auto::AIFullAutoCK, Auto::AIBanRacCK})
    autoOptions->set(option, true);
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  // Lets automatic play find a belt without the chosen attribute and tells whether it throws it
  // away. Both numbers come from id, so each call is a separate find.
  const auto isThrown = [&](int id) {
    sent.clear();
    const int thing = drop(1, 500 + id, id);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(static_cast<uint32_t>(id));
    autoPlay->MHCollect();
    return count(kThrow) > 0;
  };
  EXPECT_FALSE(isThrown(900));
  // While the bag has space, an unwanted belt is kept for the merchant. The loop below fills the
  // cells until two are left, and then the same kind of belt has to go at once, so that a rare
  // find still fits in.
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.GetFreeRoomCount(1, 1) > 2) bag.HoldItem(99, 1, 1);
  EXPECT_TRUE(isThrown(901));
}

// The fight would wait for it for ever.
TEST_F(AutoPlayTest, FightsOnWhenThereIsNothingToFetchAnyMore) {
  const int wolf = addFigure(NpcKind::kMonster, 60);
  Npc[wolf].m_Camp = Npc[wolf].m_CurrentCamp = 5;
  // The thing lies at 20, so it is 180 units away and he has to walk. That is what puts him into
  // the state of fetching, in which he doesn't fight.
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  // The functions below refer to this variable and not to a copy, because the thing is dropped
  // anew in each round.
  int thing = 0;
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"somebody else takes it", [&] { Object_[thing].Remove(0); }},
      {"the player wants no more loot", [&] { autoOptions->set(Auto::AutoPickUpCK, false); }}};
  for (const auto& [what, end] : ends) {
    *autoPlay = {};
    autoOptions->set(Auto::AutoPickUpCK, true);
    thing = drop(1, 500, 10);
    own.m_Doing = Doing::kStand;
    autoPlay->MHCollect();
    ASSERT_EQ(autoState->m_nStatus, AutoStatus::Fetching) << what;
    end();
    // This call has to notice that the thing is gone or no longer wanted and to leave the fetching
    // state. MHAttack is then free to choose the wolf.
    autoPlay->MHCollect();
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, wolf) << what;
  }
}

TEST_F(AutoPlayTest, NoLootLeadsHimAwayFromAnEnemy) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  own.m_Doing = Doing::kStand;
  // Target and enemy are the same player. As long as he is noted as an enemy the loot must not
  // take the target away; once the note is gone, MHCollect clears the target to fetch the thing.
  own.m_TargetNpc = autoState->m_nEnemyIdx = addFigure(NpcKind::kPlayer, 60);
  autoPlay->MHCollect();
  EXPECT_EQ(own.m_TargetNpc, autoState->m_nEnemyIdx);
  autoState->m_nEnemyIdx = 0;
  autoPlay->MHCollect();
  EXPECT_EQ(own.m_TargetNpc, 0);
}

// The bag may look as if there was room.
TEST_F(AutoPlayTest, GivesUpWhatTheServerNeverGives) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int thing = drop(1, 500, 10);
  // The thing lies there and isn't answered for. Eight requests are sent within 600 calls and no
  // more, and the thing is marked as given up for this character.
  for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 8);
  EXPECT_TRUE(Object_[thing].isGivenUpBy(own.m_ID));
}

// It would stand there until the thing has gone.
TEST_F(AutoPlayTest, GivesUpWhatItCannotReach) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  // Makes him free and standing again before each call, so that the answer depends on the thing
  // alone. His position doesn't change, since nothing moves him in this test.
  const auto fetches = [&] {
    autoState->m_nStatus = AutoStatus::Free;
    own.m_Doing = Doing::kStand;
    autoPlay->MHCollect();
    return autoState->m_nStatus == AutoStatus::Fetching;
  };
  EXPECT_TRUE(fetches());
  // Two hundred tries without getting any nearer use up the patience, and the thing is no longer
  // fetched.
  for (int frame = 0; frame < 200; ++frame) fetches();
  EXPECT_FALSE(fetches());
}

TEST_F(AutoPlayTest, WaitsForWhatItPicksUpWithoutSittingDown) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int monster = addFigure(NpcKind::kMonster, 300);
  const int thing = drop(1, 500, 10);
  own.m_Doing = Doing::kStand;
  for (int frame = 0; frame < 20; ++frame) autoPlay->MHCollect();
  // He is beside the thing and waits for it. In this state MHAttack must neither sit him down nor
  // send him to the monster 300 units away; that begins when the thing has gone.
  ASSERT_EQ(autoState->m_nStatus, AutoStatus::Staying);
  autoPlay->MHAttack();
  EXPECT_EQ(count(kSit), 0);
  Object_[thing].Remove(0);
  autoPlay->MHCollect();
  autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, monster);
}

TEST_F(AutoPlayTest, GoesOnTowardDistantLoot) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int thing = drop(1, 500, 10);
  for (int frame = 0; frame < 400; ++frame) {
    // He comes one unit nearer with each call, from 500 to 101 units. That is more calls than a
    // standing character gets before he gives up, so progress has to renew the patience.
    own.SetPos(SmallMap::kX + 520 - frame, SmallMap::kY);
    autoPlay->MHCollect();
  }
  EXPECT_FALSE(Object_[thing].isGivenUpBy(own.m_ID));
}

TEST_F(AutoPlayTest, WhoSteersOrSellsIsNotLedToLoot) {
  // A stick that the test can hold or let go; holding it means that the player steers by himself.
  struct : RecordingLayer {
    bool isSteering() override { return steers; }
    bool steers = true;
  } stick;
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 0);
  // The two obstacles are tried one after the other, first the stick and then the stall. When
  // neither is left, the same call sends him off, which shows that the thing was worth the walk
  // all along.
  stick.steers = false;
  own.m_IsStall = 1;
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 0);
  own.m_IsStall = 0;
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 1);
}

TEST_F(AutoPlayTest, SellsOnlyOrdinaryLootOfTheBag) {
  // The first case is an ordinary belt in the bag and is sold. Each of the others changes one
  // thing: the place, the gold number, the grade, the kind, or the price that the player has set
  // for his stall.
  const struct {
    int detail;
    Place place;
    int gold, grade, stallPrice;
    bool sold;
  } cases[] = {
      {EquipKind::kBelt, Place::Bag, 0, 0, 0, true},  {EquipKind::kBelt, Place::Storage, 0, 0, 0, false},
      {EquipKind::kBelt, Place::Bag, 7, 0, 0, false}, {EquipKind::kBelt, Place::Bag, 0, 3, 0, false},
      {EquipKind::kMask, Place::Bag, 0, 0, 0, false}, {EquipKind::kBelt, Place::Bag, 0, 0, 50'000, false}};
  for (const auto& c : cases) {
    const int slot = addItem(ItemGenre::kEquipment, c.detail, 1, c.place);
    Item[slot].GoldId = c.gold;
    Item[slot].Grade = c.grade;
    Item[slot].StallPrice = c.stallPrice;
    // All of the pieces are marked as loot, so a refusal comes from the piece itself and not from
    // a missing note.
    Player[1].m_itemNotes.set(Item[slot].ServerId, ItemNote::Loot);
    // A sale locks the items until an answer comes. Without freeing them, the cases after the
    // first would be refused for that reason.
    Player[1].m_ItemList.UnlockOperation();
    EXPECT_EQ(autoPlay->SellItems(), c.sold) << &c - cases;
    Player[1].m_ItemList.RemoveAll();
  }
}

TEST_F(AutoPlayTest, SellsOnlyWhatItHasPickedUpItselfAndThePlayerHasLeftAlone) {
  writeBelts();
  autoOptions->set(Auto::AutoPickUpCK, true);
  // number is what the thing on the ground says, while the belt in the bag is 900 in any case.
  // With 0 the two can't be matched by number, so the loot has to be recognised in another way.
  const auto findBelt = [&](bool isTapped = false, int number = 900) {
    const int thing = drop(1, 500, number);
    if (isTapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(900);
  };
  // The thing vanishes and no belt arrives, so a request or a tap for number 900 is left open. The
  // cases check that it isn't credited to the next belt in the wrong way.
  const auto askInVain = [&](bool isTapped) {
    const int thing = drop(1, 501, 900);
    if (isTapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
  };
  // Keeps the cell and changes the place, as the message of the server would do it.
  const auto move = [&](Place from, Place to) {
    const ItemListEntry& at = *Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900));
    feed(ItemMovedByItself{.item = 900,
                           .from = {static_cast<int>(from), at.nX, at.nY},
                           .to = {static_cast<int>(to), at.nX, at.nY}});
  };
  // Stands for entering again after the line was lost. The notes are kept aside while the items
  // are removed, and the belt comes back quietly; another seed makes it a different item under the
  // same number.
  const auto enterAgain = [&](int randomSeed) {
    const ItemNotes notes = Player[1].m_itemNotes;
    Player[1].m_ItemList.RemoveAll();
    Player[1].m_itemNotes = notes;
    receiveBelt(900, true, randomSeed);
  };
  // The belt may be sold if automatic play has found it and nothing since then suggests that the
  // player wants it. A tap, a stay in the storage, wearing it, strengthening it or getting it back
  // from somebody ends that; a repeated report or a move within the bag doesn't.
  const struct {
    const char* name;
    std::function<void()> get;
    bool isSold;
  } cases[] = {
      {"carried when he entered", [&] { receiveBelt(900, true); }, false},
      {"bought or given", [&] { receiveBelt(900); }, false},
      {"picked up by automatic play", [&] { findBelt(); }, true},
      {"numbered only in the bag", [&] { findBelt(false, 0); }, true},
      {"tapped, and numbered only in the bag", [&] { findBelt(true, 0); }, false},
      {"tapped, with the number of something that automatic play has asked for in vain",
       [&] {
         askInVain(false);
         findBelt(true);
       },
       false},
      {"loot with the number of something that he has tapped in vain some time before",
       [&] {
         askInVain(true);
         // After this time the vain tap no longer counts. Otherwise the next loot with the same
         // number would be held for the player's.
         test.frame(6);
         findBelt();
       },
       true},
      {"loot with the number of something that he has sold",
       [&] {
         // The belt that he had before has the seed 77 and the one found later has 0, so they are
         // different items that share a number. The find is loot, unlike the case below of what
         // was lost and found, where both have the same seed.
         receiveBelt(900, true, 77);
         feed(ItemGone{.item = 900});
         findBelt();
       },
       true},
      {"reported once more by the server",
       [&] {
         findBelt();
         feed(ItemChanged{.item = 900, .stack = 1});
       },
       true},
      {"moved within the bag",
       [&] {
         findBelt();
         move(Place::Bag, Place::Bag);
       },
       true},
      {"tapped by the player", [&] { findBelt(true); }, false},
      {"out of the storage",
       [&] {
         findBelt();
         move(Place::Bag, Place::Storage);
         move(Place::Storage, Place::Bag);
       },
       false},
      {"taken off",
       [&] {
         findBelt();
         feed(ItemWorn{.item = 900, .toPlace = 3, .fromPlace = 3});
         // Makes sure that the belt was really worn, or taking it off would prove nothing.
         ASSERT_GT(Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)], 0);
         feed(ItemWorn{.item = 900, .toPlace = 3, .fromPlace = 2, .selector = 1});
       },
       false},
      {"strengthened",
       [&] {
         findBelt();
         feed(ItemChanged{.item = 900, .stack = 1, .enhancement = 1});
       },
       false},
      {"lost and found by automatic play",
       [&] {
         // He carried this belt already when he entered. Losing it and having automatic play fetch
         // it again doesn't turn his own property into loot.
         receiveBelt(900, true);
         feed(ItemGone{.item = 900});
         findBelt();
       },
       false},
      {"loot that a friend has given back",
       [&] {
         findBelt();
         feed(ItemGone{.item = 900});
         receiveBelt(900);
       },
       false},
      {"loot after a lost connection",
       [&] {
         findBelt();
         enterAgain(0);
       },
       true},
      {"another item that has its number then",
       [&] {
         findBelt();
         enterAgain(77);
       },
       false},
  };
  for (const auto& c : cases) {
    *autoPlay = {};
    Player[1].m_itemNotes = {};
    Player[1].m_ItemList.RemoveAll();
    c.get();
    // A belt that isn't in the bag wouldn't be sold either, and the cases that expect no sale
    // would then pass for the wrong reason.
    ASSERT_TRUE(isInBag(*Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900)))) << c.name;
    EXPECT_EQ(autoPlay->SellItems(), c.isSold) << c.name;
  }
}

TEST_F(AutoPlayTest, KnowsItsLootWhateverCodePageTheTablesHave) {
  // The language is a global value, so the old one is kept and put back at the end. No assertion
  // in between leaves the test early.
  const int32_t before = std::exchange(_clientlanguage, 2);  // Vietnamese data
  writeBelts("\xA7\x61i l\xADng");                           // TCVN3
  autoOptions->set(Auto::AutoPickUpCK, true);
  // Without a number on the thing, the belt has to be recognised by its name. The thing has that
  // name in UTF-8 and the table in TCVN3, so a comparison of the bare bytes would fail.
  const int thing = drop(1, 500, 0);  // numbered only in the bag
  autoPlay->MHCollect();
  Object_[thing].Remove(0);
  receiveBelt(900);
  EXPECT_TRUE(Player[1].m_itemNotes.isLoot(900));
  _clientlanguage = before;
}

TEST_F(AutoPlayTest, DrinksBelowEitherLimitAndThenWaits) {
  const int red = addPotion(0, 9), blue = addPotion(1, 9);
  // Returns the potions of one call in their order, r for life and b for mana. The byte at index 4
  // of the request is compared with the slot, which addItem keeps small enough for one byte.
  const auto drinks = [&](int life, int mana) {
    feedVitals(life, mana);
    sent.clear();
    autoPlay->MHRecover();
    std::string drunk;
    for (const std::string& bytes : sent)
      if (bytes[0] == kUse) drunk += bytes[4] == red ? 'r' : bytes[4] == blue ? 'b' : '?';
    return drunk;
  };
  EXPECT_EQ(drinks(60, 20), "");  // the limits for life are 50 and 60
  // Both are one below their limits, so both potions are drunk in the same call. At 60 and 20
  // above, neither was.
  EXPECT_EQ(drinks(59, 19), "rb");
  test.frame(0.9f);  // the frame rate makes no difference
  EXPECT_EQ(drinks(10, 100), "");
  test.frame(0.2f);
  // By now 1.1 seconds have gone by since the last potion, while 0.9 weren't enough. The wait is
  // measured in time and not in calls.
  EXPECT_EQ(drinks(10, 100), "r");
  test.frame(2);
  // A limit of 120 per cent could never be reached, and he would drink all the time. It works like
  // 100: full life needs no potion and 99 does.
  autoOptions->set(Auto::Life2, std::string("120"));
  EXPECT_EQ(drinks(100, 100), "") << "it would use up all his potions";
  EXPECT_EQ(drinks(99, 100), "r");

  *autoPlay = {};
  autoOptions->set(Auto::TDUseTTLCK, true);  // double experience
  own.SetToolNoStateEffect(0, 440, 1, 1000);
  EXPECT_EQ(drinks(100, 10), "") << "the frame that looks at that state does nothing else";
  // The second call has nothing to look up any more and drinks for the low mana.
  EXPECT_EQ(drinks(100, 10), "b");
}

TEST_F(AutoPlayTest, DrinksTheStrongestPotionAndTheDearOnesLast) {
  constexpr int kForBoth = 2, kElsewhere = 99;
  // Among the potions for life alone, level 3 comes before level 1. The one for both is left for
  // last in spite of its level 5, and the strongest isn't drunk at all, because it is restricted
  // to another place.
  const std::pair<int, int> kinds[] = {{0, 1}, {0, 3}, {kForBoth, 5}, {0, 6}};  // detail and level
  std::vector<int> potions;
  for (const auto& [detail, level] : kinds) Item[potions.emplace_back(addPotion(detail, 9))].Level = level;
  Item[potions[3]].Restriction = kElsewhere;
  for (const int best : {potions[1], potions[0], potions[2]}) {
    feedVitals(10, 100);
    sent.clear();
    // Lets the wait after the last potion run out, or the next round would drink nothing.
    test.frame(2);
    autoPlay->MHRecover();
    ASSERT_EQ(count(kUse), 1);
    EXPECT_EQ(sent.back()[4], best);
    // Takes the drunk kind out of the bag, as no server does it here, so that the next best one
    // has its turn.
    Player[1].m_ItemList.Remove(best, 0, 0, false, -1);
  }
}

TEST_F(AutoPlayTest, DrinksOnAWayChosenOnTheMap) {
  addPotion(0, 9);
  feedVitals(10, 100);
  addFigure(NpcKind::kMonster, 60);
  // Starts a way as if it had been chosen on the map. Life is at 10 and a monster stands near, so
  // automatic play has reasons both to drink and to fight, and may do just the first.
  g_fp->setFaceBookState(1, false);
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(count(kUse), 1);
  EXPECT_EQ(sent.size(), 1u) << "nothing else, or he would stop";
}

TEST_F(AutoPlayTest, UsesDoubleExperienceAndNoGear) {
  autoOptions->set(Auto::TDUseTTLCK, true);
  autoOptions->set(Auto::LifeCK, false);
  autoOptions->set(Auto::ManaCK, false);
  const std::tuple<int, bool, int> cases[] = {
      {ItemGenre::kEquipment, true, 0}, {ItemGenre::kQuest, false, 0}, {ItemGenre::kQuest, true, 1}};
  for (const auto& [genre, inField, used] : cases) {
    // All three items have the same type number. Gear isn't used in spite of it, and the right
    // item isn't used in town, so the count goes from 0 to 1 with the last case.
    Item[addItem(genre, 0)].ParticularType = 64;
    own.m_FightMode = inField;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kUse), used) << genre << inField;
  }
  Player[1].m_dwPlayerID = 7;
  // During a trade the item can't be used. The try must not be remembered as a use, or this player
  // would go without it afterwards.
  Player[1].m_MenuState.m_nState = MenuState::kTrading;  // refused, and tried again afterwards
  autoPlay->MHRecover();
  Player[1].m_MenuState.m_nState = MenuState::kNone;
  // Player 7 gets his in the first round, which makes two in all. Neither asking again for him nor
  // changing to the other number may use a third one.
  for (const uint32_t player : {7, 7, 0}) {
    Player[1].m_dwPlayerID = player;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kUse), 2) << "one for each player lasts half an hour";
  }
}

TEST_F(AutoPlayTest, TakesAnAntidoteOnlyAgainstPoison) {
  autoOptions->set(Auto::TDUseGiaiDocCK, true);
  addItem(ItemGenre::kTownPortal, 0);  // none is to be bought, so it stays
  addPotion(4, 9);
  feedVitals(100, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 0);
  // The poison is the one thing that changes between the two calls, so it alone leads to the use
  // of the antidote.
  own.m_NormalState[NormalState::kPoison].Time = 20;
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 1);
}

TEST_F(AutoPlayTest, LeavesADangerousFightWithItsScroll) {
  autoOptions->set(Auto::TPLifeLCK, true);  // below 30 %
  autoOptions->set(Auto::LifeCK, false);
  addItem(ItemGenre::kTownPortal, 0);
  // At exactly 30 he stays, and at 29 he uses the scroll. Drinking is switched off, so the count
  // shows nothing but scrolls.
  feedVitals(30, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 0);
  feedVitals(29, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 1);
  own.m_FightMode = 0;
  EXPECT_EQ(autoPlay->UseTDP(true), 0) << "it is in the town";

  *autoPlay = {};
  own.m_FightMode = 1;
  sent.clear();
  // The limit is above what he can ever have, and with full life it must not send him home, or he
  // would leave at once after each return.
  autoOptions->set(Auto::TPLifeEdit, std::string("120"));
  feedVitals(100, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 0) << "he can't have more";
}

TEST_F(AutoPlayTest, GoesHomeForWornGearOnly) {
  autoOptions->set(Auto::TPDmgEqEdit, std::string("50"));
  addItem(ItemGenre::kTownPortal, 0);
  const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)] = belt;
  // The limit is 50 per cent of the piece's own greatest durability. A piece with 30 of 30 is
  // whole although 30 is below 50, and 50 of 100 is just enough; 49 of 100 sends him home.
  const struct {
    int durability, most;
    bool returns;
  } cases[] = {{50, 50, false}, {30, 30, false}, {50, 100, false}, {49, 100, true}};
  for (const auto& [durability, most, returns] : cases) {
    *autoPlay = {};
    sent.clear();
    Item[belt].Durability = durability;
    Item[belt].BaseAttrib[0] = {Attribute::kDurability, {most}};
    autoPlay->MHRecover();
    EXPECT_EQ(count(kUse), returns) << durability << "/" << most;
  }
}

TEST_F(AutoPlayTest, InTownItRepairsBuysAndSaves) {
  struct : RecordingLayer {
    bool CheckOpenUI(int) override { return true; }
  } openShop;
  autoOptions->set(Auto::AISuaDoCK, true);
  autoOptions->set(Auto::AIMuaTDPCK, true);
  autoOptions->set(Auto::AICatTienCK, true);  // keeps 10,000
  KItemList& items = Player[1].m_ItemList;
  items.SetClient(25'000, 0, 0);
  const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  items.m_EquipItem[static_cast<size_t>(Gear::Belt)] = belt;
  Item[belt].BaseAttrib[0] = {Attribute::kDurability, {100}};
  // Sets the wear of the belt, frees the items from the lock of the last request, and returns what
  // one visit to the shop sends.
  const auto shops = [&](int durability) {
    Item[belt].Durability = durability;
    items.UnlockOperation();
    autoPlay->GetGroceries();
    return newlySent();
  };
  const std::vector<std::string> repair{olderBytes(RepairItem{.item = static_cast<uint32_t>(belt)})};
  // A single lost point is repaired, and the visit sends nothing else. The scroll is bought on a
  // later visit, when the belt is whole.
  EXPECT_EQ(shops(99), repair);
  const auto bought = shops(100);
  ASSERT_EQ(bought.size(), 1u);
  EXPECT_EQ(bought[0].substr(0, 2), "\x65\x10") << "a scroll to return with";
  addItem(ItemGenre::kTownPortal, 0);
  EXPECT_TRUE(shops(100).empty()) << "it has one";

  autoPlay->GetSaveMoney();
  // He has 25,000 and keeps 10,000, so 15,000 go into the storage. With 8,000 there is nothing to
  // spare, and he isn't bothered with a message either.
  EXPECT_EQ(newlySent(), std::vector<std::string>{olderBytes(StoreMoney{.amount = 15'000})});
  items.SetClient(8'000, 0, 0);
  client.texts.clear();
  autoPlay->GetSaveMoney();
  EXPECT_TRUE(newlySent().empty());
  EXPECT_TRUE(client.texts.empty());
}

TEST_F(AutoPlayTest, TakesMoneyOutOfALockedStorage) {
  autoOptions->set(Auto::AIRutTienCK, true);
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  Player[1].m_nChestPwState = 1;
  // The money is in the storage and none is in the bag, so the errand has a reason to open the
  // locked storage.
  Player[1].m_ItemList.SetClient(0, 100'000, 0);
  // The password is sent as a 32-bit number, and longer ones wrap round instead of stopping at the
  // greatest value: 9999999999 less twice 4294967296 is 1410065407. This differs from amounts of
  // money, which are held at INT_MAX.
  const std::pair<const char*, int> cases[] = {
      {"4321", 4321}, {"2147483648", INT_MIN}, {"4294967295", -1}, {"9999999999", 1410065407}};
  for (const auto& [password, code] : cases) {
    *autoPlay = {};
    autoOptions->set(Auto::AIPassRuongEdit, std::string(password));
    sent.clear();
    autoPlay->GetSaveItems();
    // The unlocking has to come first, before the request that needs the open storage.
    ASSERT_EQ(sent.size(), 2u) << password;
    EXPECT_EQ(sent[0], olderBytes(UnlockStorage{.value = code})) << password;
  }
}

// Puts the character into a town whose services all lie where he stands, so that errands begin
// without a walk. The dialogs object plays the windows of the merchants; tests change its fields
// to make them silent, sold out or closed. Buying both kinds of potions and the ride back to the
// fields are switched on.
struct TownErrandsTest : AutoPlayTest {
  TownErrandsTest() {
    own.m_FightMode = 0;
    g_bUISelLastSelCount = 3;
    g_bUISelIntelActiveWithServer = true;
    for (const Auto option : {Auto::AIFullAutoCK, Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
      autoOptions->set(option, true);
    placeServices(SmallMap::kX);
  }
  void placeServices(int x) {  // all of them there; he stands in the middle
    std::string services;
    // Each of the fifteen lines is one service. The blank line ends them, and the single node in
    // the middle follows, so the map has a graph as well.
    for (int i = 0; i < 15; ++i) services += textf("%d,%d\n", x, SmallMap::kY);
    folder.write("maps/CityMaps/City7.map", services + textf("\n%d,%d\n\n", SmallMap::kX, SmallMap::kY));
    engine::app().files.setSearchPaths({folder.path()});
    EXPECT_TRUE(g_ScenePlaceVN->LoadDataMap(SmallMap::kId));
    g_ScenePlace->SetFocusPosition(SmallMap::kX, SmallMap::kY);
  }
  static constexpr int kQuestion = 21, kShop = 23;
  // Stands in for the windows. A question is open while asks is true; closing it opens the shop if
  // sells is true, and closing the shop shuts it again. With open a test shows some other window,
  // and isHere tells whether the player is at his device.
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override {
      return (tag == kQuestion && asks) || tag == open || (tag == kShop && shopIsOpen);
    }
    void CloseOpenUI(int tag) override {  // merchants answer at once
      if (tag == kQuestion || tag == kShop) shopIsOpen = sells && tag == kQuestion;
    }
    bool isPlayerHere() override { return isHere; }
    bool asks = true, sells = true, shopIsOpen = false, isHere = true;
    int open = 0;  // another window
  } dialogs;
  using Purchases = std::vector<std::pair<int, int>>;  // goods and count
  Purchases purchases() {                              // since the last call
    // Takes the new requests out of the record and reads the purchases from them. Other requests
    // in that stretch are passed over and won't be seen by a later call.
    Purchases bought;
    for (const std::string& bytes : newlySent())
      if (static_cast<uint8_t>(bytes[0]) == static_cast<uint8_t>(BuyItem::kId)) {
        BuyItem request;
        std::memcpy(&request, bytes.data(), sizeof request);
        bought.emplace_back(int{request.goods}, static_cast<int>(request.count));
      }
    return bought;
  }
  static constexpr int kAntidote = 2;  // its place outside the cities
  // Sets the amounts for the three kinds, plays ten steps and returns what was bought. The list of
  // kinds needs the texts "BuyItem3" to "BuyItem5", as the antidote stands in fifth place behind
  // two unused ones. After each step a message ends the lock, so that one purchase can follow the
  // other.
  Purchases buysAllKinds(const char* blood, const char* mana, const char* antidotes) {
    for (const char* const key : {"BuyItem3", "BuyItem4"}) strCoreInfo[key] = "-";
    strCoreInfo["BuyItem5"] = "Giải độc";
    autoOptions->set(Auto::AIBuyGiaiDocCK, true);
    const std::pair<Auto, const char*> chosen[] = {
        {Auto::KindBlood, "Kim sang dược"}, {Auto::KindMana, "Ngưng thần đan"},
        {Auto::KindAntidote, "Giải độc"},   {Auto::AmountBlood, blood},
        {Auto::AmountMana, mana},           {Auto::AmountAntidote, antidotes}};
    for (const auto& [option, text] : chosen) autoOptions->set(option, std::string(text));
    for (int step = 0; step < 10; ++step) {
      autoPlay->MHMap();
      feed(PkValueChanged{});  // ends the lock
    }
    return purchases();
  }
};

// It leaves a piece that the server refuses, and tells of each one that it has taken.
TEST_F(TownErrandsTest, AsksPatientlyForEachPiece) {
  // The errands that the fixture switches on would mix their own requests and messages with those
  // that are counted here.
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  // Selling and storing follow the same rules, so both go through the same check, with their own
  // request and message.
  const struct {
    Auto errand;
    char request;
    const char* told;
  } cases[] = {
      {Auto::AIBanRacCK, olderBytes(SellItem{})[0], "Auto: Đã bán Đai lưng!"},
      {Auto::AICatDoCK, olderBytes(MoveItemByItself{})[0], "Auto: Đã chuyển Đai lưng vào rương chứa!"}};
  for (const auto& c : cases) {
    *autoPlay = {};
    ResetAuto();
    for (const auto& other : cases) autoOptions->set(other.errand, other.errand == c.errand);
    const int belts[] = {addItem(ItemGenre::kEquipment, EquipKind::kBelt),
                         addItem(ItemGenre::kEquipment, EquipKind::kBelt)};
    for (const int belt : belts) {
      Item[belt].Name = "Đai lưng";
      Player[1].m_itemNotes.set(Item[belt].ServerId, ItemNote::Loot);
    }
    // Plays ten steps of a tenth of a second for each second and returns the requests of this
    // errand in that time.
    const auto asks = [&](int seconds) {
      sent.clear();
      for (int step = 0; step < seconds * 10; ++step) {
        autoPlay->MHMap();
        test.frame(0.1f);
        feed(PkValueChanged{});  // ends the lock
      }
      return count(c.request);
    };
    client.texts.clear();
    EXPECT_EQ(asks(2), 1) << c.told;
    // Which of the two belts comes first isn't laid down here, so it is read from the bytes of the
    // first request.
    const bool isFirst = sent[0].find(static_cast<char>(belts[0])) != std::string::npos;
    EXPECT_EQ(asks(8), 3) << "the first one twice again, then the other one";
    EXPECT_TRUE(client.texts.empty()) << c.told;
    // The server accepts the second belt. The first one has been asked for three times in vain,
    // and in the following minute it isn't asked for again.
    feed(ItemGone{.item = static_cast<uint32_t>(belts[isFirst ? 1 : 0])});
    EXPECT_EQ(asks(60), 0) << c.told;
    EXPECT_EQ(client.texts.front(), c.told);
    Player[1].m_ItemList.RemoveAll();
  }
}

TEST_F(TownErrandsTest, SaysOnceWhyItStandsInTown) {
  dialogs.sells = false;
  // With all check options off there is no errand left. The loop then tests the standing in town
  // with and without the main option for errands.
  for (const AutoOption& option : autoOptionTable())
    if (option.kind == AutoOption::Check) autoOptions->set(option.id, false);
  for (const bool doesErrands : {false, true}) {
    *autoPlay = {};
    autoOptions->set(Auto::AIFullAutoCK, doesErrands);
    client.texts.clear();
    for (int step = 0; step < 200; ++step) {
      // Step 30 is three seconds in. A message that early would disturb someone who is just
      // walking through; after twenty seconds there has to be exactly one.
      if (step == 30) EXPECT_TRUE(client.texts.empty()) << "he may be on his way out";
      autoPlay->MHMap();
      test.frame(0.1f);
    }
    EXPECT_EQ(client.texts, std::vector<std::string>{"Auto: Trong thành không có quái, hãy ra ngoài!"});
  }
}

TEST_F(TownErrandsTest, AMerchantMayOpenHisShopWithoutAQuestion) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  dialogs.asks = false;
  autoPlay->MHMap();
  // The shop opens without a question before it. Automatic play has to go on from there and buy;
  // as no message ends the lock, it stays at one purchase.
  dialogs.shopIsOpen = true;
  for (int step = 0; step < 5; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases().size(), 1u);
}

TEST_F(TownErrandsTest, DoesNotWaitForMerchantsThatATownLacks) {
  // A coordinate of 0 stands for a service that the town doesn't have. Six seconds later all
  // errands have to be done with and the last message has to send him out.
  placeServices(0);
  for (int step = 0; step < 60; ++step) {
    autoPlay->MHMap();
    test.frame(0.1f);
  }
  EXPECT_EQ(client.texts.back(), "Auto: Trong thành không có quái, hãy ra ngoài!");
}

TEST_F(TownErrandsTest, TakesMoneyOnceBetweenTwoFights) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  autoOptions->set(Auto::AIRutTienCK, true);
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  Player[1].m_ItemList.SetClient(0, 100'000, 0);
  // ResetAuto makes automatic play start anew, as after an arrival. That alone must not lead to a
  // second withdrawal, so the fact that money was taken has to be kept elsewhere.
  const auto takes = [&] {
    sent.clear();
    ResetAuto();  // he comes to the town, or enters the game there
    for (int frame = 0; frame < 40; ++frame) autoPlay->update();
    return count(olderBytes(StoreMoney{})[0]);
  };
  EXPECT_EQ(takes(), 1);
  EXPECT_EQ(takes(), 0) << "the line was lost";
  own.m_FightMode = 1;
  // One update in the field marks a new fight, and after it the money may be taken again.
  autoPlay->update();
  own.m_FightMode = 0;
  EXPECT_EQ(takes(), 1);
}

TEST_F(TownErrandsTest, AsksForTheWayOutAgainWhileItIsStillInTown) {
  dialogs.sells = false;
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  const auto asks = [&](int seconds) {
    sent.clear();
    for (int step = 0; step < seconds * 10; ++step) {
      autoPlay->MHMap();
      test.frame(0.1f);
    }
    return count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]);
  };
  // He asks once in twenty seconds and then stays quiet as long as the player is there. When the
  // player is away, it tries again within the next forty seconds.
  EXPECT_EQ(asks(20), 1);
  EXPECT_EQ(asks(40), 0) << "the player may be reading the refusal";
  dialogs.isHere = false;
  EXPECT_EQ(asks(40), 1) << "nobody has answered";
}

// The answer to the first purchase comes late.
TEST_F(TownErrandsTest, BuysNoMorePotionsThanCanBeUsed) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần đan"));
  autoOptions->set(Auto::AmountBlood, std::string("999"));  // as many as he can carry
  autoOptions->set(Auto::AmountMana, std::string("30"));
  // Five antidotes are carried already, so 45 of the 50 places are free.
  addPotion(4, 5);
  std::vector<std::pair<int, int>> bought;
  for (int step = 0; step < 10; ++step) {
    autoPlay->MHMap();
    std::ranges::copy(purchases(), std::back_inserter(bought));
    if (step == 5) feed(PkValueChanged{});  // ends the lock, as every message
    // Until the answer comes in at step 5, a second purchase must not be sent, as the bag doesn't
    // show the first one yet.
    if (step < 5) EXPECT_LE(bought.size(), 1u);
  }
  // The wishes add up to far more than there is room for. They are cut to 29 and 16, which fill
  // the 45 free places exactly.
  EXPECT_EQ(bought, (std::vector<std::pair<int, int>>{{0, 29}, {1, 16}}));
}

TEST_F(TownErrandsTest, ThePotionsThatHeNeverDrinksLeaveRoomForTheOthers) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần đan"));
  autoOptions->set(Auto::AmountBlood, std::string("50"));
  autoOptions->set(Auto::AmountMana, std::string("50"));
  // He has 25 for mana and wants 50 of both kinds. Half of the 50 places belong to each kind, so
  // 25 for life are bought and no more for mana.
  Item[addPotion(1, 25)].Name = "Ngưng thần đan";
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 25}}));
}

TEST_F(TownErrandsTest, BuysFewAntidotesToo) {
  // The wishes come to 52, two more than he can use. The two antidotes and the 25 for life are
  // bought in full, and mana is cut to 23.
  EXPECT_EQ(buysAllKinds("25", "25", "2"), (Purchases{{0, 25}, {1, 23}, {kAntidote, 2}}));
}

TEST_F(TownErrandsTest, AntidotesLeaveRoomForManaInAFullBag) {
  // Life has more than it wants already. Ten places are left for two kinds that want ten each, so
  // either gets five.
  Item[addPotion(0, 40)].Name = "Kim sang dược";
  EXPECT_EQ(buysAllKinds("10", "10", "10"), (Purchases{{1, 5}, {kAntidote, 5}}));
}

TEST_F(TownErrandsTest, WhenItEndsOnItsWayHeGoesOnOnlyIfThePlayerHasSentHimElsewhere) {
  constexpr int kRight = SmallMap::kX + 500, kLeft = SmallMap::kX - 500;
  placeServices(kRight);
  for (const bool chooses : {false, true}) {
    own.m_AutoFight = 1;
    // Within these updates it sets off toward the services, 500 units to the right.
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    ASSERT_TRUE(g_fp->isFollowing());
    // The player picks the opposite direction while it is walking. That way is now his, so it goes
    // on when automatic play ends; the way to the services is stopped.
    if (chooses) ASSERT_TRUE(g_fp->goTo(kLeft, SmallMap::kY));
    own.m_AutoFight = 0;
    autoPlay->update();
    EXPECT_EQ(g_fp->isFollowing(), chooses);
  }
}

// The player may have led him away before anybody has asked him something.
TEST_F(TownErrandsTest, GoesBackToWhoSaysNothing) {
  struct : RecordingLayer {
  } silence;
  placeServices(SmallMap::kX);
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  // He stands where the services are, so there is no walk yet and he waits for an answer.
  ASSERT_FALSE(g_fp->isFollowing());
  // Leads him 500 units away while nobody has answered. Six seconds later he has to be on his way
  // back instead of waiting here for a question.
  own.SetPos(SmallMap::kX + 500, SmallMap::kY);
  g_ScenePlace->SetFocusPosition(SmallMap::kX + 500, SmallMap::kY);
  for (int frame = 0; frame < 600; ++frame) {
    autoPlay->update();
    test.frame(0.01f);
  }
  EXPECT_TRUE(g_fp->isFollowing());
}

TEST_F(TownErrandsTest, BuysNothingWhileNoKindIsChosen) {
  // The bag is beyond the limit of 50 as well. Without a chosen kind there is nothing to ask for,
  // whatever the amounts are.
  addPotion(1, 51);
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_TRUE(purchases().empty());
}

TEST_F(TownErrandsTest, BuysWhatHeCanPay) {
  ItemTables tables(folder);
  tables["potion"].set(2, 2, {1, 0}).set(2, 7, {1, 1});
  tables.write();
  TableText goods, shops;
  // The goods cost 100 each, and he has 799. Seven can be paid, although ten are wanted; the whole
  // ten would be refused.
  goods.set(2, 1, {1, 0, 0, 0, 1, 100, 0, 0});
  shops.set(2, 1, {1});
  folder.write("settings/goods.txt", goods.text());
  folder.write("settings/buysell.txt", shops.text());
  Player[1].m_nShopState[0] = 0;
  Player[1].m_ItemList.SetClient(799, 0, 0);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));  // ten
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 7}}));
}

TEST_F(TownErrandsTest, AsksAgainIfThePlayerClosesTheShop) {
  // No shop ever opens here, as when the player closes it at once. In ten seconds the merchant is
  // asked a second time, but not again and again.
  dialogs.sells = false;
  for (int frame = 0; frame < 1000; ++frame) {
    autoPlay->update();
    test.frame(0.01f);
  }
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 2);
}

// Else it would come back at once, each time with a scroll.
TEST_F(TownErrandsTest, StaysWhileWhatHasSentItHomeIsMissing) {
  autoOptions->set(Auto::TPLifeCK, true);
  // Counts the messages that tell him that he stays in town. The texts aren't cleared in this
  // test, so this is a total.
  const auto told = [&] {
    return std::ranges::count_if(
        client.texts, [](const auto& text) { return text.find("Ở lại thành") != std::string::npos; });
  };
  const char answer = olderBytes(PLAYER_SELECTUI_COMMAND{})[0];
  const auto play = [&] {
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
  };
  // The first update begins the visit, and its requests are left out of the counts below.
  autoPlay->update();
  sent.clear();
  play();
  EXPECT_EQ(count(answer), 1) << "it has asked the healer for his goods, but not the groom for a ride";
  EXPECT_TRUE(client.texts.back().find("hết bình sinh lực") != std::string::npos) << client.texts.back();
  play();
  EXPECT_EQ(told(), 1);
  // Switching off and on again ends the silence: the reason is told a second time and the healer
  // is asked once more.
  own.m_AutoFight = 0;
  play();
  own.m_AutoFight = 1;
  dialogs.sells = true;  // as the healer answers
  play();
  EXPECT_EQ(told(), 2) << "who switches it on again wants to know why he stands there";
  EXPECT_EQ(count(answer), 2) << "it tries to buy again: he may have money now";
  dialogs.shopIsOpen = true;
  // What was missing is in the bag now, so he could leave. The open shop means that the player is
  // busy, and the ride has to wait.
  addPotion(0, 5);
  play();
  EXPECT_EQ(count(answer), 2) << "the player is buying something himself";
  dialogs.shopIsOpen = false;
  constexpr int kStorage = 16;
  dialogs.open = kStorage;
  play();
  EXPECT_EQ(count(answer), 2) << "or he is emptying his bag";
  // With nobody at the device the open window is no reason to wait any longer.
  dialogs.isHere = false;
  play();
  EXPECT_GT(count(answer), 2) << "he has gone and left the window open";
}

// What is left in the bag is the player's. Each further scroll would be in vain.
TEST_F(TownErrandsTest, HuntsOnWithABagThatStaysFull) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  autoOptions->set(Auto::TPFullResposCK, true);
  dialogs.sells = false;
  // Without a scroll the first stretch in the field couldn't show that a full bag sends him home.
  // The loop below then fills every cell that is left.
  addItem(ItemGenre::kTownPortal, 0);
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.HoldItem(99, 1, 1)) continue;
  // Plays six seconds in the field or in town, with the records emptied first.
  const auto play = [&](bool inField) {
    own.m_FightMode = inField;
    own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
    sent.clear();
    client.texts.clear();
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
  };
  play(true);
  EXPECT_GT(count(kUse), 0);
  play(false);
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 1) << "asks for the ride";
  EXPECT_EQ(client.texts, std::vector<std::string>{"Auto: Hành trang vẫn đầy, sẽ không nhặt thêm đồ!"});
  // The bag is still as full as before. This time it must neither use a scroll nor say anything,
  // or he would travel back and forth for nothing.
  play(true);
  EXPECT_EQ(count(kUse), 0);
  EXPECT_TRUE(client.texts.empty()) << client.texts.front();
}

TEST_F(TownErrandsTest, AnswersNoQuestionThatWasOpenBefore) {
  // Somebody's question is open from the start, and closing it is the only way to get rid of it.
  // The first step has to close it without choosing an option, as it may have nothing to do with
  // the errand.
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override { return tag == kQuestion && isAsked; }
    void CloseOpenUI(int tag) override { isAsked &= tag != kQuestion; }
    bool isAsked = true;
  } elder;
  autoPlay->MHMap();
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 0);
  EXPECT_FALSE(elder.isAsked);
}

TEST_F(TownErrandsTest, StaysAwayFromAnEnemyForSomeMinutes) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  dialogs.sells = false;
  autoOptions->set(Auto::FightPlayerCK, true);
  autoOptions->set(Auto::SelfPK, std::string("Về thành"));
  Player[1].m_cPK.SetNormalPKState(1, 0);
  KNpc& enemy = Npc[addFigure(NpcKind::kPlayer, 60)];
  enemy.m_Camp = enemy.m_CurrentCamp = enemy.m_PKFlag = 2;
  enemy.m_FightMode = own.m_FightMode = 1;
  // The defence looks at the surroundings at every third call. Here it finds the enemy and, by the
  // chosen option, decides for the town.
  for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();
  own.m_FightMode = 0;
  const char answer = olderBytes(PLAYER_SELECTUI_COMMAND{})[0];
  const auto asksForARide = [&] {
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
    return count(answer) > 0;
  };
  // For six seconds in town he doesn't ask for a ride, and the message names the enemy as the
  // reason. After 300 seconds more the danger counts as over.
  EXPECT_FALSE(asksForARide());
  EXPECT_TRUE(client.texts.back().find("tạm lánh kẻ địch") != std::string::npos) << client.texts.back();
  test.frame(300);
  EXPECT_TRUE(asksForARide());
}

TEST_F(TownErrandsTest, WaitsForThePlayerAndForHisStall) {
  const auto works = [&](bool isBeingSet) {
    sent.clear();
    // Seventeen updates are enough for an errand to send something, as the last expectation shows,
    // so silence before that is due to the stall or to the open options.
    for (int frame = 0; frame < 17; ++frame) autoPlay->update(isBeingSet);
    return !sent.empty();
  };
  own.m_IsStall = 1;
  EXPECT_FALSE(works(false));
  own.m_IsStall = 0;
  EXPECT_FALSE(works(true)) << "he still chooses what it shall buy";
  EXPECT_TRUE(works(false));
}

TEST_F(AutoPlayTest, StrikesBackButNotAtFriends) {
  Player[1].m_cPK.SetNormalPKState(1, 0);
  KNpc& other = Npc[addFigure(NpcKind::kPlayer, 60)];
  other.m_FightMode = 1;
  other.m_PKFlag = 2;
  // This player is of another camp but has no flag set for attacking. With him about, a defence
  // against everybody nearby would show.
  KNpc& bystander = Npc[addFigure(NpcKind::kPlayer, 60)];
  bystander.m_FightMode = 1;
  bystander.m_Camp = bystander.m_CurrentCamp = 2;
  EXPECT_EQ(AutoPlay::DefenceMode(), 0) << "it has to be allowed";
  autoOptions->set(Auto::FightPlayerCK, true);
  // Camp 1 is the own one, so the same behaviour of the other player is ignored there and answered
  // in camp 2.
  const std::pair<int, bool> cases[] = {{1, false}, {2, true}};
  for (const auto& [camp, strikes] : cases) {
    other.m_Camp = other.m_CurrentCamp = camp;
    own.m_TargetNpc = 0;
    for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();  // it looks every third time
    EXPECT_EQ(own.m_TargetNpc != 0, strikes) << camp;
  }
  EXPECT_EQ(count(olderBytes(SetPkMode{})[0]), 0) << "he would attack others, too";
  // The attacker changes sides during the fight, and the next attack step has to let go of him.
  other.m_Camp = other.m_CurrentCamp = 1;
  autoPlay->ProcessAttack();
  EXPECT_EQ(own.m_TargetNpc, 0) << "who becomes a friend is left alone";

  ASSERT_NE(autoState->m_nEnemyIdx, 0);
  // Dropping the target isn't the same as forgetting the enemy, who is still noted. When striking
  // back is no longer chosen, the note has to go too.
  autoOptions->set(Auto::SelfPK, std::string("Không"));
  for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();
  EXPECT_EQ(autoState->m_nEnemyIdx, 0) << "else it would never patrol again";
}

TEST_F(AutoPlayTest, StrikesBackOnItsWayButNotOnThePlayers) {
  autoOptions->set(Auto::FightPlayerCK, true);
  KNpc& enemy = Npc[addFigure(NpcKind::kPlayer, 60)];
  enemy.m_FightMode = 1;
  enemy.m_PKFlag = PkMode::kKill;
  enemy.m_Camp = enemy.m_CurrentCamp = 2;
  // A way chosen on the map goes on in spite of the attack, and no target is set. One that
  // automatic play has chosen is given up for the fight.
  for (const ChosenBy chosen : {ChosenBy::Map, ChosenBy::AutoPlay}) {
    ASSERT_TRUE(g_fp->goTo(SmallMap::kX + 700, SmallMap::kY, chosen));
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    EXPECT_EQ(g_fp->isFollowing(), chosen == ChosenBy::Map);
    EXPECT_EQ(own.m_TargetNpc, chosen == ChosenBy::Map ? 0 : enemy.m_Index);
  }
}

TEST_F(AutoPlayTest, FleesFromItsOwnWay) {
  autoOptions->set(Auto::FightPlayerCK, true);
  autoOptions->set(Auto::SelfPK, std::string("Về thành"));
  addItem(ItemGenre::kTownPortal, 0);
  KNpc& enemy = Npc[addFigure(NpcKind::kPlayer, 60)];
  enemy.m_FightMode = 1;
  enemy.m_PKFlag = PkMode::kKill;
  enemy.m_Camp = enemy.m_CurrentCamp = 2;
  // The way is its own, so it may leave it: the attack leads to the use of one scroll.
  ASSERT_TRUE(g_fp->goTo(SmallMap::kX + 700, SmallMap::kY, ChosenBy::AutoPlay));
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(count(kUse), 1);
}

// Without pausing for monsters, but not for ever: he may stand where no blow reaches him.
TEST_F(AutoPlayTest, StrikesBackUntilItIsOfNoUse) {
  Player[1].m_cPK.SetNormalPKState(1, 0);
  autoOptions->set(Auto::FightPlayerCK, true);
  addFigure(NpcKind::kMonster, -60);
  const int enemy = addFigure(NpcKind::kPlayer, 60);
  Npc[enemy].m_FightMode = 1;
  Npc[enemy].m_PKFlag = 2;
  for (const bool huntsMonsters : {false, true}) {
    *autoPlay = {};
    autoOptions->set(Auto::FightNpcCK, huntsMonsters);
    // Returns in how many of the calls the enemy was the target, which shows both steady fighting
    // and giving up.
    const auto attack = [&](int calls) {
      int onEnemy = 0;
      while (calls--) {
        autoPlay->MHAttack();
        onEnemy += own.m_TargetNpc == enemy;
      }
      return onEnemy;
    };
    sent.clear();
    // While he strikes back, each call sends a blow. After 150 calls without an effect the enemy
    // is forgotten, but 180 calls later he may be attacked again.
    EXPECT_EQ(attack(20), 20) << huntsMonsters;
    EXPECT_EQ(count(kSkill), 20) << huntsMonsters;
    attack(130);
    EXPECT_EQ(autoState->m_nEnemyIdx, 0) << huntsMonsters;
    EXPECT_EQ(attack(20), 0) << huntsMonsters;
    // Without monsters to hunt there is nothing left to fight, so the state has to be free for the
    // next movement.
    if (!huntsMonsters) EXPECT_EQ(autoState->m_nStatus, AutoStatus::Free) << "he would never go on";
    attack(160);
    EXPECT_GT(attack(20), 15) << huntsMonsters;
  }
}

TEST_F(AutoPlayTest, GivesUpAMonsterThatItCannotHurt) {
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.GetMpsPos(&own.m_OriginX, &own.m_OriginY);
  own.m_Doing = Doing::kStand;
  for (const Auto way : {Auto::DCNgauNhienCK, Auto::QuanhDiemCK}) {
    *autoPlay = {};
    autoOptions->set(way, true);
    const int tough = addFigure(NpcKind::kMonster, 60);
    // MHMove runs at every other call, as movement and fight take turns in play. It must not sit
    // him down while the fight lasts.
    for (int call = 0; call < 120; ++call) {
      autoPlay->MHAttack();
      if (call % 2) autoPlay->MHMove();
    }
    EXPECT_EQ(own.m_TargetNpc, tough) << "there is no other one";
    EXPECT_EQ(count(kSit), 0) << "between the blows";
    // The monster on the other side is just as near as the tough one, and the third is at 300. The
    // patience has run out long ago, so the change comes within two calls, and to the near one.
    const int near = addFigure(NpcKind::kMonster, -60), far = addFigure(NpcKind::kMonster, 300);
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, near);
    // All three are removed, so that the second way of moving begins on an empty field.
    for (const int monster : {tough, near, far}) NpcSet->Remove(monster);
  }
}

TEST_F(AutoPlayTest, StaysWithAMonsterThatItWounds) {
  const int fought = addFigure(NpcKind::kMonster, 60);
  addFigure(NpcKind::kMonster, 100);
  autoPlay->RefreshNpcs();
  own.m_TargetNpc = autoPlay->SearchNearestNpc(SmallMap::kX, SmallMap::kY, 400);
  // The life falls by one each time, 150 times in all. Such small wounds have to count as success,
  // or the monster would be given up for the other one at 100.
  for (int life = 1000; life > 850; --life) {
    Npc[fought].m_CurrentLife = life;
    // With a reach of 50 the monster at 60 has to be approached, and with 150 it can be struck, so
    // both branches run in turn at each amount of life.
    for (const int reach : {50, 150}) {  // it runs there, and strikes
      own.m_AttackRadius = reach;
      autoPlay->ProcessAttack();
    }
  }
  EXPECT_EQ(own.m_TargetNpc, fought);
}

TEST_F(AutoPlayTest, GoesOnWithItsMonsterWhenABlowHasFailed) {
  const int fought = addFigure(NpcKind::kMonster, 60);
  for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
  // The new monster is nearer than the one already wounded. With the target lost, a plain search
  // would choose it.
  addFigure(NpcKind::kMonster, 30);
  for (int blow = 0; blow < 3; ++blow) {
    own.m_TargetNpc = 0;  // as for want of mana
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, fought);
  }
}

TEST_F(AutoPlayTest, ThePlayerLeadsItToAnotherMonster) {
  struct : RecordingLayer {
    bool isSteering() override { return steers; }
    bool steers = false;
  } stick;
  const int left = addFigure(NpcKind::kMonster, 60), other = addFigure(NpcKind::kMonster, 200);
  // There are two ways in which the player can take over: by the stick, or by sending the
  // character somewhere on the map. Both have to make it forget the old monster.
  for (const bool byStick : {true, false}) {
    own.SetPos(SmallMap::kX, SmallMap::kY);
    own.m_TargetNpc = 0;
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, left);
    stick.steers = byStick;
    g_fp->setFaceBookState(!byStick, false);  // sent there on a map
    shell.resetPeopledx();
    // This update sees that the player steers. Without it, the step after the move would go back
    // to the earlier target.
    autoPlay->update();
    // He is now 10 units from the other monster and 130 from the one he left.
    own.SetPos(SmallMap::kX + 190, SmallMap::kY);
    stick.steers = false;
    g_fp->reSet(false);
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, other) << byStick;
  }
}

TEST_F(AutoPlayTest, BlowsThatKillAtOnceAreNotInVain) {
  addFigure(NpcKind::kMonster, 100);
  for (uint32_t kills = 0; kills < 120; ++kills) {
    const int fought = addFigure(NpcKind::kMonster, 60);
    // Each monster gets a number of its own. The failed tries have to be counted for one monster
    // and not run on over 120 of them, or he would turn to the one at 100.
    Npc[fought].m_ID = 1000 + kills;
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();  // it chooses the nearest one and strikes
    ASSERT_EQ(own.m_TargetNpc, fought) << "after " << kills;
    NpcSet->Remove(fought);
    own.m_TargetNpc = 0;
  }
}

TEST_F(AutoPlayTest, LeavesASmallTeamAfterSomeMinutes) {
  autoOptions->set(Auto::TuRoiNhomCK, true);  // of fewer than three, for three minutes
  // Plays minutes 0 to 3 with a check in each, and then one more step after the fourth minute.
  // With two members beside the captain they are three and he stays; with himself alone they are
  // two and he leaves.
  const auto leaves = [&](std::initializer_list<uint32_t> members) {
    feedBytes(OlderTeam{.captain = 300, .members = members}.message());
    for (int minute = 0; minute <= 3; ++minute) {
      autoPlay->MHParty();
      EXPECT_EQ(count(kLeaveTeam), 0);
      test.frame(60);
    }
    autoPlay->MHParty();
    return count(kLeaveTeam) > 0;
  };
  EXPECT_FALSE(leaves({own.m_ID, 301}));
  EXPECT_TRUE(leaves({own.m_ID}));
}

TEST_F(AutoPlayTest, InvitesEachPlayerOnce) {
  autoOptions->set(Auto::TuDongMoiCK, true);
  autoOptions->set(Auto::AutoInvite, std::string("Luôn luôn"));
  strCoreInfo["AutoInvite2"] = "Luôn luôn";
  std::vector<uint32_t> members;
  // Feeds the team as it is now and opens it, then returns whether three calls send exactly one
  // invitation, to this player.
  const auto invited = [&](uint32_t id) {
    feedBytes(OlderTeam{.captain = own.m_ID, .members = members}.message());
    feed(TeamOpened{.value = 1});
    sent.clear();
    for (int call = 0; call < 3; ++call) autoPlay->MHParty();
    return sent == std::vector<std::string>{olderBytes(InviteToTeam{.value = id})};
  };
  for (int i = 0; i < 4; ++i) {
    const uint32_t newcomer = Npc[addFigure(NpcKind::kPlayer, 60)].m_ID;
    EXPECT_TRUE(invited(newcomer)) << i;
    // Every second newcomer joins, and the others stay nearby as people who have refused. Later
    // rounds may invite neither.
    if (i % 2) members.push_back(newcomer);  // the others refuse
  }
  // Now all four are without a team again, but each has been invited once. Nothing may be sent.
  members.clear();  // the captain has expelled them
  invited(0);
  EXPECT_TRUE(sent.empty());
}

// Two players who both invite everybody would each stay the captain of a team without members.
TEST_F(AutoPlayTest, ACaptainWithoutMembersAcceptsInvitations) {
  struct : RecordingLayer {
    // Hands out the waiting invitation of figure 300; questions of another kind get 0, which means
    // that there is none.
    uint32_t takeWaitingQuestion(int kind) override { return kind == 7 ? 300 : 0; }
  } invited;
  autoOptions->set(Auto::LoiMoiCK, true);
  strCoreInfo["AutoAccept2"] = "Luôn luôn";
  autoOptions->set(Auto::AutoAccept, std::string("Luôn luôn"));
  const std::string accepts = olderBytes(AnswerTeamInvitation{.accept = 1, .npc = 300});
  for (const bool hasMember : {true, false}) {
    std::vector<uint32_t> members;
    if (hasMember) members.push_back(301);
    feedBytes(OlderTeam{.captain = own.m_ID, .members = members}.message());
    sent.clear();
    autoPlay->MHParty();
    // With a member he keeps his own team and leaves the invitation unanswered; without one he
    // accepts it.
    EXPECT_EQ(std::ranges::count(sent, accepts), !hasMember);
  }
}

TEST_F(AutoPlayTest, FollowsItsCaptainAtADistance) {
  autoOptions->set(Auto::TheoSauDTCK, true);
  autoOptions->set(Auto::KhoangCachTheoSauEdit, std::string("150"));
  const int captain = addFigure(NpcKind::kPlayer, 0);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // Puts him that far to the left of his captain, clears the target, and tells whether one step
  // makes him run. At the chosen distance of 150 he stays, and at 160 he follows.
  const auto follows = [&](int distance) {
    own.SetPos(SmallMap::kX - distance, SmallMap::kY);
    own.m_TargetNpc = 0;
    sent.clear();
    autoPlay->MHMove();
    return count(kRun) > 0;
  };
  EXPECT_FALSE(follows(150));
  EXPECT_TRUE(follows(160));
  EXPECT_EQ(own.m_TargetNpc, captain);
  Npc[captain].m_IsStall = 1;
  EXPECT_TRUE(follows(160));
  EXPECT_EQ(own.m_TargetNpc, 0) << "the captain's stall would open by itself";

  // Beside his captain he stays and fights, wherever he used to.
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  // Route, fighting place and origin all lie 1000 units to the left. Each of the three ways of
  // moving would pull him there if the captain didn't come first.
  g_ScenePlaceVN->LoadNode(textf("%d,%d", SmallMap::kX - 1000, SmallMap::kY));
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.m_OriginX = SmallMap::kX - 1000;
  own.m_OriginY = SmallMap::kY;
  own.SetPos(SmallMap::kX - 100, SmallMap::kY);
  const int monster = addFigure(NpcKind::kMonster, 30);
  for (const Auto way : {Auto::DCNgauNhienCK, Auto::QuanhDiemCK, Auto::DanhTheoToaDoCK}) {
    *autoPlay = {};
    autoOptions->set(way, true);
    own.m_TargetNpc = 0;
    sent.clear();
    for (int call = 0; call < 3; ++call) autoPlay->MHMove();
    EXPECT_EQ(count(kRun), 0) << static_cast<int>(way);
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, monster) << static_cast<int>(way);
  }

  autoOptions->set(Auto::DCNgauNhienCK, true);
  // At 1300 units the captain is too far away to be followed, so there is no run after him.
  EXPECT_FALSE(follows(1300)) << "he has lost him";
}

// The ranges are in map units, but players take them for steps.
TEST_F(AutoPlayTest, WithSmallRangesItFightsBesideItsPlace) {
  for (const Auto range : {Auto::PhamViMapEdit, Auto::FightNearEdit, Auto::KhoangCachTheoSauEdit})
    autoOptions->set(range, std::string("5"));
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  autoOptions->set(Auto::QuanhDiemCK, true);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  // His place is 60 units to the left of him and the monster 60 to the right. A range of 5 taken
  // literally would shut out the monster and send him back.
  own.m_OriginX = SmallMap::kX - 60;
  own.m_OriginY = SmallMap::kY;
  const int monster = addFigure(NpcKind::kMonster, 60);
  for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, monster);
  EXPECT_EQ(count(kSkill), 1) << "he needn't run into it";

  autoOptions->set(Auto::TheoSauDTCK, true);
  // The captain is 60 units away and the distance to keep is 5. He counts as beside him all the
  // same.
  const int captain = addFigure(NpcKind::kPlayer, 60);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  sent.clear();
  autoPlay->MHMove();
  EXPECT_EQ(count(kRun), 0) << "he is beside his captain";
}

TEST_F(AutoPlayTest, OnlyWhoInvitesOthersLetsThemIn) {
  struct : RecordingLayer {
    // Hands out the request of figure 300 to join, and nothing for other kinds of question.
    uint32_t takeWaitingQuestion(int kind) override { return kind == 8 ? 300 : 0; }
  } asked;
  strCoreInfo["AutoInvite2"] = "Luôn luôn";
  autoOptions->set(Auto::AutoInvite, std::string("Luôn luôn"));
  feedBytes(OlderTeam{.captain = own.m_ID}.message());
  for (const bool invites : {false, true}) {
    autoOptions->set(Auto::TuDongMoiCK, invites);
    sent.clear();
    autoPlay->MHParty();
    // The choice of whom to invite is the same in both rounds, so the answer depends on the switch
    // for inviting. Without it the question is left to the player.
    EXPECT_EQ(sent.size(), invites);
  }
}

TEST_F(AutoPlayTest, AtItsPlaceItSitsDownOrCircles) {
  autoOptions->set(Auto::QuanhDiemCK, true);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.GetMpsPos(&own.m_OriginX, &own.m_OriginY);
  own.m_Doing = Doing::kStand;
  // A rider can't be made to sit: no request is sent while he is on the horse, and one is when he
  // stands on his feet.
  for (const uint8_t rides : {1, 0}) {
    own.m_RideHorse = rides;
    autoState->m_nStatus = AutoStatus::Free;
    autoPlay->MHMove();
    EXPECT_EQ(count(kSit), !rides);
  }
  autoOptions->set(Auto::QuayQuaiCK, true);
  // The round has four places at 160 units, then four at 92, and ends in the middle. The order
  // matters, as the loop compares one order to run after the other.
  constexpr POINT kPlaces[] = {{-160, 0}, {0, -160}, {160, 0}, {0, 160}, {-92, 0},
                               {0, -92},  {92, 0},   {0, 92},  {0, 0}};
  for (const char* const when : {"at first", "after a fight"}) {
    for (const POINT& place : kPlaces) {
      const int x = own.m_OriginX + static_cast<int>(place.x), y = own.m_OriginY + static_cast<int>(place.y);
      sent.clear();
      // An order may take up to three calls, so it stops at the first one that is sent. Afterwards
      // the test moves him there itself.
      for (int call = 0; call < 3 && sent.empty(); ++call) autoPlay->MHMove();
      EXPECT_EQ(sent, std::vector<std::string>{olderBytes(::Run{.x = x, .y = y})}) << when;
      own.SetPos(x, y);
    }
    sent.clear();
    autoPlay->MHMove();
    EXPECT_EQ(count(kSit), 1) << when;
    // A step in the fighting state ends the rest, so the second round has to begin at the first
    // place again.
    autoState->m_nStatus = AutoStatus::Fighting;
    autoPlay->MHMove();
    autoState->m_nStatus = AutoStatus::Free;
  }
  own.SetPos(own.m_OriginX + static_cast<int>(kPlaces[0].x), own.m_OriginY);
  // The first corner is 160 units from his place. With a range of 159 he isn't back yet and goes
  // on walking; with 160 he has arrived and may fight.
  for (const auto& [range, then] : {std::pair{"159", AutoStatus::Chosen}, {"160", AutoStatus::Reached}}) {
    autoOptions->set(Auto::PhamViMapEdit, std::string(range));
    autoState->m_nStatus = AutoStatus::Chosen;  // comes back from a chase
    autoState->m_nCurNodeStep = 0;
    autoPlay->MHMove();
    EXPECT_EQ(autoState->m_nStatus, then) << "he fights at each corner within his range";
  }
}

// Without a target it follows the graph of the map, stays around its place, walks its route or stands still.
TEST_F(AutoPlayTest, GoesWhereItsWayOfMovingLeads) {
  struct Point {
    int x, y;
  };
  // Each goal lies in a direction of its own, up, right or left, so the order that is sent tells
  // which way of moving has been followed.
  constexpr Point kNode{SmallMap::kX, SmallMap::kY - 300}, kPlace{SmallMap::kX + 300, SmallMap::kY},
      kRoute{SmallMap::kX - 300, SmallMap::kY};
  folder.write("maps/CityMaps/City7.map", textf("5,6\n\n%d,%d\n9000,9000\n\n0,1\n", kNode.x, kNode.y));
  engine::app().files.setSearchPaths({folder.path()});
  ASSERT_TRUE(g_ScenePlaceVN->LoadDataMap(SmallMap::kId));
  g_ScenePlaceVN->LoadNode(textf("%d,%d", kRoute.x, kRoute.y));
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.m_OriginX = kPlace.x;
  own.m_OriginY = kPlace.y;
  const std::pair<Auto, std::optional<Point>> cases[] = {{Auto::DCNgauNhienCK, std::nullopt},
                                                         {Auto::DanhBanDoCK, kNode},
                                                         {Auto::QuanhDiemCK, kPlace},
                                                         {Auto::DanhTheoToaDoCK, kRoute}};
  for (const auto& [way, goal] : cases) {
    autoOptions->set(way, true);
    // Forgets the node of the case before, so that the nearest one is searched anew.
    autoState->m_nCurNode = -1;
    sent.clear();
    for (int call = 0; call < 3; ++call) autoPlay->MHMove();  // it gives an order every third time
    std::vector<std::string> orders;
    // Standing still has no goal, so the list stays empty and no request at all is expected.
    if (goal) orders = {olderBytes(::Run{.x = goal->x, .y = goal->y})};
    EXPECT_EQ(sent, orders) << static_cast<int>(way);
  }
}

TEST_F(AutoPlayTest, GoesRoundItsRouteWithoutHunting) {
  const int places[] = {SmallMap::kX, SmallMap::kX + 300};
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  g_ScenePlaceVN->LoadNode(textf("%d,%d %d,%d", places[0], SmallMap::kY, places[1], SmallMap::kY));
  autoOptions->set(Auto::DanhTheoToaDoCK, true);
  autoOptions->set(Auto::FightNpcCK, false);
  // He is put on the places in turn. Arriving at place 0 makes 1 the next node and the other way
  // round, even though no monster is hunted there.
  for (const int at : {0, 1, 0}) {
    own.SetPos(places[at], SmallMap::kY);
    for (int call = 0; call < 6; ++call) {
      autoPlay->MHMove();
      autoPlay->MHAttack();
    }
    EXPECT_EQ(autoState->m_nCurNode, 1 - at);
  }
}

// The list of places may be one for another map.
TEST_F(AutoPlayTest, FightsWhereItIsIfNoWayLeadsToItsRoute) {
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  g_ScenePlaceVN->LoadNode("90000,90000");
  autoOptions->set(Auto::DanhTheoToaDoCK, true);
  const int monster = addFigure(NpcKind::kMonster, 60);
  // The place is far outside the map. After some calls he has to stop trying and take the monster
  // beside him, and not wait for an arrival.
  for (int call = 0; call < 40; ++call) {
    autoPlay->MHMove();
    autoPlay->MHAttack();
  }
  EXPECT_EQ(own.m_TargetNpc, monster);
}

TEST_F(AutoPlayTest, SaysOnceThatNoMonsterIsNear) {
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.GetMpsPos(&own.m_OriginX, &own.m_OriginY);
  for (const Auto way : {Auto::DCNgauNhienCK, Auto::QuanhDiemCK}) {
    *autoPlay = {};
    autoOptions->set(way, true);
    client.texts.clear();
    // In twenty seconds the message comes once. Switching automatic play off and on starts the
    // count again, so the second round brings the total to two.
    for (const size_t starts : {1, 2}) {
      for (int second = 0; second < 20; ++second) {
        autoPlay->MHAttack();
        test.frame(1);
      }
      ASSERT_EQ(client.texts.size(), starts) << static_cast<int>(way);
      EXPECT_NE(client.texts.back().find("Không có quái nào"), std::string::npos);
      own.m_AutoFight = 0;
      autoPlay->update();
      own.m_AutoFight = 1;
    }
  }
}

// Only to the point that it fights around, not to one of an earlier day.
TEST_F(AutoPlayTest, SearchesALongWayBackAfterSomeOrders) {
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  g_ScenePlaceVN->LoadNode(textf("%d,%d", SmallMap::kX + 700, SmallMap::kY));
  own.m_OriginX = SmallMap::kX + 700;
  own.m_OriginY = SmallMap::kY;
  // For the route no search is announced, so the loop runs to its end at 50; for the point that it
  // fights around, it comes at call 22. The route has to come first, as the text found by the
  // second case isn't cleared.
  const std::pair<Auto, int> cases[] = {{Auto::DanhTheoToaDoCK, 50}, {Auto::QuanhDiemCK, 22}};
  for (const auto& [way, expected] : cases) {
    *autoPlay = {};
    autoOptions->set(way, true);
    int calls = 0;
    while (own.m_ChatText.empty() && calls < 50) {
      // He comes 20 units nearer with each call. The search is thus not started for want of
      // progress but because the way stays long after many orders.
      own.SetPos(SmallMap::kX - 700 + 20 * ++calls, SmallMap::kY);
      autoPlay->MHMove();
    }
    EXPECT_EQ(calls, expected);
  }
  EXPECT_NE(own.m_ChatText.find("tìm đường về vị trí cũ"), std::string::npos);
}

TEST_F(AutoPlayTest, ReturnsToTownAfterDeathIfItKnowsTheWayBack) {
  addFigure(NpcKind::kMonster, 60);
  own.m_Doing = Doing::kDeath;
  for (const bool comesBack : {false, true}) {
    autoOptions->set(Auto::AIFullAutoCK, comesBack);
    // Twenty updates without any time passing send nothing, in spite of the monster. After six
    // seconds he returns to town if errands are on; otherwise he stays and waits.
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    EXPECT_TRUE(sent.empty()) << "the player has time to answer";
    test.frame(6);
    autoPlay->update();
    EXPECT_EQ(sent.size(), comesBack ? 1u : 0u);
  }
}

// The request only toggles.
TEST_F(AutoPlayTest, AsksOnceForItsHorse) {
  const char ride = olderBytes(Ride{})[0];
  autoOptions->set(Auto::TheoSauDTCK, true);
  const int captain = addFigure(NpcKind::kPlayer, 300);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // The captain is 300 units away, so each step is a reason to ride after him.
  const auto asks = [&] {
    sent.clear();
    autoPlay->MHMove();
    return count(ride);
  };
  EXPECT_EQ(asks(), 0) << "he has none";
  Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)] =
      addItem(ItemGenre::kEquipment, EquipKind::kHorse);
  // A second request before the answer would take him off the horse again. That is why the next
  // call is silent and a new try comes three seconds later.
  EXPECT_EQ(asks(), 1);
  EXPECT_EQ(asks(), 0) << "the answer is still on its way";
  test.frame(3);
  EXPECT_EQ(asks(), 1) << "there was none";
  test.frame(3);
  // This choice means going on foot, so the horse isn't called although enough time has passed.
  autoOptions->set(Auto::HorseAuto, std::string("Đi bộ"));
  EXPECT_EQ(asks(), 0);
}

TEST_F(AutoPlayTest, ForTheFightItDismountsIfTheSkillNeedsIt) {
  constexpr int kBlow = 3;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetEnemy\tAttackRadius\r\n%d\t0\t1\t150%s", kBlow,
                     std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kBlow, 1);
  Player[1].SetLeftSkill(kBlow, false);
  autoOptions->set(Auto::HorseAuto, std::string("Cưỡi ngựa"));
  addFigure(NpcKind::kMonster, 60);
  own.m_RideHorse = 1;
  // He rides, and the option is for riding. With a limit of 0 the skill works on horseback and he
  // stays there; with 1 he asks once to get off before he strikes.
  for (const int limit : {0, 1}) {
    g_SkillManager->ordinary(kBlow, 1)->HorseLimit = limit;
    own.m_TargetNpc = 0;
    sent.clear();
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
    EXPECT_EQ(count(olderBytes(Ride{})[0]), limit);
  }
}

TEST_F(AutoPlayTest, UsesTheScrollOnlyInTheFields) {
  addItem(ItemGenre::kTownPortal, 0);
  // The same order comes in town and in the field. The requests aren't cleared, but the first
  // round sends none, so the total is 0 and then 1.
  for (const uint8_t fights : {0, 1}) {
    own.m_FightMode = fights;
    ask(request::SetAutoPlay{2, 1});
    EXPECT_EQ(count(kUse), fights);
  }
}

TEST_F(AutoPlayTest, RecordsItsRoute) {
  constexpr int kRecord = 8;
  ask(request::SetAutoPlay{kRecord, 1});
  // Puts a number into the recording that can be found in the file later. Switching the recording
  // off is what writes it there.
  Player[1].m_RecordedRoute.WriteInteger(1, 2, 4321);
  ask(request::SetAutoPlay{kRecord, 0});
  constexpr int kWalk = 7;
  Player[1].m_AutoRouteIndex = 5;
  // The index of 5 is left from an earlier walk and has to be set back when walking begins.
  ask(request::SetAutoPlay{kWalk, 1});
  EXPECT_EQ(Player[1].m_AutoRouteIndex, 0) << "it begins at the nearest point";
  EXPECT_NE(folder.read(textf("vq50ai/%u_Pos.txt", g_FileName2Id("Lan"))).find("4321"), std::string::npos);
}

TEST_F(AutoPlayTest, HelpsItsCaptain) {
  const int captain = addFigure(NpcKind::kPlayer, 50);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // If the captain has a target, it becomes his as well. If not, he turns to the captain himself.
  for (const int enemy : {0, 7}) {
    Npc[captain].m_TargetNpc = enemy;
    ask(request::SetAutoPlay{29, 1});
    EXPECT_EQ(own.m_TargetNpc, enemy ? enemy : captain);
  }
}

TEST_F(AutoPlayTest, SplitsTexts) {
  // Empty parts are kept, between two separators as well as after the last one, so the number of
  // parts is that of the separators plus one. An empty separator divides nothing and gives the
  // whole text back.
  EXPECT_EQ(split_str("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
  EXPECT_EQ(split_str("1 2 ", " "), (std::vector<std::string>{"1", "2", ""}));
  EXPECT_EQ(split_str("ab", ""), std::vector<std::string>{"ab"});
}

}  // namespace
