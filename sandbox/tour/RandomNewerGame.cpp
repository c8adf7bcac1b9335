/*
 * Plays one client at random through the keys on its screen: it logs in, follows occasions, hunts
 * automatically, and checks that the character can still revive, walk, fight and speak. Whatever
 * taps can't bring about, such as a change of place, a monster or an item, is asked of the realm
 * through `arrange` or `happens`; the realm may refuse, so the code looks at the client's state
 * afterwards instead of relying on the command. The scene may be gone after a wait, because the
 * line was lost or the character changed, so `isPlaying` is asked again before the scene or the
 * main player is used. Most actions begin with `canRevive`, since a dead character can do nothing
 * else.
 */
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "model/items/ItemUtil.h"
#include "protocol/Chat.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NewerHunt.h"
#include "sandbox/tour/NewerOccasions.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/SocketHook.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

class NewerGame : public RandomGame {
 public:
  // `allOccasions` runs before the base and `m_hunt` are constructed. It may only capture `this`
  // in its lambdas and must not read a field.
  NewerGame(Player& user, RandomRole its) : RandomGame(user, std::move(its), allOccasions()) {}

  // A scene alone isn't enough: it also exists while it is being left, before the map is shown and
  // after the line is lost. Only when this is true may `mainPlayer()` be relied on.
  bool isPlaying() const override {
    const ZELGameScene* const scene = ZELGameScene::getInstance();
    return scene && !scene->isLeaving() && scene->isMapShown() && scene->m_mainPlayer &&
           !engine::findShown(kLineIsLost);
  }
  const Node* world() const override {
    return ZELGameScene::getInstance() ? gameScene().m_worldLayer : nullptr;
  }
  bool isServerSilent() const override { return ::isServerSilent(); }
  std::string name() const override { return isPlaying() ? mainPlayer().m_name : "nobody"; }

  // Makes one step at each look until the character is in the game. While a game scene stands with
  // its line intact, nothing is pressed and only `isPlaying` is asked, so a map that is still
  // loading is left alone.
  void enter() override {
    player.waitUntil("the character is in the game", [this] {
      if (ZELGameScene::getInstance() && !engine::findShown(kLineIsLost)) return isPlaying();
      if (press(kLineIsLost) || press(kEnter))
        player.input.wait(1);
      else
        goOnWithLogin();
      return false;
    });
  }
  void logIn() override {
    // `goOnWithLogin` returns false, so the wait can end only through the key for entering; the
    // call behind `||` just makes the next step.
    player.waitUntil("the characters are shown",
                     [this] { return engine::findOnScreen(kEnter) || goOnWithLogin(); });
  }
  const char* entryKey() const override { return kEnter; }

  void keepRunning() override {
    // Taken away as a node rather than answered, so that neither of its keys takes effect.
    if (Node* const question = engine::findShown("quit question")) question->removeFromParent();
  }

  void changeCharacter() override {
    // Comes first, so that the next login form is filled with the new account. With two accounts
    // the index goes 0, 1, 0; with a single one it stays 0 and the same character returns.
    takeNextAccount();
    if (isPlaying()) gameScene().returnToLoginScene(false);
    player.input.wait(1);
  }

  bool canRevive() override {
    // Being out of the game counts as alive, because there is nobody to revive. Callers therefore
    // still have to ask `isPlaying` before they touch the character.
    const auto lives = [this] { return !isPlaying() || !mainPlayer().isDeadOrDying(); };
    for (int i = 0; i < 3 && !lives(); ++i) {
      // An open window may cover the key for the return to town, so the windows go first in each
      // of the three tries.
      closeWindows(player);
      press("Về thành");
      player.holdsWithin(5, lives);
    }
    return lives();
  }

  // Who sells things stays where he is.
  void closeStall() {
    const auto* const stall = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>();
    if (!isPlaying() || !stall || !stall->isSelling()) return;
    // Called with his own number it opens his own stall, whose window has the keys tapped below:
    // first the one that clears the stall, then the one that confirms it.
    ZELGuiShopDialog::OnOpenShop(mainPlayer().m_tempId);
    tryTo([this] {
      player.tap("Dọn sạp");
      player.tap("Đồng ý");
    });
    closeWindows(player);
  }

  bool canWalk() override {
    if (!canRevive()) return false;
    closeStall();
    // Read only after the stall is gone, since he can't move before that. One cell of difference
    // is enough for success.
    const Vec2 start = ownCell();
    return canMove([&] { return ownCell() != start; });
  }

