/*
 * Shows the regions of an ini file, unfolds them into servers and connects to the account server
 * of the one tapped. init loads m_servers and adds a row per region; unfold adds the server rows,
 * whose clicks reach selServerCallBack. That checks the version and the files, keeps the choice in
 * members and starts m_connecting, which update polls until connected gets the result. Only a
 * success writes the choice to m_ClientChoices and opens the account scene. While m_connecting
 * holds a value, further choices are refused.
 */
#include "older/windows/login/KuiSelserver.h"

#include "core/files/dataChecksum.h"
#include "core/settings/ListCount.h"
#include "gui/kit/DoubleClick.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/Klogin.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kAccount[] = "accinfo.ini", kInfo[] = "info";
constexpr char kVersionFile[] = "\\Settings\\Ver\\Xfsvervq.ini";
constexpr char kAcceptedMarks[] = "SONG TRUC 1";  // of the data; one that names none counts as accepted
constexpr char kServer[] = "\\ui\\selserver\\btn_bg.spr";
constexpr Size kRegionRow{280, 40}, kServerRow{200, 30};
// Used for a server without a _mapid entry.
constexpr int kUsualMap = 53;

// "" if it can't be read.
std::string plainText(const char* scrambled) {
  // Both callers take the empty string as a reason to refuse, so an unreadable mark or address
  // never gets further.
  char text[64] = "";
  return dataChecksum::SimplyDecrypt(text, scrambled) > 0 ? text : "";
}

}  // namespace

// A region's row in the list. An empty servers vector is how unfold knows that the region is
// folded; the pointers are weak because the rows belong to the list.
struct KuiSelserver::Region : Button {
  int number = 0;                      // counted from 1
  std::vector<WeakPtr<Node>> servers;  // while it is unfolded
};

Scene* KuiSelserver::scene() { return sceneOf<KuiSelserver>(); }
Scene* KuiSelserver::accountScene() { return Klogin::scene(); }

bool KuiSelserver::init() {
  if (!LoginScene::init(kFirst)) return false;
  Sprite* const frame = Sprite::create("ui/selserverbox.png");
  // Without the picture a fixed size keeps the layout below usable.
  if (frame->size().width == 0) frame->setSize({510, 400});
  add(frame, middle() - Vec2{0, 40}, 2);
  const Size board = frame->size();
  Sprite* const title = Sprite::create("ui/selserver.png");
  frame->add(title, {board.width / 2, board.height - title->size().height / 2 - 9}, 1);
  Button* const cancel = makeKey("\\ui\\login\\btn_logout.spr", "cancel", [this] { mianCancelCallback(); });
  if (cancel) frame->add(cancel, {board.width / 2, cancel->size().height / 2 + 16}, 2);
  // The scene still opens without a list, with its title and the cancel key, which is why those
  // are made before this.
  if (!loadServers()) {
    logLine(LogLevel::Error, "login", "no list of servers: update10/Fsqarnivox.ini");
    return true;
  }

  constexpr float kFoot = 80, kHead = 70;  // of the frame, around the list
  // A board 500 high leaves 500 - 80 - 70 = 350 for the list; below 400 the minimum of 250
  // applies.
  m_list = ListView::create({kRegionRow.width, std::max(board.height - kFoot - kHead, 250.f)});
  m_list->setAcross(Align::Center);
  m_list->setGap(10);
  m_list->setPosition({(board.width - kRegionRow.width) / 2, kFoot});
  frame->addChild(m_list.get(), 1);
  const int count = listCount(m_servers, "List", "RegionCount");
  for (int region = 1; region <= count; ++region) addRegion(region);
  m_list->toTop();
  addLogo();
  return true;
}

std::string KuiSelserver::textOf(int region, const char* format, int server,
                                 const std::string& fallback) const {
  char text[128] = "";
  // The file counts regions from 0 and the code from 1: region 1, server 2 and "_Title" read key
  // 2_Title in section Region_0.
  m_servers.GetString(textf("Region_%d", region - 1).c_str(), textf("%d%s", server, format).c_str(),
                      fallback.c_str(), text, sizeof text);
  return text;
}

int KuiSelserver::numberOf(int region, const char* format, int server, int fallback) const {
  // Set beforehand, so the fallback also holds if the call writes nothing.
  int number = fallback;
  m_servers.GetInteger(textf("Region_%d", region - 1).c_str(), textf("%d%s", server, format).c_str(),
                       fallback, &number);
  return number;
}

// ---- The list

void KuiSelserver::addRegion(int number) {
  char title[128] = "";
  int isOpen = 0;
  m_servers.GetString("List", textf("Region_%d", number - 1).c_str(), "", title, sizeof title);
  // A region without this entry counts as closed. It is still listed, but disabled, whereas closed
  // servers are left out.
  m_servers.GetInteger("List", textf("%d_IsOpen", number - 1).c_str(), 0, &isOpen);
  auto* const region = make<Region>();
  region->number = number;
  region->setPictures("ui/btn_sel.png", "ui/selectsv1.png");
  region->setSlices(true);
  region->setSize(kRegionRow);
  region->setTitle(title, {.size = 16, .color = kYellow, .outline = 1, .font = _language_FontPath});
  region->setEnabled(isOpen != 0);
  // Unfolding an open region folds it again, so the second click of a double click must not count.
  region->whenClicked(kit::oncePerDoubleClick([this, region] { unfold(*region); }));
  m_regions.push_back(region);
  m_list->append(region);
}

