// The NPC dialogue, the quest tracker and the journal, along the first quests of a beginner.
#include "model/quests/ZELTask.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NpcSteps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace tour {
namespace {

// Walks the quest chain through two logins. The first takes and hands in quests with the village
// elder, goes out to the field and kills three boars for a counted quest. The second opens the
// journal to abandon a quest and fly to an NPC, then asks for a gift and forges a blade. The steps
// share one character, so their order matters: each part starts from the quests, map and open
// dialogue that the part before left behind.
constexpr uint32_t kBoarQuest = 3, kHerbQuest = 10001;

// A quest is held as long as the character's list has an entry for its id. Both handing in and
// abandoning are tested by this turning false.
bool hasQuest(uint32_t id) { return mainPlayer().quests().GetTaskItByID(id) != nullptr; }

// In an open dialogue.
void accept(Player& player, const std::string& quest) {
  player.tap("Nhiệm vụ: " + quest);
  player.tap("Nhận nhiệm vụ");
  // Callers turn to the tracker or the map next, so this returns only after the dialogue has
  // closed.
  player.waitUntilGone("NpcDialog");
}

// The tracker's button walks to the receiver and opens the dialogue.
void handIn(Player& player) {
  player.tap("Hoàn thành");
  player.tap("đã xong");
  player.tap("Nhận thưởng");
}

// The first quest is accepted step by step instead of through accept(), which leaves room for a
// checkpoint between the offer and the acceptance.
void inTown(Player& player) {
  player.tell("freeze on");
  player.see("Trưởng làng có nhiệm vụ cho bạn");
  player.checkSoon("the elder has a quest mark",
                   [&] { return static_cast<ZELNpc&>(nearestFigure(player, "Trưởng làng")).hasQuestMark(); });
  tapFigure(player, "Trưởng làng");
  player.checkpoint("dialogue", "Lão trông coi");
  player.tap("Nhiệm vụ: Ra mắt Võ sư");
  player.checkpoint("a quest is offered", "Tiểu Hoàn Đan x5");
  player.tap("Nhận nhiệm vụ");
  player.checkpoint("the tracker", "[Chính] Ra mắt Võ sư");
  handIn(player);

  // accept() needs an open dialogue and follows handIn() directly here, so taking a reward has to
  // leave the dialogue open. inTheField() begins in the same way.
  accept(player, "Ra Đông Giao");
  player.tap("[Chính] Ra Đông Giao");
  player.checkpoint("the tracker's detail", "QuestDetail");
  player.tap("Lối");
  player.checkSoon("the link walks out of town",
                   [] { return gameScene().m_mapFileName == realm::kEastField; });
  handIn(player);
}

void inTheField(Player& player) {
  accept(player, "Lợn rừng phá ruộng");
  player.see("0/3");
  player.tell("place LạcHà dongjiao 27 63");
  // Two maps came before this one: the town on entering and the field reached on foot. That makes
  // this the third load.
  player.waitFor("map-loaded", 3);
  player.tell("level LạcHà 20");  // one blow each
  for (int kill = 1; kill <= 3; ++kill) {
    // The reply to spawn is the new monster's id. The last argument runs through -1, 0 and 1 for
    // kills 1, 2 and 3, so the boars do not share a cell.
    const auto boar = static_cast<uint32_t>(
        std::stoul(player.tell(textf("spawn LạcHà %u 1 %d", realm::npc::Boar, kill - 2))));
    // The id can be known before the client has the figure, so the attack waits for both the
    // entity and its sprite.
    player.waitUntil("the boar appears", [&] {
      return gameScene().FindNpcByID(boar) && gameScene().FindNpcByID(boar)->bodySprite();
    });
    player.tap("AttackBtn");
    player.see(textf("%d/3", kill));
  }
  player.checkpoint("the counter is full", "Hoàn thành");
  // Read before handing in, because the reward is checked as a difference: 250 silver before must
  // become 350.
  const uint32_t silver = mainPlayer().m_mainUserData.silver;
  handIn(player);
  player.checkSoon("the reward", [&] {
    return !hasQuest(kBoarQuest) && mainPlayer().m_mainUserData.silver == silver + 100;
  });
  // Left unfinished on purpose for the scenario: journal() looks for this quest after the next
  // login.
  accept(player, "Nanh lợn rừng");
}

void firstQuests(Player& player) {
  inTown(player);
  inTheField(player);
}

void journal(Player& player) {
  player.checkpoint("a quest lasts over a new login", "[Chính] Nanh lợn rừng");
  player.tell(textf("quest LạcHà %u", kHerbQuest));
  player.tell("quest LạcHà 20612");
  // Pays for the flight at the end of this method, whose question asks for one such item.
  player.tell(textf("give LạcHà %u 1", realm::item::Dragonfly));
  player.tap("Quests");
  player.tap("Nanh lợn rừng");
  player.checkpoint("journal", "Hủy nhiệm vụ");

  player.tap("Phụ tuyến");
  player.tap("Nhân sâm cho Dược sư");
  player.tap("Hủy nhiệm vụ");
  player.checkpoint("the question before abandoning", "Xác nhận hủy nhiệm vụ?");
  player.tap("Đồng ý");
  player.checkSoon("the quest is abandoned", [] { return !hasQuest(kHerbQuest); });

  player.tap("Hàng ngày");
  player.waitFor("quest-guide", 1);
  player.checkpoint("daily activities", "Máy chủ này chưa có hoạt động này");
  player.scrollTo("Huấn luyện Tân Thủ");
  player.tap("Huấn luyện Tân Thủ");
  player.checkpoint("a running daily quest", "Bài tập hôm nay");

  player.tap("thành - Võ sư");
  player.checkpoint("the question before flying", "Dùng 1 Chuồn chuồn tre");
  player.tap("Đồng ý");
  // The map's name alone is not enough. The search for the NPC that follows needs the map to be on
  // screen.
  player.checkSoon("the journal's link flies to town",
                   [] { return gameScene().m_mapFileName == realm::kTown && gameScene().isMapShown(); });
  const Vec2 distance = nearestFigure(player, "Võ sư").getMapGrid() - ownCell();
  // Each axis is compared by itself, so an offset of (2, -1) cells passes and (3, 0) fails.
  player.check("and to the quest's NPC", std::abs(distance.x) <= 2 && std::abs(distance.y) <= 2);
}

// Options whose requests the server answers only with items and chat lines.
void plainRequests(Player& player) {
  constexpr char kPage[] = "Chuyện trong quán";
  goToNpc(player, realm::npc::Cook, "Đầu bếp");
  askNpc(player, realm::npc::Cook, {kPage, "Nhận bánh"});
  player.checkSoon("a gift from an NPC", [&] {
    return std::stoi(player.tell(textf("owned LạcHà %u", realm::item::RiceCake))) == 3;
  });
  // The same option a second time, in the dialogue that is still open, must bring a refusal
  // instead of more cakes.
  player.tap("Nhận bánh");
  player.checkpoint("it is given only once", "đã nhận phần quà này");
  player.tap("Hỏi chuyện cưới xin");
  player.see("Bà mối đi vắng");
}

void lastOfTheChain(Player& player) {
  player.tell(textf("give LạcHà %u 3", realm::item::IronOre));
  player.tell("quest LạcHà 8");
  goToNpc(player, realm::npc::Smith, "Thợ rèn");
  askNpc(player, realm::npc::Smith, {"Rèn trang bị"});
  // One tap for each of the three ores given above.
  for (int ore = 0; ore < 3; ++ore) player.tap("plus-0");
  player.tap("make");
  player.checkpoint("a forged blade fulfils the quest", "Đao thép 1/1");
  player.tap("close");
  goToNpc(player, realm::npc::Elder, "Trưởng làng");
  askNpc(player, realm::npc::Elder, {"đã xong", "Nhận thưởng"});
  player.checkSoon("the chain's last reward", [&] {
    return std::stoi(player.tell(textf("owned LạcHà %u", realm::item::SmallBag))) == 1;
  });
}

void secondVisit(Player& player) {
  journal(player);
  plainRequests(player);
  lastOfTheChain(player);
}

const Scenario kQuests{47,
                       "quest",
                       {inGame(firstQuests, {.preset = "beginner", .window = k16By10}),
                        inGame(secondVisit, {.preset = "", .window = k21By9})}};

}  // namespace
}  // namespace tour