  bool canFight() override {
    if (!canRevive()) return false;
    toField();
    // Out of the game there is nothing to judge, so it isn't reported as a failure to fight.
    if (!isPlaying()) return true;
    if (!mainPlayer().IsRideFightHorse()) press("LenNgua");

    const auto experience = mainPlayer().m_exp;  // automatic play may prefer another monster
    // The realm answers with the number of the new monster, by which it is found from here on.
    const auto id = static_cast<uint32_t>(
        std::stoul(tellAbout(player, "spawn", std::to_string(realm::npc::Boar) + " 1 0")));
    // The realm knows the monster before the client shows it. If it doesn't appear within these
    // five seconds, the loop below is skipped and the result is false.
    player.holdsWithin(5, [&] { return isPlaying() && gameScene().FindCharacterByID(id); });
    const auto isHurt = [](const ZELEntity* figure) { return figure && figure->m_hp < figure->m_maxHp; };
    // The monster is looked up by its number each time, because a pointer kept over a wait could
    // belong to a figure that has been removed. Four rounds of up to three seconds make twelve at
    // most.
    for (int i = 0; i < 4 && isPlaying() && gameScene().FindCharacterByID(id); ++i) {
      gameScene().selectEntityAsTarget(gameScene().FindCharacterByID(id));
      press("AttackBtn");  // which prefers a hostile player to the monster
      // One sign of a blow is enough: the monster is gone or hurt, the experience has changed, or
      // the chosen target is hurt. He himself doesn't count as a target, since his own wounds only
      // show that others hit him.
      const auto hasFought = [&] {
        if (!isPlaying()) return true;
        const ZELEntity* const monster = gameScene().FindCharacterByID(id);
        const ZELEntity* const target = gameScene().getSelectedTarget();
        return !monster || isHurt(monster) || mainPlayer().m_exp != experience ||
               (target != &mainPlayer() && isHurt(target));
      };
      if (player.holdsWithin(3, hasFought)) return true;
    }
    return !isPlaying();
  }

  bool canSpeak() override {
    if (!canRevive()) return false;
    // Counted before anything is typed; only a higher count afterwards proves that the line got
    // through.
    const int before = player.count("chat");
    press("miniChatBox");
    if (!player.holdsWithin(3, [this] { return player.sees("chatInput"); })) press("voiceToggle");
    press(textf("chatTab%u", ChatType::Nearby));  // others need a team, a guild or a partner
    press("chatInput");
    // An occasion may have left text in the field, which would otherwise be sent along.
    player.input.eraseText();
    player.input.type("Còn ai ở đây không?");
    press("chatSend");
    const bool said = player.holdsWithin(3, [&] { return player.count("chat") > before; });
    press("closeChat");
    return said;
  }

  bool isForQuickPresses(const Node&) const override { return false; }
  // Keyed by the item's number, so two blades of the same name are two entries. Items without a
  // known row, and those that are no equipment, are left out.
  std::map<uint32_t, std::string> gear() const override {
    std::map<uint32_t, std::string> gear;
    for (const auto& [id, item] : mainPlayer().items())
      if (const _ObjectBase* const row = GetObjectBase(item.baseId); row && IsEquipItem(row->kind))
        gear[id] = item.name.text();
    return gear;
  }

  void beginHunt() override {
    toField();
    // The result is ignored: if the map hasn't changed after eight seconds, the hunt begins
    // wherever he is. The lambda hands over this game's own source of chance, so that one seed
    // decides the hunt too.
    player.holdsWithin(8, [this] { return isPlaying() && gameScene().m_mapFileName == realm::kEastField; });
    if (isPlaying()) m_hunt.begin([this](size_t limit) { return below(limit); });
  }
  std::string actDuringHunt() override {
    return isPlaying() ? m_hunt.act([this](size_t limit) { return below(limit); }) : "";
  }
  bool isAutomatic() const override {
    // Raising stars by itself counts as automatic too; it is recognized by the key that stops it.
    return mainPlayer().isAutoTraining() || engine::findShown("Dừng tăng sao");
  }
  bool isHunting() const override { return NewerHunt::hasWork(); }
  std::string deeds() const override { return NewerHunt::deeds(); }
  Vec2 place() const override { return mainPlayer().position(); }
  std::string words() const override { return NewerHunt::words(); }
  std::string situation() const override { return NewerHunt::situation(); }

