/*
 * Shows the start screen while a worker thread brings the data up to date. Each init() prepares
 * the folder and the labels, gets a downloader, and then starts the worker and the frame updates.
 * Each frame reads the state and the counts of files, and shows progress or a delayed warning.
 * Once everything is verified it calls loadSuccess() a single time. The base layer leads to the
 * older login, while the derived one first drops data read before the update and then opens the
 * newer login.
 */
#include "app/KUpdateLayer.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "app/DeviceInfo.h"
#include "app/GameApplication.h"
#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/files/dataChecksum.h"
#include "core/packs/KImageStore2.h"
#include "core/settings/KIniFile.h"
#include "core/settings/Settings.h"
#include "core/text/CXmlStream.h"
#include "core/text/Translate.h"
#include "engine/base/Async.h"
#include "engine/base/LocalTime.h"
#include "engine/picture/CoveringPicture.h"
#include "gui/kit/ZELBottomProgressBar.h"
#include "login/ZELLoginScene.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/shell/ClientValues.h"
#include "res/ResFile.h"
#include "res/tables/ZELPropertyManager.h"

namespace {

constexpr int kUnknownTotal = 1000;  // until the list has arrived
// Half a second at the 60 frames per second that the launch sets.
constexpr int kWarningFrames = 30;   // delay between a failure and its message
constexpr int kBoxZ = 5, kBoxTag = 57;
constexpr int kOldestAndroid = 25;

std::string textOfKey(const char* key) {
  const char* const text = CXmlStream::GetStringByKeyFromFile(language_mobile.c_str(), key);
  return text ? text : "";
}

// The result has to end in "/", because file names are appended to it directly. The device's path
// gets one here.
std::string storagePath() {
  const std::string path = app().device.ask<std::string>("getStoragePath").value_or("");
  return path.empty() ? app().files.writableFolder() : path + "/";
}

// A problem of this machine that the update fails with, or "": the network isn't to blame.
std::string localProblem(const std::string& folder, double neededSpace) {
  // Write access is tested before space. If the free space can't be determined, the disk isn't
  // blamed and the caller falls back to its own text.
  if (access(folder.c_str(), W_OK) != 0) return "Không ghi được vào thư mục của trò chơi:\n" + folder;
  std::error_code unknown;
  const auto disk = std::filesystem::space(folder, unknown);
  if (unknown || static_cast<double>(disk.available) >= neededSpace) return "";
  // Rounded up, so that the number shown is never too small: 1,600,000 bytes are about 1.53 MB and
  // are shown as 2.
  return "Ổ đĩa đã đầy. Vui lòng giải phóng dung lượng cho thư mục:\n" + folder +
         textf("\nCần ít nhất %.0f MB trống.", std::ceil(neededSpace / (1 << 20)));
}

// Servers with a valid certificate are refused when the clock is wrong.
std::string machineTime() {
  return "\nNgày giờ của máy cũng phải đúng: " +
         engine::localTime(app().clock.wallMs() / 1000, "%H:%M, %d/%m/%Y");
}

// The update host named in the data. The update itself uses the address from the settings.
std::string packageAddress() {
  char address[64] = "";
  KIniFile file;
  if (file.Load("\\data\\package.ini"))
    file.GetString("Package", "down", "", address, sizeof address);
  else
    TextBuffer(address).set(settings().packageAddress);
  char plain[64] = "";
  dataChecksum::SimplyDecrypt(plain, address);
  return textf("https://%s/", plain);
}

void setGlobals(const std::string& storage) {
  __pSound = &app().audio;
  m_SDcardDirPath = storage;
  // Cuts at the last "/", so "/sdcard/game/" becomes "/sdcard/game". A path without the closing
  // "/" would lose its last folder.
  m_SDcardDirPathNoLine = storage.substr(0, storage.rfind('/'));
  __FontSize = 14;
  _clientRunVer = 2;
  _clientlanguage = 2;
  __sound_model = 0;
  curMobileKey = settings().clientKey;
  _ui_store_model = 0;
  KIniFile account;
  if (account.Load("accinfo.ini")) account.GetInteger("gameset", "showmodel", 0, &_ui_store_model);
  language_mobile = "string_vn.xml";
  _language_FontPath = _language_FontPath2 = "fonts/simli.ttf";
  m_bIsClientConnecting = 0;
  visibleSize = winsize = _pixeSize = app().screen.visibleSize();
  origin = app().screen.visibleOrigin();
  nisgetinfo = true;
}

}  // namespace

// ---- The thread

void KUpdateLayer::startload() {
  // A second call while a worker is held does nothing, so two never write to the same folder from
  // this layer. The worker uses this object, which therefore has to outlive it.
  if (m_worker.valid()) return;
  m_worker = engine::runAsync([this] { Run(); });
}

