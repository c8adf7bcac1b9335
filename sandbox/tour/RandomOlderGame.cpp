/*
 * Does the same for the older client: logs in, plays occasions, hunts, and checks that the
 * character can revive, walk, fight and speak. The client keeps its state in global tables, in
 * which figures and items are slots, so a slot is searched by number or name shortly before its
 * use. `arrange` sends a realm command with his own name in it and waits until he is playing
 * again; keys and taps then do the rest. An open stall or a locked screen would hold him, which is
 * why `closeStall` comes before walking, speaking and going to the field. Several keys are tried
 * under two names, because the editions of the client differ.
 */
#include "engine/widget/Finder.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KItem.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "sandbox/data/OlderMapPlace.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/OlderHunt.h"
#include "sandbox/tour/OlderOccasions.h"
#include "sandbox/tour/OlderSteps.h"
#include "sandbox/tour/RandomGames.h"

namespace tour {
namespace {

class OlderGame : public RandomGame {
 public:
  OlderGame(Player& user, RandomRole its) : RandomGame(user, std::move(its), allOccasions()) {}

  bool isPlaying() const override {
    // The order matters: `relinkBox` needs the game world, and `own().npc()` means something only
    // once he has a figure.
    return m_bIsPlayerInGame && g_GameWorld && !g_GameWorld->relinkBox() && g_ScenePlace->isPaint() &&
           own().hasNpc();
  }
  const Node* world() const override { return g_GameWorld ? g_GameWorld->m_pNpcOtherLayer : nullptr; }
  const Node* ground() const override { return g_GameWorld ? g_GameWorld->m_pObjectLayer : nullptr; }
  bool isServerSilent() const override { return g_GameWorld && g_GameWorld->m_loop->isServerSilent(); }
  // Needs his figure, so `ownName` and `arrange` ask `isPlaying` before they call it.
  std::string name() const override { return own().npc().m_Name; }
  std::string ownName() const override { return isPlaying() ? "older " + name() : "nobody"; }

  void enter() override {
    player.waitUntil("the character is in the game", [this] {
      if (isPlaying()) return true;
      // He is in the game, but the map or his figure isn't ready yet; anything pressed now would
      // only disturb that.
      if (g_GameWorld && m_bIsPlayerInGame) return false;
      // The key for erasing a character tells that the characters are shown. Until then the login
      // goes on step by step.
      if (!player.sees(older::kErase)) return goOnWithLogin();
      press(older::kConfirm);
      // Gives the realm time to let him in before the key could be pressed again.
      player.input.wait(3);
      return false;
    });
  }
  void logIn() override {
    player.waitUntil("the characters are shown",
                     [this] { return player.sees(older::kErase) || goOnWithLogin(); });
  }
  const char* entryKey() const override { return older::kConfirm; }

  void changeCharacter() override {
    takeNextAccount();
    // In half of the cases he leaves with his windows still open.
    if (below(2) == 0) closeWindows(player);
    for (const char* const key : {"caidat|system", "Đăng xuất|\\spr\\ui3\\older\\system_quit.spr"})
      pressSoon(key);
    // A log-out that doesn't come about isn't reported here; only `isPlaying` tells.
    player.holdsWithin(5, [this] { return !isPlaying(); });
  }

  bool canRevive() override {
    // A figure that is gone and one without life both count as dead, while out of the game counts
    // as alive.
    const auto lives = [this] {
      return !isPlaying() || !(isGone(own().npc()) || own().npc().m_CurrentLife <= 0);
    };
    for (int i = 0; i < 3 && !lives(); ++i) {
      closeWindows(player);
      press("Về thành");
      player.holdsWithin(5, lives);
    }
    return lives();
  }

  bool canWalk() override {
    if (!canRevive()) return false;
    closeStall();
    if (!isPlaying()) return true;
    const POINT start = placeOf(own().npc());
    // A change of either coordinate is enough.
    return canMove([&] {
      const POINT now = placeOf(own().npc());
      return now.x != start.x || now.y != start.y;
    });
  }

