#pragma once
// The window manager of the game screen. Main thread only, except `showToast`. A new window needs no edit
// here: README.md shows how it opens itself.
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/engine.h"
#include "gui/kit/ZOrder.h"
#include "model/chat/ChatMessage.h"

struct _Object;
struct _ObjectBase;
struct stObjectLocation;
class CChatChannel;
class ZELGuiAntiDareCountry;
class ZELGuiApplyConn;
class ZELGuiAutoAttack;
class ZELGuiBallot;
class ZELGuiBikeDlg;
class ZELGuiChangeCountry;
class ZELGuiChangeWarField;
class ZELGuiCharacterProperty;
class ZELGuiChat;
class ZELGuiChenghaoDlg;
class ZELGuiClearPointDlg;
class ZELGuiCountryWarQuery;
class ZELGuiCowrybox;
class ZELGuiCreateArmy;
class ZELGuiInputBox;
class ZELGuiItem;
class ZELGuiKingSelectDialog;
class ZELGuiLookChange;
class ZELGuiMain;
class ZELGuiMaxMap;
class ZELGuiMessageBox;
class ZELGuiMiniMap;
class ZELGuiMoneyInputBox;
class ZELGuiMount;
class ZELGuiNearby;
class ZELGuiNpcDialog;
class ZELGuiNpcMake;
class ZELGuiNpcTrade;
class ZELGuiOthersShopDialog;
class ZELGuiPackage;
class ZELGuiPortableShop;
class ZELGuiProgressBarDlg;
class ZELGuiQuestVipGameDlg;
class ZELGuiRecvMailDialog;
class ZELGuiSafeGameDlg;
class ZELGuiSavingBoxDialog;
class ZELGuiSelectDialog;
class ZELGuiSendMailDialog;
class ZELGuiSettings;
class ZELGuiShopDialog;
class ZELGuiSkillTree;
class ZELGuiTaiMiaoTopDialog;
class ZELGuiTaskDialog;
class ZELGuiTeam;
class ZELGuiTopDialog;
class ZELGuiTrade;
class ZELGuiUnoinPower;
class ZELGuiWorldConn;

enum COUNTRYLIST_USAGE : int { COUNTRYLIST_ANTI_DARE = 0, COUNTRYLIST_ALLY = 1 };
enum ZEL_PROGRESSBAR_TYPE : int { PROGRESSBAR_DISMANTLE = 0, PROGRESSBAR_REPLACE = 1 };

enum class WindowParent { None, GameScene, RunningScene };

struct WindowPlace {
  WindowParent parent = WindowParent::GameScene;
  int z =
      zorder::kNext;  // a value below `zorder::kCounterLimit` is a minimum: the next z-order wins if higher
  int slot = 0;       // tells several windows of one class apart
  int tag = -1;
};

class ZELGameGuiManager {
 public:
  static constexpr int kBagTag = 17;

  static ZELGameGuiManager* getInstance();
  static ZELGameGuiManager* existingInstance();  // null instead of a new one; for destructors and `onExit`
  static void destroyInstance();                 // releases every window

  // ---- The windows, by class and slot

  // Null if there is none. A kept window also exists while it is closed: ask `parent()` or `isVisible()`.
  template <class W>
  W* window(int slot = 0) const {
    return static_cast<W*>(findWindow({&kClassKey<W>, slot}));
  }
  // The manager owns the window, so it survives being closed. Returns the argument.
  template <class W>
  W* keepWindow(W* window, int slot = 0) {
    storeWindow({&kClassKey<W>, slot}, {window, window, window});
    return window;
  }
  // The window belongs to its parent alone; `window<W>()` turns null by itself when it closes.
  template <class W>
  W* watchWindow(W* window, int slot = 0) {
    storeWindow({&kClassKey<W>, slot}, {nullptr, window, window});
    return window;
  }
  // Drops the manager's reference; the window stays where it is.
  template <class W>
  void forgetWindow(int slot = 0) {
    m_windows.erase({&kClassKey<W>, slot});
  }
  // Removes the window from its parent and forgets it.
  template <class W>
  void removeWindow(int slot = 0) {
    if (W* const open = window<W>(slot)) open->removeFromParent();
    forgetWindow<W>(slot);
  }
  // Creates the window once with `W::create(arguments...)`, keeps it, and attaches it if it has no parent.
  template <class W, class... A>
  W* openWindow(const WindowPlace& place = {}, A&&... arguments) {
    W* open = window<W>(place.slot);
    if (!open) open = keepWindow(W::create(std::forward<A>(arguments)...), place.slot);
    attach(open, place);
    return open;
  }
  // Removes the current window, then creates and attaches a new one that is not kept.
  template <class W, class... A>
  W* replaceWindow(const WindowPlace& place = {}, A&&... arguments) {
    removeWindow<W>(place.slot);
    W* const fresh = watchWindow(W::create(std::forward<A>(arguments)...), place.slot);
    attach(fresh, place);
    return fresh;
  }
  // Does nothing if the node is null or has a parent, or if the wanted parent doesn't exist.
  static void attach(Node*, const WindowPlace& = {});
  static void raise(Node* node) { zorder::raise(node); }
  static Node* gameScene();  // null outside the game

