#pragma once
// The window in which an NPC talks: a head icon, talk text and options. The NPC's script fills it, and so do
// the lists that its options ask the server for. See README.md.
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "gui/kit/ZELGuiDialog.h"
#include "gui/windows/npc/NpcAction.h"

class KLuaScript;
class Message;

class ZELGuiNpcDialog : public ZELGuiDialog {
 public:
  using enumAction = NpcAction;
  struct stAction {
    uint32_t tag = 0;  // its index in `actions`
    enumAction action = NpcAction::Trade;
    std::vector<std::string> params;
    std::string labelText;  // only of NpcAction::Trade; the portable shop reads it
  };
  static constexpr uint32_t kPlainColor = 0xFFFFFFFF, kQuestColor = 0xFF00FF00;

  static ZELGuiNpcDialog* create() { return make<ZELGuiNpcDialog>(); }
  ZELGuiNpcDialog();
  ~ZELGuiNpcDialog() override;
  bool init();
  void close() override;  // keeps the page

  // ---- The NPC and its script
  bool SetIcon(unsigned picture);
  void SetTalkingNpc(unsigned id);
  void SetNpcScript(std::string_view text);     // shows its first page; an empty text changes nothing
  void AddDialog(const std::string& function);  // a new page, built by that function of the script
  void AddDialogEx(const std::string& function, const std::string& argument);
  void ExecuteScriptAction(const std::string& function);  // within the present page
  // Counts a call of the script with arguments of that size. False: the script has asked for more than any
  // page needs, and its calls are ignored until it returns.
  bool admitScriptCall(size_t argumentBytes);

  // ---- Filling a page. Options return their tag. NpcOptions.h adds the other kinds of options.
  void BeginAddDialog();
  void AddTalk(std::string_view text);
  int AddCloseItem(const std::string& label);
  int AddDialogItem(const std::string& label, const std::string& function);
  int AddDialogItemEx(const std::string& label, const std::string& function, const std::string& argument);
  int AddActionItem(const std::string& label, enumAction action, std::vector<std::string> params = {},
                    uint32_t color = kPlainColor);
  // So full that further text and options are dropped; those options return -1.
  bool isPageFull() const;

  void OnNpcAction(int tag);  // the player chose that option

  // ---- Replies of the server. Each replaces the page, but only while it is the awaited one.
  void ShowSeptSort(const Message& ranking);              // a stRtnSeptSort
  void ShowUnionSort(const Message& ranking);             // a stRtnUnionSort
  void ShowOccupierTongList(const Message& cities);       // a HeldCities
  void ShowOccupierSeptList(const Message& territories);  // a HeldTerritories
  void ShowCityArmyList(const Message& armies);           // a stRtnArmyListUserCmd
  void ShowArmyDetail(const Message& army);               // an ArmyDetail
  void ShowGenInfo(const Message& rank);                  // a GeneralRank
  void ShowRevenue();                                     // these three print what CCountry holds
  void ShowCountrySaveBox();
  void RefreshAllyCountryInfo();

  // ---- Prize events. These add to the present page.
  void AddGiftListByCmd(const Message& events);   // a stListGift
  void AddGiftDetailByCmd(const Message& event);  // a stDetailGift
  static int RequestGiftList();

  std::vector<stAction> actions;  // one for each option of the page
  AwaitedView awaitedView = AwaitedView::None;
  uint32_t talkingNpcId = 0;  // temporary id

  // Nothing calls these.
  void OnActionBegin() { close(); }
  void EndAddDialog() {}
  void AddWinnerListByCmd(const Message& winners);  // a stWinnerGift

 private:
  struct ObjectItem {
    int group;
    Shapes* frame;
  };

  template <class Run>
  void runScript(Run run);
  void addTalkTextSegment(const std::string& text);
  void addTalkObjectItem(int objectId, const std::string& text, const std::string& onClick, int group);
  void selectObjectItem(int group, const Shapes* frame);
  // The first form also drops what stands in round or curly brackets. Neither appends to `actions`.
  int AddButtonItemEx(const char* label, uint32_t color);
  int AddButtonItemEx(const std::string& label, uint32_t color);
  int addVerbatimOption(const std::string& label, enumAction action, std::vector<std::string> params = {});
  void appendEntry(Node* entry, float advance, float bottomMargin);
  void growTalkScrollIfNeeded(float bottomMargin);
  float entryWidth() const;
  void showIcon(Sprite* icon);
  void onOptionClicked(const Node& sender) { OnNpcAction(sender.tag()); }

  void showListPage(const std::string& text);
  void finishListPage();
  void finishGiftPage();

  std::unique_ptr<KLuaScript> script;
  bool m_scriptRunning = false;
  size_t m_scriptBudget = 0;  // bytes
  Panel* m_board = nullptr;
  Node* iconNode = nullptr;
  ScrollView* talkScroll = nullptr;
  std::vector<ObjectItem> objectItems;
  float talkCursorY = 197;  // top edge of the next entry, in the scroll view's inner node
  int nextOptionTag = 0;
  int m_entryCount = 0;
  std::set<std::string> m_optionWords;
};