 private:
  static constexpr char kLineIsLost[] = "Về đăng nhập";  // the only key that is left then
  static constexpr char kEnter[] = "Vào game";

  bool goOnWithLogin() {  // one step; returns false
    // The branches go from what lies on top to what lies beneath: first the messages, then the
    // server list, the chosen server and the login key. Each call makes one step, and the caller's
    // next look finds out what it led to.
    if (press(kLineIsLost) || press("Đồng ý")) {
      player.input.wait(1);
    } else if (engine::findShown(kLineIsLost)) {
      closeWindows(player);  // something was pressed just then, and has opened above it
    } else if (player.sees(kServerList)) {
      tryTo([this] { chooseServer(player); });
    } else if (player.sees(kChosenServer)) {
      tryTo([this] { fillForm(player, account()); });
    } else if (press("Đăng nhập")) {
      // Ends early when the characters or a message appear; the next step then deals with either.
      player.holdsWithin(kAnswer, [this] { return player.sees(kEnter) || player.sees("Đồng ý"); });
    }
    return false;
  }

  // A command about the own character, which may be refused. Waits until the map is there.
  void arrange(const std::string& command, const std::string& arguments = "") {
    if (!isPlaying()) return;
    tryTo([&] { tellAbout(player, command, arguments); });
    // Right after the command the old map may still be there, and the wait below would then end at
    // once.
    player.input.wait(0.2f);
    player.holdsWithin(8, [this] { return isPlaying(); });
  }
  void toField() {
    if (!canRevive()) return;
    // `below(6)` gives 0 to 5, so he arrives in one of the columns 24 to 29 of row 63.
    arrange("place", textf("%s %zu 63", realm::kEastField, 24 + below(6)));
  }

  void talkTo(uint32_t npc) {
    constexpr float kArrives = 5;  // seconds
    if (!canRevive()) return;
    arrange("near", std::to_string(npc));
    bool isHeard = false;
    // The command is repeated at each look, because it may be refused until he has arrived.
    // `isHeard` becomes true only when `tellAbout` returns without an exception.
    player.holdsWithin(kArrives, [&] {
      tryTo([&] {
        tellAbout(player, "talk", std::to_string(npc));
        isHeard = true;
      });
      return isHeard || !isPlaying();
    });
  }

  void meet() {
    if (!canRevive()) return;
    // The realm's answer to `where` is passed on unchanged as the arguments of `place`.
    arrange("place", player.tell("where " + role.partner));
    if (!isPlaying()) return;
    ZELEntity* other = nullptr;
    // `other` is set anew at each look, so it is null unless the last one found the partner.
    player.holdsWithin(
        3, [&] { return isPlaying() && (other = gameScene().FindCharacterByName(role.partner)) != nullptr; });
    if (!other || !isPlaying()) return;
    gameScene().selectEntityAsTarget(other);
    pressSoon("Thông tin");
  }

  void hunt() {
    toField();
    arrange("spawn", textf("%u 2 0", realm::npc::Boar));
    press("AttackBtn");
  }

  std::vector<Occasion> allOccasions() {
    std::vector<Occasion> all = {
        {"talks to a townsperson", [this] { talkTo(realm::npc::Elder + static_cast<uint32_t>(below(16))); }},
        {"meets the partner", [this] { meet(); }},
        {"hunts", [this] { hunt(); }},
        {"gets something", [this] { give(); }},
        {"gets experience", [this] { arrange("experience", "500"); }},
        {"dies", [this] { arrange("kill"); }},
    };
    // The lambdas keep a reference to the row, so the rows of `newerOccasions` must stay in place
    // as long as this game lives.
    for (const NewerOccasion& one : newerOccasions())
      all.push_back({one.name, [this, &one] { follow(one); }});
    return all;
  }