  // ---- Openers, each defined next to its window. MissingWindows.h has those of windows that don't exist.

  // HUD and maps
  ZELGuiMain* AddMain();
  ZELGuiMiniMap* AddMiniMap();
  ZELGuiMaxMap* AddMaxMap();
  ZELGuiNearby* AddNearbyPanel();
  ZELGuiBikeDlg* AddBike();
  ZELGuiSettings* AddSettingsDlg();
  ZELGuiAutoAttack* AddAutoAttackDlg(bool open);
  void AddTaskTimeMessage(uint32_t id, const std::string& text, uint32_t seconds);
  void RemoveTaskTimeMessage(uint32_t id);

  // Items and character
  ZELGuiItem* AddItem();  // the caller attaches it, with `kBagTag`
  ZELGuiCowrybox* AddCowrybox();
  ZELGuiCharacterProperty* AddCharacterProperty(bool unused = false);
  ZELGuiClearPointDlg* AddClearPointDlg();
  ZELGuiChenghaoDlg* AddChenghao();
  ZELGuiLookChange* AddHairDlg();      // slot 0
  ZELGuiLookChange* AddHeadListDlg();  // slot 1
  ZELGuiMount* AddMount();

  // Trade, crafting and mail
  ZELGuiTrade* AddTrade();
  ZELGuiShopDialog* AddShop(bool show);
  ZELGuiOthersShopDialog* AddOthersShop(bool show);
  ZELGuiNpcTrade* AddNpcTrade(unsigned repair);
  ZELGuiPortableShop* AddPortableShop();
  void OpenPortableShop();
  bool OpenPortableShopFrom(ZELGuiNpcDialog*);
  bool IsPortableShopPending() const;
  void setPortableShopPending(bool pending);
  ZELGuiSavingBoxDialog* AddSavingBoxDlg();
  ZELGuiNpcMake* AddNpcMake(uint8_t type);
  ZELGuiRecvMailDialog* AddRecvMailDlg(bool show);
  ZELGuiSendMailDialog* AddSendMailDlg(bool show);
  bool IsRecvMailDlgVisible() const;

  // Team, guild and country
  ZELGuiTeam* AddTeam();
  ZELGuiWorldConn* AddWorldConn(CChatChannel* unused = nullptr);
  ZELGuiUnoinPower* AddUnoinPowerDialog(const char* unused = nullptr);
  ZELGuiApplyConn* AddApplyConn();
  ZELGuiBallot* AddBallot(int kind);
  ZELGuiChangeCountry* AddChangeCountryDialog();
  ZELGuiChangeWarField* AddChangeWarFieldDialog();  // slot 0
  ZELGuiChangeWarField* AddChoiceWarFieldDialog();  // slot 1
  ZELGuiAntiDareCountry* AddAntiDareCountryDlg(COUNTRYLIST_USAGE);
  ZELGuiCountryWarQuery* AddCountryWarQueryDialog();
  ZELGuiCreateArmy* AddCreateArmy();
  ZELGuiKingSelectDialog* AddKingSelectDlg(bool visible);

  // NPCs, quests, rankings and asset protection
  ZELGuiNpcDialog* AddNpcDialog();
  ZELGuiTaskDialog* AddTaskDialog();
  ZELGuiQuestVipGameDlg* AddQuestVipGame();
  bool IsQuestVipGameVisible() const;
  void CloseQuestVipGame();
  ZELGuiTopDialog* AddTopDialog();
  ZELGuiTaiMiaoTopDialog* AddTaiMiaoTopDialog();
  ZELGuiProgressBarDlg* AddDlgProgressBar(ZEL_PROGRESSBAR_TYPE);   // slot 0
  ZELGuiProgressBarDlg* AddDlg2ProgressBar(ZEL_PROGRESSBAR_TYPE);  // slot 1
  ZELGuiSafeGameDlg* AddSafeGame();

  // ---- Boxes (popups/). The forms with an id and a parameter ignore both and have no callback.

  // Answers the player: it replaces the open box. For what comes by itself, see popups/Question.h.
  // `buttons` is like "Đồng ý|1|Enter|Hủy|2|Esc"; null gives "OK". Null outside the game.
  ZELGuiMessageBox* AddMessageBox(const std::string& text, std::function<void(int id)> onButton = {},
                                  const char* buttons = nullptr, bool dim = true);
  ZELGuiMessageBox* AddMessageBox(const std::string& text, int id, void* parameter,
                                  const char* buttons = nullptr, bool dim = true);
  ZELGuiInputBox* AddInputBox(const std::string& prompt, std::function<void(const std::string&)> onConfirm,
                              int maxLength);
  ZELGuiInputBox* AddInputBox(const std::string& prompt, int id, void* parameter);
  ZELGuiMoneyInputBox* AddMoneyInputBox(const std::string& prompt, int requestId, void* parameter = nullptr);
  ZELGuiSelectDialog* AddSelectDlg(bool visible);

  // ---- Notices. Colors are 0xRRGGBB; the top byte is ignored and 0 is the default.