  bool canFight() override {
    if (!canRevive()) return false;
    toField();
    if (!isPlaying()) return true;
    // With some settings automatic play doesn't fight, and meanwhile the attack key does nothing.
    if (own().npc().m_AutoFight && !press("autoplay")) press("automatic");
    // The realm's answer is the boar's number, which stays his, while his slot in `Npc` has to be
    // searched.
    const auto id = static_cast<uint32_t>(std::stoul(
        player.tell(textf("older-spawn %s %d 70 20", name().c_str(), realm::olderTemplate::kBoar))));
    // `hasFought` takes a boar that isn't alive as killed, so the client must know him before the
    // first blow is judged.
    player.holdsWithin(3, [&] { return older::isAlive(id); });
    const int experience = own().m_nExp;  // automatic play may prefer another monster
    const auto hasFought = [&] {
      const KNpc& boar = Npc[NpcSet->SearchID(id)];
      return !isPlaying() || !older::isAlive(id) || boar.m_CurrentLife < boar.m_CurrentLifeMax ||
             own().m_nExp != experience;
    };
    // Six presses with up to two seconds each, twelve in all. Leaving the game ends the loop with
    // success, since `hasFought` includes it.
    for (int i = 0; i < 6; ++i) {
      press("attack");
      if (player.holdsWithin(2, hasFought)) return true;
    }
    return false;
  }

  bool canSpeak() override {
    if (!canRevive()) return false;
    closeStall();
    const auto count = [this] { return player.count("older-say"); };
    // Taken before the line is sent, so that only a new one in the realm's count proves that he
    // was heard.
    const int before = count();
    press("chat line");
    player.input.eraseText();
    // Nearby: the other channels need a team or a guild.
    player.input.type("&gan: " + std::string(kWords));
    // `send` is pressed again after each wait in vain, at most three times within 13 seconds, and
    // the longest wait comes last.
    for (const float wait : {1.5f, 1.5f, 10.0f}) {  // for the channels; and the limit for quick lines
      press("send");
      if (player.holdsWithin(wait, [&] { return !isPlaying() || count() > before; })) return true;
    }
    return false;
  }

  bool isDoubleClickOnePress() const override { return true; }
  bool isForQuickPresses(const Node& key) const override {
    constexpr std::string_view kFighting[] = {"attack", "skill-", "quick_", "nhatnhanh", "pick"};
    // An `OlderButton` knows by itself whether it repeats. The names above decide only for other
    // nodes: one called "skill-3" begins with "skill-" and counts.
    if (const auto* const button = dynamic_cast<const OlderButton*>(&key)) return button->isRepeated();
    return std::ranges::any_of(kFighting,
                               [&](std::string_view name) { return key.name().starts_with(name); });
  }
  std::map<uint32_t, std::string> gear() const override { return OlderHunt::gear(); }

  void beginHunt() override {
    toField();
    player.holdsWithin(8, [this] { return isPlaying() && SubWorld->m_SubWorldID == realm::kOlderField; });
    if (isPlaying()) m_hunt.begin([this](size_t limit) { return below(limit); });
  }
  std::string actDuringHunt() override {
    // Both must hold: he isn't in fight mode and has nothing to hunt. This reads his figure, so he
    // has to be in the game.
    if (!own().npc().m_FightMode && !isHunting()) toField();  // his errands don't bring him back
    return m_hunt.act([this](size_t limit) { return below(limit); });
  }
  bool isAutomatic() const override { return OlderHunt::isOn(); }
  bool isHunting() const override { return m_hunt.hasWork(); }
  std::string deeds() const override { return OlderHunt::deeds(); }
  Vec2 place() const override {
    const POINT at = placeOf(own().npc());
    return {static_cast<float>(at.x), static_cast<float>(at.y)};
  }
  // The number of lines is enough, as callers only look whether the text has changed.
  std::string words() const override { return std::to_string(m_hunt.lines()); }
  std::string situation() const override { return OlderHunt::situation(); }