  // As far as the windows let him, in haste now and then, while other things happen.
  void follow(const NewerOccasion& occasion) {
    constexpr size_t kPressesBetweenEvents = 12;
    if (!canRevive()) return;
    // In one case of six he starts on top of whatever windows are still open.
    if (below(6) > 0) closeWindows(player);
    // These keys belong to groups that can be folded away; if one isn't shown, its group is opened
    // first.
    if (!engine::findShown("Character")) press("ShowHideGroup");
    if (!engine::findShown("Rankings")) press("ShowHideGroup_top");
    const bool needsPartner = occasion.npcId == NewerOccasion::kPartner;
    if (needsPartner) meet();
    // The commands come before the talk, so that what they bring is already there when the
    // townsperson is addressed.
    for (const char* const command : occasion.commands) happens(command);
    if (!needsPartner && occasion.npcId != 0) talkTo(occasion.npcId);
    int missing = 0;  // what is open already can't be opened
    // A first key that doesn't appear is passed over, a second one ends the occasion. Entries with
    // `@` for a figure or `!` for a realm command aren't counted as missing.
    for (const char* const press : occasion.presses) {
      if (below(kPressesBetweenEvents) == 0) interrupt();
      if (!isPlaying()) return;
      if (press[0] == '@')
        tryTo([&] { tapFigure(player, press + 1); });
      else if (press[0] == '!')
        happens(press + 1);
      else if (!pressSoon(named(press)) && ++missing > 1)
        return;
      if (isEnough()) return;
    }
  }

  void interrupt() {
    constexpr const char* kEvents[] = {"kill NAME",
                                       "trade NAME",
                                       "near NAME 5001",
                                       "give NAME 501 2",
                                       "place NAME dongjiao 28 63",
                                       "invite-to-team OTHER NAME"};
    // With the chance of one in twelve in `follow`, a change of character comes before about one
    // press in 96. `follow` then ends at its next `isPlaying`.
    if (below(8) == 0) return changeCharacter();
    happens(kEvents[below(std::size(kEvents))]);
  }

  // The texts of presses that stand for several things.
  const Node* find(const std::string& what, size_t chance) const override {
    // Chosen among the items of the main bag whose names are on the screen now. With three of them
    // and a `chance` of 7, 7 % 3 = 1 takes the second.
    if (what == "ITEM") {
      std::vector<const Node*> items;
      for (const auto& [id, item] : mainPlayer().items())
        if (const _ObjectBase* const row = item.location.isInMainBag() ? GetObjectBase(item.baseId) : nullptr)
          if (const Node* const cell = engine::findOnScreen(row->name.text())) items.push_back(cell);
      return items.empty() ? nullptr : items[chance % items.size()];
    }
    if (what == "OPTION") {
      Node* const dialog = gameScene().find("NpcDialog");
      std::vector<const Node*> options;
      // The screen has other buttons too, so only those within the dialog count as its options.
      for (const Control& control : controlsOnScreen(gameScene().m_worldLayer))
        if (dynamic_cast<const Button*>(control.node) && dialog && isInside(*control.node, *dialog))
          options.push_back(control.node);
      return options.empty() ? nullptr : options[chance % options.size()];
    }
    constexpr std::string_view kStored = "STORED ";  // in the chest, not in the bag beside it
    if (what.starts_with(kStored)) {
      Node* const storage = gameScene().find("storage");
      const Node* const item = storage ? storage->find<Node>(what.substr(kStored.size())) : nullptr;
      return item && item->isShown() ? item : nullptr;
    }
    if (what.front() != '#') return RandomGame::find(what, chance);
    // `#` looks for a node by its name, and one that exists but isn't shown counts as missing.
    const Node* const node = gameScene().find(what.substr(1));
    return node && node->isShown() ? node : nullptr;
  }
  static bool isInside(const Node& node, const Node& outer) {
    // Begins with the node itself, so a node lies inside itself.
    for (const Node* around = &node; around; around = around->parent())
      if (around == &outer) return true;
    return false;
  }

  void give() {
    constexpr uint32_t kItems[] = {realm::item::SteelBlade,    realm::item::JadeRing,   realm::item::Ginseng,
                                   realm::item::LargeHpPotion, realm::item::TownScroll, realm::item::SmallBag,
                                   realm::item::RawJade,       realm::item::GoldOre};
    arrange("give", textf("%u %zu", kItems[below(std::size(kItems))], 1 + below(5)));
  }

  // Declared here, it is constructed after the base, whose `player` and `role` it needs.
  NewerHunt m_hunt{player, role.partner};
};

}  // namespace

// The player is kept by reference and must outlive the game; the role is taken over.
std::unique_ptr<RandomGame> newerGame(Player& player, RandomRole role) {
  return std::make_unique<NewerGame>(player, std::move(role));
}

}  // namespace tour
