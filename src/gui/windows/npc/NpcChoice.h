#pragma once
// The parts from which the table of actions in NpcActions.cpp is made.
#include <functional>
#include <string>
#include <vector>

#include "gui/windows/npc/NpcAction.h"

class ZELGameGuiManager;
class ZELGuiNpcDialog;
class ZELMainPlayer;

// The option that the player chose. A copy, because an action may replace the page.
struct NpcChoice {
  ZELGuiNpcDialog& dialog;
  ZELGameGuiManager& gui;
  ZELMainPlayer* player;  // may be null
  NpcAction action;
  std::vector<std::string> params;

  int code() const { return static_cast<int>(action); }
  uint32_t number(size_t index) const;  // of a parameter; 0 if it is missing or no number

  void refuse(const char* reason) const;
  // A box whose answer has no effect. Without `buttons` it has the single default button.
  void ask(const std::string& text, const char* buttons = nullptr) const;
  void confirm(const std::string& question, const char* buttons, std::function<void()> agreed) const;
  void askForName(const char* prompt, std::function<void(const std::string&)> entered) const;
};

inline constexpr char kReceiveButtons[] = "Nhận ngay|1|Enter|Lát nữa nhận|2|Esc";
inline constexpr char kSummonButtons[] = "Nhận ngay|1|Enter|Triệu tập thêm người|2|Esc";
inline constexpr char kConfirmButtons[] = "Xác nhận|1|Enter|Hủy bỏ|2|Esc";
inline constexpr char kAgreeButtons[] = "Đồng ý|1|Enter|Hủy|2|Esc";

// The money in the bag, in copper. 0 for a null player.
uint32_t CountBagObjectsOfKind24(const ZELMainPlayer* player);

// Actions that take more than a line.
namespace npcActions {
void openShop(NpcChoice&);
void openCrafting(NpcChoice&);
void closeUnlessCrafting(NpcChoice&);
void foundGuildOrFamily(NpcChoice&);
void sendQuestCommand(NpcChoice&);
void collectProtectionFee(NpcChoice&);
void trainHorse(NpcChoice&);
void runWarOperation(NpcChoice&);
void openGoldExchange(NpcChoice&);
void offerMonthCard(NpcChoice&);
void donateToGuild(NpcChoice&);
void queryGuildFunds(NpcChoice&);
void endAlliance(NpcChoice&);
void appoint(NpcChoice&);
void collectFamilyExperience(NpcChoice&);
void collectMasterTribute(NpcChoice&);
void payApprenticeTribute(NpcChoice&);
void dismantleTemple(NpcChoice&);
void replaceTempleBricks(NpcChoice&);
void showTempleRanking(NpcChoice&);
void listOccupiers(NpcChoice&);
}  // namespace npcActions