  std::string wrongWords() override {
    // Looks for the sentence of `canSpeak` behind the name of a system speaker. If "Hệ thống: Còn
    // ai ở đây không?" is on the screen, a player's line has been shown as one of the system.
    for (const char* const speaker : {"Hệ thống: ", "Thông báo: "})
      if (player.sees(std::string(speaker) + kWords))
        return std::string("a player's words as those of ") + speaker;
    return "";
  }

 private:
  // Shared by `canSpeak`, which types it, and `wrongWords`, which looks for it; the two must stay
  // the same.
  static constexpr char kWords[] = "Còn ai ở đây không?";
  OlderHunt m_hunt{player};
  std::vector<Occasion> allOccasions() {
    std::vector<Occasion> all = {
        {"talks to a townsperson", [this] { talk(); }},
        {"meets the partner", [this] { meet(role.partner); }},
        {"hunts", [this] { hunt(); }},
        {"sits and is attacked", [this] { sitAndFight(); }},
        {"uses something twice", [this] { use(); }},
        {"agrees to what others ask", [this] { agree(); }},
        {"gets something", [this] { give(); }},
        {"finds money", [this] { arrange("older-loot", "250"); }},
        {"gets experience", [this] { arrange("older-experience", "500"); }},
        {"dies", [this] { die(); }},
        {"walks by the map", [this] { walkByMap(); }},
    };
    // The rows are kept by reference, so `olderOccasions` must return a table that outlives this
    // game.
    for (const OlderOccasion& one : olderOccasions())
      all.push_back({one.name, [this, &one] { follow(one); }});
    return all;
  }

  // The `::` is needed because `Player` alone means the class of this namespace. His own entry is
  // number 1.
  static KPlayer& own() { return ::Player[1]; }

  bool goOnWithLogin() {  // one step; returns false
    // The form comes first; otherwise the first key of the chain that is on the screen is pressed,
    // and no other in the same step.
    if (player.sees(older::kLogIn)) {
      tryTo([this] { older::fillForm(player, account(), "demo"); });
      press(older::kLogIn);
      player.holdsWithin(kAnswer, [this] { return player.sees(older::kErase) || player.sees("Đồng ý"); });
    } else if (press("Đóng lại") || press(older::kStart) || press("Trúc Xanh") || press("Miền Bắc") ||
               press("Đồng ý")) {
      player.input.wait(0.5f);
    }
    return false;
  }

  // A command about the own character, which may be refused.
  void arrange(const std::string& command, const std::string& arguments = "") {
    if (!isPlaying()) return;
    // For a character X, "older-loot" with "250" becomes "older-loot X 250".
    tryTo([&] { player.tell(command + " " + name() + " " + arguments); });
    player.input.wait(0.3f);
    player.holdsWithin(5, [this] { return isPlaying(); });
  }
  // It keeps him where he is. The plain edition locks the screen, even if the server never answers.
  // If unlocking gets no answer, the stall's window closes it.
  void closeStall() {
    // Either sign will do: the stall's flag on his figure, or the key for unlocking on the screen.
    const auto isOpen = [this] {
      return isPlaying() && (own().npc().m_IsStall || engine::findOnScreen("unlock"));
    };
    if (!isOpen()) return;
    // Other windows may cover the two keys. The second key is tried only if the first has left the
    // stall open, and the last `closeWindows` removes what these keys have opened.
    closeWindows(player);
    for (const char* const key : {"unlock|hanhtrang|award", "stall|open"})
      if (isOpen()) pressSoon(key, false);
    player.holdsWithin(3, [&] { return !isOpen(); });
    closeWindows(player);
  }

  void toField() {
    if (!canRevive()) return;
    closeStall();
    // Turns a cell in one of the columns 28 to 31 of row 62 into the map and coordinates that the
    // command takes.
    const realm::OlderPlace place =
        realm::olderPlaceOf(realm::kOlderField, {28 + static_cast<int>(below(4)), 62});
    arrange("older-place", textf("%d %d %d", place.map, place.x, place.y));
  }