// Each server knows its region, so several may be unfolded.
void KuiSelserver::unfold(Region& region) {
  const int count = listCount(m_servers, textf("Region_%d", region.number - 1).c_str(), "Count");
  // Tapping an unfolded region, or one without servers, folds all regions and not just this one.
  if (count < 1 || !region.servers.empty()) return removeitems();
  // The row is searched for each time, as servers unfolded above it shift it: the second region is
  // at 1, but at 4 once the first shows three servers. The search ends because addRegion put every
  // region in the list.
  int place = 0;
  while (m_list->row(place) != &region) ++place;
  for (int server = 0; server < count; ++server) {
    // Skipping leaves a gap in the numbers, so the row passes on the server's number in the file
    // and not its place on the screen.
    if (!numberOf(region.number, "_IsOpen", server)) continue;
    Button* const row = Button::create(sprFrame(kServer, 0), sprFrame(kServer, 1));
    row->setSlices(true);
    row->setSize(kServerRow);
    row->setTitle(textOf(region.number, "_Title", server, coreText("G_TEXT_DATA_ERROR")),
                  {.size = 14, .outline = 1, .font = _language_FontPath});
    const int mapId = numberOf(region.number, "_mapid", server, kUsualMap);
    row->whenClicked(
        [this, number = region.number, server, mapId] { selServerCallBack(number, server, mapId); });
    // Increasing first puts the servers right below their region in the order of the file: for a
    // region at 4 they go to 5, 6 and so on.
    m_list->insert(++place, row);
    region.servers.emplace_back(row);
  }
  // With all servers closed nothing was added and the region still counts as folded.
  if (!region.servers.empty()) m_list->scrollTo(*region.servers.front());
}

void KuiSelserver::removeitems() {
  for (Region* const region : m_regions) {
    for (const WeakPtr<Node>& server : region->servers)
      if (server) server->removeFromParent();
    // Clearing also marks the region as folded, so the next tap unfolds it.
    region->servers.clear();
  }
}

// ---- Choosing

bool KuiSelserver::isVersionAccepted() {
  KIniFile file;
  char mark[64] = "";
  // A missing file refuses, while a file without the entry is accepted.
  if (!file.Load(kVersionFile)) return false;
  if (!file.GetString("CilentVer", "mobilemak", "", mark, sizeof mark)) return true;
  const std::string own = plainText(mark);
  // The mark may be any part of the accepted text: "TRUC" is found at 5. The test for empty is
  // needed because an empty string is found in every text.
  return !own.empty() && std::string_view(kAcceptedMarks).find(own) != std::string::npos;
}

void KuiSelserver::selServerCallBack(int region, int server, int mapId) {
  if (m_connecting) return sayAgain();
  if (!isVersionAccepted()) return sayKey("G_TEXT_WRONG_VERSION");
  KIniFile packs;
  if (!nAcclient) return sayKey(withoutServer());
  // Loaded only to see that the list of packs is there; nothing is read from it.
  if (!packs.Load("\\data\\paklist.ini")) return sayKey(withoutPacks());
  // Both forms are needed: the scrambled one goes into the account file, the plain one to the
  // connection.
  const std::string scrambled = textOf(region, "_Address", server), address = plainText(scrambled.c_str());
  if (address.empty()) return sayKey(withoutServer());
  // The result arrives in a later update, so the choice has to be kept until then.
  m_region = region;
  m_server = server;
  m_mapId = mapId;
  KIniFile file;
  // If the file can't be loaded, the choice just isn't stored and connecting goes on.
  if (file.Load(kAccount, 1)) {
    file.WriteInteger2(kInfo, "reginfo", region, server);
    file.WriteString(kInfo, "reginfoip", scrambled.c_str());
    file.Save(kAccount);
  }
  setRawText(m_ClientChoices.szAddress, address);
  // The old connection has to be closed before a new attempt starts on the same client.
  olderLogin::closeAccountServer();
  say("Đang kết nối đến máy chủ");
  m_connecting.emplace(*nAcclient, address, olderLogin::kAccountPort);
}

void KuiSelserver::update(float) {
  // Empty both when nothing is connecting and while the attempt is still undecided.
  const std::optional<bool> result = m_connecting ? m_connecting->connected() : std::nullopt;
  if (!result) return;
  // Ended before the result is handled, so after a failure the player can choose again.
  m_connecting.reset();
  connected(*result);
}

void KuiSelserver::connected(bool succeeded) {
  if (!succeeded) {
    olderLogin::closeAccountServer();
    // The list is a file of the update, which only runs at the start.
    return say(coreText(withoutServer()) + "\nNếu người khác vẫn vào được, hãy khởi động lại trò chơi.");
  }
  // nServer counts from 1 and nServerIndex from 0, as in selServerCallBack.
  m_ClientChoices.nServer = m_region;
  m_ClientChoices.nServerIndex = m_server;
  m_ClientChoices.nServerValue = m_mapId;
  setRawText(m_ClientChoices.szServerTitle,
             textOf(m_region, "_Title", m_server, coreText("G_TEXT_DATA_ERROR")));
  olderLogin::startReading(*nAcclient);
  m_bIsClientConnecting = 1;
  open(accountScene());
}

void KuiSelserver::mianCancelCallback() {
  // Without the attempt, update has no late result to act on after the player has left.
  m_connecting.reset();
  m_ClientChoices.nServer = -1;
  toStart();
}
