/*
 * Sets up a player on a small map with automatic play switched on, and offers short ways to add
 * figures, items and objects, to feed messages from the server and to count the requests that go
 * out. A test changes `own`, Item, Npc, Player[1] or the clock, calls one step of autoPlay or a
 * whole update, and then looks at `sent`. The helpers return slots, which index the global tables.
 * Options are loaded once at the end of the constructor, so a test overrides them afterwards.
 */
#pragma once
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/objects/KObjSet.h"
#include "protocol/older/Entry.h"
#include "protocol/older/PlayerItems.h"

// First bytes of requests
constexpr char kRun = 76, kSkill = 77, kLeaveTeam = 88, kUse = 97, kThrow = 102, kSit = '\x82';

// GoogleTest builds a new fixture for each test, so the constructor is the common starting state:
// fight mode 1, camp 1, automatic play on.
class AutoPlayTest : public WorldTest {
 public:
  AutoPlayTest() {
    // Options hold the texts that the player sees, not numbers: a test picks a potion by "Kim sang
    // dược" because BuyItem1 has that text here. A test that needs another choice, such as
    // AutoInvite2, adds its text itself.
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
    own.m_PlayerIdx = own.m_FightMode = 1;
    own.m_Camp = own.m_CurrentCamp = 1;
    own.m_Name = "Lan";
    own.m_AutoFight = 1;
    autoOptions->load();
  }

  // One that the set of characters knows; its slot.
  static int addFigure(int kind, int distance) {
    constexpr int kWithoutTable = -2 * 65536 + 1;
    const int slot = NpcSet->AddServerNpcA(kWithoutTable, 0, SmallMap::kX + distance, SmallMap::kY, 0);
    KNpc& npc = SmallMap::place(slot, kind, SmallMap::kX + distance, SmallMap::kY);
    npc.m_Name = "Sói";
    // Without a table a figure has no life, so it gets some here.
    npc.m_CurrentLife = npc.m_CurrentLifeMax = 100;
    return slot;
  }
  // An item of that genre and detail, in a column of its own; its slot, which is also its id on the server.
  static int addItem(int genre, int detail, int count = 1, Place place = Place::Bag) {
    // The number of items so far picks the cell and the slot: the first gets column 0 and slot 10,
    // the next column 1 and slot 11. Removing a single item lowers that number, so add what a test
    // needs before taking any away, or empty the list first.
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
  void writeBelts() {  // the server can send some then
    ItemTables tables(folder);
    tables["Belt"]
        .set(2, 1, "Đai lưng")
        .set(2, 2, {ItemGenre::kEquipment, EquipKind::kBelt})
        .set(2, 6, {1, 1, 1});
    tables.write();
  }
  // Needs writeBelts() first. The message names the cell, so a free one is looked up before it is
  // built.
  int receiveBelt(uint32_t id, bool quiet = false) {
    ItemPos free;
    Player[1].m_ItemList.SearchPosition(1, 1, &free);
    feed(ItemReceived{.item = id,
                      .detail = EquipKind::kBelt,
                      .level = 1,
                      .place = static_cast<uint32_t>(Place::Bag),
                      .x = static_cast<uint32_t>(free.nX),
                      .y = static_cast<uint32_t>(free.nY),
                      .stack = 1,
                      .inForce = 1,
                      .quiet = quiet});
    return Player[1].m_ItemList.SearchID(id);
  }
  static int addPotion(int detail, int count) { return addItem(ItemGenre::kMedicine, detail, count); }
  // Both maxima are 100, so the numbers are percentages too: a life of 29 is below a limit of 30
  // %.
  void feedVitals(int life, int mana) {
    feed(OwnVitals{.life = life, .mana = mana, .lifeMax = 100, .manaMax = 100});
  }
  int count(char request) const {
    return static_cast<int>(
        std::ranges::count_if(sent, [&](const std::string& bytes) { return bytes[0] == request; }));
  }

  // A table of objects in which row 1 is an item and row 2 money.
  static StorageFolder& withObjects(StorageFolder& folder) {
    folder.write("settings/obj/ObjData.txt", "1\t2\t3\nx\tx\tItem\nx\tx\tMoney\n");
    return folder;
  }
  static int drop(int row, int worldId, int itemId, int distance = 20) {  // its slot
    return ObjSet->ClientAdd(worldId, row, 0, 0, 0, SmallMap::kX + distance, SmallMap::kY,
                             {.values = {itemId, 0, 1, 1}, .name = "Đai lưng"});
  }

  // withObjects() writes its table and returns the same folder, so the file exists before the map
  // is built.
  SmallMap map{withObjects(folder)};
  KNpc& own = Npc[SmallMap::kPlayer];
};