  void tapFigure(int slot) {
    constexpr float kAppears = 3;  // seconds; the client may know him before he has a place on the map
    if (!player.holdsWithin(kAppears, [&] { return isPlaying() && Npc[slot].m_RegionIdx >= 0; })) return;
    const Vec2 feet = older::placeOfFigure(Npc[slot].m_Name);
    // The place is that of the feet; 40 higher the tap meets the body.
    player.tapAt(feet + Vec2{0, 40});
  }

  void talk() {
    constexpr const char* kPeople[] = {"elder",      "smith",   "apothecary",   "banker", "innkeeper",
                                       "jeweler",    "grocer",  "guild-master", "tailor", "postman",
                                       "gate-guard", "trainer", "stable-keeper"};
    if (canRevive()) talkTo(kPeople[below(std::size(kPeople))]);
  }

  void talkTo(const std::string& spot) {
    arrange("older-visit", spot);
    if (!isPlaying() || press("giaotiep")) return;  // speaks to the nearest; only one edition has this key
    int nearest = 0;
    const auto distance = [](int slot) { return NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot); };
    // Slot 0 begins and ends the walk through the figures, so it can also stand for nobody found
    // yet. Of two equally near townspeople the first one stays chosen.
    for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
      if (Npc[slot].m_Kind == NpcKind::kDialog && (!nearest || distance(slot) < distance(nearest)))
        nearest = slot;
    if (nearest) tapFigure(nearest);
  }

  // ---- Occasions of the table

  // As far as the windows let him, in haste now and then, while other things happen.
  void follow(const OlderOccasion& occasion) {
    constexpr size_t kPressesBetweenEvents = 12;
    if (!canRevive()) return;
    // In one case of four he starts with the stall and the windows as they are.
    if (below(4) > 0) {
      closeStall();
      closeWindows(player);
    }
    for (const char* const command : occasion.commands) happens(command);
    const std::string addressed = named(occasion.addressed ? occasion.addressed : "");
    // A capital letter means a character, whom he meets; a small one means a spot such as "elder",
    // where he talks. The cast is needed because `isupper` isn't defined for negative values,
    // which the bytes of Vietnamese letters can have as `char`.
    if (!addressed.empty() && std::isupper(static_cast<unsigned char>(addressed.front())))
      meet(addressed);
    else if (!addressed.empty())
      talkTo(addressed);
    for (const char* const press : occasion.presses) {
      if (below(kPressesBetweenEvents) == 0) interrupt();
      // The first press that doesn't appear ends the occasion, and `isEnough` is asked only after
      // one that did.
      if (!isPlaying() || !pressSoon(named(press)) || isEnough()) return;
    }
  }

  void interrupt() {
    // One event in four, so with the one in twelve of `follow` he changes the server before about
    // one press in 48.
    if (below(4) == 0) return changeServer();
    constexpr const char* kEvents[] = {"older-kill NAME",
                                       "older-set-money NAME 3",
                                       "older-give NAME box 2",
                                       "older-visit NAME elder",
                                       "older-visit-player BạchLiên NAME trade",
                                       "older-visit-player BạchLiên NAME team"};
    happens(kEvents[below(std::size(kEvents))]);
  }

  void changeServer() {
    // The answer of `older-where` becomes the target of `older-switch`, so he comes out where he
    // stood. Both commands are within `tryTo`, as either may be refused.
    tryTo([&] { player.tell("older-switch " + name() + " " + player.tell("older-where " + name())); });
    player.input.wait(0.3f);
  }

  const Node* find(const std::string& what, size_t chance) const override {
    Node* const menu = engine::findOnScreen("chosen player");  // keys of the HUD have the same names
    // A key that the menu has but doesn't show is searched on the rest of the screen.
    const Node* const key = menu ? menu->find<Node>(what) : nullptr;
    return key && key->isVisible() ? key : RandomGame::find(what, chance);
  }
  // The HUD's keys may be hidden, and the plain edition's descriptions cover the keys below.
  void uncoverKeys() override {
    if (!press("trace") && !press("hide")) player.tapAt({5, 300});
  }