void KUpdateLayer::stopWorker() {
  if (!m_worker.valid()) return;
  // The flag goes up before the wait, or the wait could last as long as the whole download. It is
  // cleared afterwards so that the downloader can be used again by a later startload().
  m_downloader->stop = true;
  m_worker = {};  // waits until it has ended
  m_downloader->stop = false;
}

// ---- The data's folder

void KUpdateLayer::creatDownloadDir(const std::string& name) { app().files.makeFolder(m_folder + name); }
bool KUpdateLayer::isFileExist(const std::string& name) const { return app().files.exists(m_folder + name); }

void KUpdateLayer::copyData(const std::string& name) {
  // A file already in the folder is kept, as it may be newer than the packaged one. An unreadable
  // or empty source writes nothing, so no empty file can block a later copy.
  if (isFileExist(name)) return;
  const auto bytes = app().files.read(name);
  if (bytes && !bytes->empty()) app().files.write(m_folder + name, *bytes);
}

// ---- The screen

void KUpdateLayer::showBackground(bool blackIfMissing) {
  const Size visible = app().screen.visibleSize();
  // The first frame waits for this picture, so it gets no more pixels than the window has.
  constexpr char kPicture[] = "bg_zel.jpg";
  const auto file = app().files.read(kPicture);
  auto pixels = file ? engine::decodeCovering(*file, app().screen.frameSize()) : std::nullopt;
  Sprite* const picture = pixels ? Sprite::create(Texture::create(std::move(*pixels)))
                                 : Sprite::create(kPicture);  // empty; the log says what is wrong
  const Size own = picture->size();
  if (own.width > 0 && own.height > 0) {
    // The larger ratio makes the picture cover the window, with the excess running over the edges.
    // A 1000 x 500 picture in 1072 x 603 has ratios of 1.072 and 1.206; it is scaled by 1.206 and
    // is 1206 wide.
    picture->setScale(std::max(visible.width / own.width, visible.height / own.height));
    add(picture, app().screen.visibleOrigin() + Vec2{visible.width, visible.height} / 2);
  } else if (blackIfMissing) {
    addChild(LayerColor::create({0, 0, 0}));
  }
}

Label* KUpdateLayer::addLine(const std::string& text, float size, float y) {
  const float middle = app().screen.visibleOrigin().x + app().screen.visibleSize().width / 2;
  return add(Label::create(text, {.size = size, .font = _language_FontPath}), {middle, y}, 2);
}

float KUpdateLayer::GetPercentDownload() const {
  // Each count is read once, so that the test for zero and the division use the same total even if
  // the worker changes it meanwhile.
  const int total = m_total, verified = m_verified;
  if (total == 0) return 100;
  // The file under way counts as a fraction: with 2 of 8 verified and the third half loaded, the
  // result is 2.5 / 8, or 31.25 percent.
  const float ofThisFile = m_state == Fetching && m_downloader ? m_downloader->percent / 100 : 0;
  return std::min((static_cast<float>(verified) + ofThisFile) / static_cast<float>(total) * 100, 100.f);
}

void KUpdateLayer::showProgress() {
  const float percent = GetPercentDownload();
  if (m_progress) m_progress->setPercent(percent);
  constexpr int kWaits = -2;  // in place of a percentage
  const int whole = m_state == Waiting ? kWaits : static_cast<int>(percent);
  // Outside a download -1 stands for no file and leaves out the part in brackets.
  const int ofFile = m_state == Fetching ? static_cast<int>(m_downloader->percent) : -1;
  if (whole == m_shownPercent && ofFile == m_shownOfFile) return;  // the text is read from a file
  m_shownPercent = whole;
  m_shownOfFile = ofFile;
  if (whole == kWaits) return m_percentLabel->setText("Trò chơi đang được cập nhật ở một cửa sổ khác.");
  const char* const text =
      CXmlStream::GetStringByKeyFromFile_old(language_mobile.c_str(), "CLIENT_UI_LOADING_12");
  m_percentLabel->setText(textf("%s: %d%%", text ? text : "Đang tải dữ liệu", whole) +
                          (ofFile < 0 ? "" : textf(" (tệp này: %d%%)", ofFile)));
}

// Doesn't open a second warning while one is open.
void KUpdateLayer::showWarning(const char* key) {
  // Counts frames in a row, since update() sets the counter back once the failure is over. A brief
  // failure therefore shows nothing, while a lasting one brings the box back about half a second
  // after it is closed.
  if (++m_warningFrames < kWarningFrames) return;
  m_warningFrames = 0;
  if (child(kBoxTag)) return;
  std::string text =
      localProblem(m_folder, m_downloader ? m_downloader->neededSpace.load() : downloadFile::kSpareSpace);
  for (Label* line : {m_waitLabel, m_percentLabel})
    if (line) line->setVisible(false);
  // The text of the failure is used only if this machine isn't the cause. The hint about the clock
  // is added just for an unreachable server.
  if (text.empty()) text = textOfKey(key) + (m_state == NoServer ? machineTime() : "");
  addChild(KuiWarnInfo::ccMessageBox_new(text, "", KuiWarnInfo::ClosesOnTouch, 0, 0), kBoxZ, kBoxTag);
}