  static void showToast(const std::string& text, unsigned color = 0);  // any thread
  // Whether a message can carry a typed text of that length; if not, the player is told.
  static bool checkTextLength(std::string_view text, size_t maxBytes);
  static void AddClientTaskMessage(const std::string& text, unsigned color = 0) { showToast(text, color); }
  static void AddServerSystemMessage(const std::string& text, unsigned color = 0);  // the scrolling line
  static const char* getNotificationBMFont(unsigned color, float& size);

  // ---- Chat (chat/ChatRouting.cpp)

  // `skipWindow`: the line goes to the HUD's mini chat only. An empty `displayName` means the sender's name.
  void onChatMessageReceived(uint32_t type, uint32_t code, uint32_t titleForm, const std::string& senderName,
                             const std::string& text, const std::vector<ChatItemLink>& links = {},
                             const std::string& displayName = "", uint32_t senderId = 0,
                             bool skipWindow = false);
  void AddClientSystemMessage(const std::string& text);
  static void tellPlayer(const std::string& text);  // a chat line, and a toast above the open windows
  void addMiniChatMessageOnly(uint32_t type, uint32_t code, const std::string& text);
  void showChatPanel(bool show);
  static ChatDisplayInfo getChatDisplayInfo(uint32_t code, uint32_t titleForm);
  static uint32_t resolvePlayerTempID(const std::string& name);  // 0: unknown

  // ---- Shared widgets (SharedWidgets.cpp)

  static Panel* loadXMLDialog(const std::string& file);  // null: missing or no layout
  static RichText* createMoneyRichText(uint32_t amount, const std::string& fontName, int fontSize);
  static std::string formatMoneyString(uint32_t amount);
  static Button* createCommonButton(const std::string& title);
  static float commonButtonWidth(const Button*);
  static float twoButtonRowMinWidth(const Button* a, const Button* b);
  static void placeTwoButtonRow(Button* a, Button* b, float rowWidth, float y);
  static float tipPanelMaxHeight();
  static LayerColor* buildItemTipPanel(Node* tooltip, const std::vector<Button*>& buttons);
  // `reserve`: points kept free below the tooltip.
  static void relayoutItemTipPanel(LayerColor* panel, Node* tooltip, const std::vector<Button*>& buttons,
                                   float reserve = 0);
  static void setupInputField(TextField*, LayerColor* background, const Size& touchSize);

  // ---- Bag cells, stacking and splitting (items/)

  static bool findFreeMainBagCell(int& x, int& y);
  static int collectFreeMainBagCells(int count, std::vector<std::pair<int, int>>& cells);
  static void containerGrid(uint32_t table, int& columns, int& rows);
  static bool findFreeContainerCell(uint32_t table, int columns, int rows, int& x, int& y);
  static bool hasItemsInSubPackage(uint64_t table);
  static bool canSellItem(const _Object& item, const _ObjectBase* base, std::string& message);
  static int stackSameItems(uint32_t baseId);
  static bool splitItemToFreeCell(const _Object& item, uint32_t count);
  static bool sendSplitItem(const _Object& item, const stObjectLocation& to, uint32_t count);
  static void showSplitDialog(const _Object& item);

  // ---- Operations of the older interface, which have nothing to do here

  ZELGameGuiManager* Init() { return this; }
  ZELGameGuiManager* Release() { return this; }

  // Nothing calls these.
  static int getNextZOrder() { return zorder::next(); }
  ZELGuiPackage* AddPackage1(uint32_t table);  // slot 0
  ZELGuiPackage* AddPackage2(uint32_t table);  // slot 1
  int AddUserInfo(uint32_t unused = 0);
  static std::string sanitizeServerMessage(const std::string& text);
  // Writes the chosen number, which may be 0, into the field. `maxValue` 0: what the field's length allows.
  static void openNumberPad(TextField*, const std::string& title, const std::string& hint,
                            uint32_t maxValue = 0, bool withMaxButton = false);
  static bool isSubPackageItem(const _Object& item, const _ObjectBase* base = nullptr);
  static uint32_t itemMaxCount(const _Object& item);
  static bool canStackItem(const _Object& item);
  static bool canMergeInto(const _Object& source, const _Object& target);
  static int stackAllBagItems();
  ZELGameGuiManager* CloseAllModalDialog() { return this; }
  ZELGameGuiManager* CloseAll1_15TypeWnd() { return this; }

 private:
  // The address of this variable identifies a class, also one that is only declared.
  template <class W>
  static inline char kClassKey = 0;
  using WindowKey = std::pair<const void*, int>;
  struct WindowEntry {
    RefPtr<Ref> owner;  // null if the window is only watched
    WeakPtr<Ref> alive;
    void* window = nullptr;
  };

  void* findWindow(const WindowKey&) const;
  void storeWindow(const WindowKey&, WindowEntry);

  std::map<WindowKey, WindowEntry> m_windows;
  bool m_portableShopPending = false;
  int64_t m_portableShopAskedMs = 0;
};

inline ZELGameGuiManager& windows() { return *ZELGameGuiManager::getInstance(); }