  void meet(const std::string& whom) {
    if (!canRevive()) return;
    // A refused command or an answer that can't be read leaves these at 0, and map 0 then means
    // that he can't be met.
    int map = 0, x = 0, y = 0;
    tryTo([&] { std::sscanf(player.tell("older-where " + whom).c_str(), "%d %d %d", &map, &x, &y); });
    if (map == 0) return;  // he isn't in the game now
    // Beside him rather than on the same spot: from x = 1600 he goes to 1696.
    arrange("older-place", textf("%d %d %d", map, x + 96, y));
    const auto slot = [&] { return NpcSet->SearchName(whom.c_str(), -1); };
    // The client learns of the other one only after the arrival. The slot is then searched once
    // more, since it may have changed during the wait.
    if (!player.holdsWithin(3, [&] { return isPlaying() && slot() != 0; })) return;
    tapFigure(slot());
    // What this opens is where `find` looks first for the presses that follow.
    press("chosen player");
  }

  void hunt() {
    toField();
    arrange("older-spawn", textf("%d 80 20", realm::olderTemplate::kBoar));
    press("attack");
  }

  void die() {  // which nobody does in town
    toField();
    arrange("older-kill");
  }

  void walkByMap() {
    constexpr SampleMap::Cell kGoals[] = {{38, 43}, {45, 70}, {45, 100}};
    arrange("older-visit", "elder");
    // The visit takes time and may fail, and the map below needs a game world that is still there.
    if (!canRevive() || !isPlaying()) return;
    g_GameWorld->openMaxMap();
    const OlderMapPlace goal = OlderMapPlace::of(kGoals[below(std::size(kGoals))]);
    // Typed into the field "place" as whole units of 256 by 512: x = 51300 and y = 102500 both
    // become 200. "go" is pressed only if that field has appeared.
    if (pressSoon(textf("place=%d/%d", goal.x / 256, goal.y / 512), false)) pressSoon("go", false);
  }

  void sitAndFight() {
    toField();
    if (!press("ngoi")) press("sit");
    // He has to be sitting before the tiger comes; the blows then follow 0.7 seconds apart.
    player.input.wait(1);
    arrange("older-spawn", textf("%d 60 20", realm::olderTemplate::kTiger));
    for (int i = 0; i < 3; ++i) {
      press("attack");
      player.input.wait(0.7f);
    }
  }

  // Whatever others have asked.
  void agree() {
    press("mess");
    // `press` takes only what is on the screen, so the list needs a moment to open.
    player.input.wait(0.3f);
    press("agree");
  }

  void use() {
    constexpr const char* kItems[] = {"pill", "antidote", "portal", "box", "potion_life"};
    const char* const item = kItems[below(std::size(kItems))];
    arrange("older-give", textf("%s 3", item));
    KItemList& items = own().m_ItemList;
    // The list itself remembers how far the walk has come, and using an item may change the list,
    // so the walk ends with the first item used. Each fitting item is taken with a chance of one
    // in three; with two of them, nothing is used in 4 of 9 cases.
    for (const ItemListEntry* entry = items.GetFirstItem(); entry && entry->nIdx; entry = items.GetNextItem())
      if (Place{entry->nPlace} == Place::Bag && Item[entry->nIdx].Genre != ItemGenre::kEquipment &&
          below(3) == 0) {
        // Copied before the first use, because `entry` may no longer describe the item after it.
        const int slot = entry->nIdx;
        const ItemPos at = entry->position();
        own().ApplyUseItem(slot, at);
        // Names the same slot and position again, even if the first use has taken the last piece.
        own().ApplyUseItem(slot, at);  // pressed twice
        return;
      }
  }

  void give() {
    constexpr const char* kItems[] = {"potion_life", "potion_mana", "sword", "ring",      "portal",
                                      "box",         "ore",         "pill",  "bluestone", "coat"};
    // Between one and five pieces, since `below(5)` gives 0 to 4.
    arrange("older-give", textf("%s %zu", kItems[below(std::size(kItems))], 1 + below(5)));
  }
};

}  // namespace

std::unique_ptr<RandomGame> olderGame(Player& player, RandomRole role) {
  return std::make_unique<OlderGame>(player, std::move(role));
}

}  // namespace tour