void KUpdateLayer::update(float) {
  if (!nisgetinfo) return;
  if (!m_downloader) return showWarning("CLIENT_UI_WARNING_1");
  // Copied once, so that the choice of warning and the test for the end of the update see the same
  // state.
  const int state = m_state;
  switch (state) {
    case Unreadable: return showWarning("CLIENT_UI_WARNING_4");
    case Refused: return showWarning("CLIENT_UI_WARNING_3");
    case NoServer: return showWarning("CLIENT_UI_WARNING_2");
    default: break;
  }
  m_warningFrames = 0;
  showProgress();
  // Both the state and the count have to be complete. With a total of 0, clearing the count
  // doesn't prevent a second pass, as 0 < 0 is false; m_done does.
  if (state != UpToDate || m_done || m_verified < m_total) return;
  m_verified = 0;
  m_done = true;
  loadSuccess();
}

// ---- The older start screen

bool KUpdateLayer::init() {
  if (!Layer::init()) return false;
  const Size visible = app().screen.visibleSize();
  const Vec2 corner = app().screen.visibleOrigin();
  m_folder = storagePath();
  m_total = kUnknownTotal;
  showBackground(true);

  const char* const device = sizeof(void*) == 8 ? "client:arm64" : "client:armeabi";
  Label* const about = Label::create(textf("%s sdk:%d", device, DeviceInfo::getOSVersion()), {.size = 14});
  setNotificationNode(about, {corner.x + about->size().width / 2 + 100, corner.y + visible.height - 20});

  const Vec2 bar{corner.x + visible.width / 2, corner.y + 10};
  add(Sprite::create("loadingStart.png"), bar, 1);
  m_progress = add(Gauge::create(Sprite::create("loadingEnd.png")), bar, 2);
  m_progress->setPercent(0);
  m_waitLabel = addLine(textOfKey("CLIENT_UI_WARNING_5"), 16, corner.y + 50);
  m_percentLabel = addLine("0%", 16, corner.y + 30);

  // Has to precede startUpdates(), since update() treats a missing downloader as a failure and
  // counts towards a warning.
  m_downloader = downloadFile::GetInst(settings().olderUpdateAddress, m_folder);
  startload();
  startUpdates();
  return true;
}

void KUpdateLayer::loadSuccess() {
  UiSoundLoadSetting();
  app().scenes.replace(Klogin_f::scene());
}

// ---- The start screen

bool KUpdateLayerVN::init() {
  if (!Layer::init()) return false;
  m_folder = storagePath();
  // Comes before any label is made: addLine() takes its font and textOfKey() its language file
  // from these globals.
  setGlobals(m_folder);
  initDownloadDir();
  // A total of 0 would read as 100 percent, so a placeholder stands in. The two local steps below
  // make 2 of 1000, which still shows as 0 percent.
  m_total = kUnknownTotal;
  m_verified = 0;
  copyData("package.ini");
  ++m_verified;
  showBackground(false);

  m_ImageStore.Init();
  ++m_verified;
  const ZELBottomProgressBar bar = ZELBottomProgressBar::build(this, 2);
  m_progress = bar.progress;
  const float lowest = bar.top + ZELBottomProgressBar::kTextGap;
  m_waitLabel = addLine("Vui lòng chờ trong giây lát.", 18, lowest);
  m_percentLabel = addLine("0%", 18, lowest + 20);

  m_downloader = downloadFile::GetInst(packageAddress(), m_folder);
  startload();
  startUpdates();
  const std::string version = textOfKey("CLIENT_UI_PHIENBAN");
  // A missing text gives version 1, while a text that doesn't start with a number gives 0.
  curMobileVer = version.empty() ? 1 : std::atoi(version.c_str());
  return true;
}

void KUpdateLayerVN::loadSuccess() {
  // An unknown API level is -1, which is below the limit too, so it also ends in this message
  // instead of the login.
  if (DeviceInfo::getOSVersion() < kOldestAndroid) {
    addChild(
        KuiWarnInfoVN::ccMessageBox_new("Bạn cần cập nhật Thiết bị của bạn lên phiên bản Android 7.1 mới có "
                                        "thể vào game !",
                                        "", KuiWarnInfo::EndsApp, 0, 0),
        kBoxZ, kBoxTag);
    return;
  }
  // Data that was read before the update may be outdated, or may have been missing.
  ForgetAllPacks();
  *ZELPropertyManager::getInstance() = {};
  // Has to follow the reset above, because tables that are already loaded would be kept. The login
  // scene needs them, so it is made last.
  loadEarlyTables();
  UiSoundLoadSetting();
  app().scenes.replace(ZELLoginScene::createScene());
}
