/*
 * Runs the dialogue with the gateway around the character list. Name checks, creations and
 * deletions go out through ask, which sends a record and starts two timers; each frame, update
 * hands arrived messages to handle, and an answer clears the pending request before it is acted
 * on. Creating takes two round trips: checkName asks first, then nameChecked sends the create
 * command with the name that came back. Once m_enteringGame is set, update takes no more messages,
 * so they remain for the game scene.
 */
#include "login/CharacterFlow.h"

#include <algorithm>
#include <cstring>

#include "core/Singleton.h"
#include "core/text/RawText.h"
#include "core/text/Trim.h"
#include "gui/KeptForNextEntry.h"
#include "login/LoginTasks.h"
#include "model/countries/CCountry.h"
#include "model/text/SearchKey.h"
#include "protocol/Characters.h"
#include "scene/connection/Refusal.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr char kError[] = "Lỗi", kNotice[] = "Thông báo";
constexpr uint8_t kNameFree = 0, kNameTaken = 1;  // results of a name check
constexpr uint8_t kNameInUse = 12;                // code of a refusal
// A request sent at 100000 ms blocks repeats until 105000 and is reported as unanswered at 115000;
// in between, the player may retry.
constexpr int64_t kRequestTimeoutMs = 5000, kSilentMs = 15000;
constexpr char kLost[] = "Mất kết nối tới máy chủ. Vui lòng đăng nhập lại.",
               kSilent[] = "Máy chủ không phản hồi. Vui lòng đăng nhập lại.";

}  // namespace

CharacterFlow::CharacterFlow(const engine::Clock& clock, LoginConnection& connection, CharacterView& view)
    : m_clock(clock), m_connection(connection), m_view(view) {}

void CharacterFlow::setCharList(const Characters& characters) {
  charList = characters;
  if (!selected()) selectedIndex = charList.empty() ? -1 : 0;
}

const MobileLogin::SelectUserInfo* CharacterFlow::selected() const {
  return selectedIndex >= 0 && selectedIndex < std::ssize(charList) ? &charList[selectedIndex] : nullptr;
}

void CharacterFlow::showError(const std::string& text, const char* title) {
  m_view.setStatus(text);
  m_view.showBox(text, title);
}

// ---- Requests

template <class Record>
void CharacterFlow::ask(Request request, const Record& record) {
  // A failed send leaves m_unanswered as it was, so an earlier request that may still be carried
  // out isn't forgotten.
  if (!m_connection.send(record)) {
    m_silentAt.reset();
    return showError(kLost, kNotice);
  }
  m_unanswered = request;
  m_waitsUntil = m_clock.steadyMs() + kRequestTimeoutMs;
  m_silentAt = m_clock.steadyMs() + kSilentMs;
  showUnanswered();
}

void CharacterFlow::stopWaiting() {
  m_waitsUntil = 0;
  m_silentAt.reset();
  // A create or delete stays on record, because it can't be taken back. An abandoned name check
  // only leaves an answer to ignore, which m_lateChecks counts.
  if (m_unanswered != kCheckName) return;
  m_unanswered = kNone;
  ++m_lateChecks;
}

void CharacterFlow::answered() {
  m_unanswered = kNone;
  m_silentAt.reset();
}

// The request stays unanswered, since the gateway may have carried it out.
void CharacterFlow::watchRequest() {
  const bool isOpen = m_connection.isOpen();
  // A closed connection is reported at once, an open one only when the time is up. Clearing
  // m_silentAt then keeps the box from returning every frame.
  if (!m_silentAt || (isOpen && m_clock.steadyMs() < *m_silentAt)) return;
  m_silentAt.reset();
  showError(isOpen ? kSilent : kLost, kNotice);
}

bool CharacterFlow::stillWaits() {
  if (m_unanswered == kNone || m_clock.steadyMs() >= m_waitsUntil || !m_connection.isOpen()) return false;
  showUnanswered();
  return true;
}

void CharacterFlow::showUnanswered() {
  // Indexed by Request, so the texts must keep the enum's order: kDelete is 3 and takes the last
  // one.
  static constexpr const char* kTexts[] = {"", "Đang kiểm tra tên nhân vật...", "Đang tạo nhân vật...",
                                           "Đang xóa nhân vật..."};
  m_view.setStatus(kTexts[m_unanswered]);
}

// Enters the game even if the connection is lost: the game scene detects that and reconnects with this
// character.
void CharacterFlow::enterGame() {
  if (m_enteringGame || stillWaits()) return;
  if (!selected()) {
    m_view.setStatus(charList.empty() ? kNoCharacterYet : "Vui lòng chọn một nhân vật trước khi vào game!");
    return;
  }
  // From here on, a second press does nothing and update leaves messages in the connection.
  m_enteringGame = true;
  auto request = withId(stSelectCharUserCmd{});
  request.index = selectedIndex;
  m_connection.send(request);
  m_view.setStatus("Đang vào game...");
  m_view.enterGame(selected()->name.text());
}

void CharacterFlow::checkName(std::string_view typed) {
  if (stillWaits()) return;
  const std::string_view name = trimBlanks(typed);
  // A single entry counts as no list received, so this test comes before the one for an unchosen
  // country.
  if (choices.countryChoices.size() == 1) {
    showError("Chưa nhận được danh sách quốc gia từ máy chủ!", kError);
  } else if (choices.countryId() == 0) {
    showError("Vui lòng chọn một quốc gia!", kError);
  } else if (name.empty()) {
    m_view.showBox("Tên nhân vật không được để trống!", kError);
  } else if (name.size() >= sizeof(stCheckCharNameUserCmd::name)) {
    // The size is in bytes, not letters, and has to stay below the field's size, so one byte is
    // left over.
    m_view.showBox("Tên nhân vật quá dài!", kError);
  } else {
    // Counts a timed-out check as late before m_checkedName changes; otherwise its answer could
    // pass for the new one's.
    stopWaiting();
    auto request = withId(stCheckCharNameUserCmd{});
    setRawText(request.name.bytes, name);
    m_checkedName = name;
    ask(kCheckName, request);
  }
}

void CharacterFlow::sendCreateCommand(std::string_view name) {
  // A deleted character may have had the same name.
  if (std::string& owner = singleton<KeptForNextEntry>().owner;
      owner == ZELAutoReconnect::getInstance()->fullNameOf(std::string(name)))
    owner.clear();
  const Color3B hair = choices.hairColor();
  auto request = withId(stCreateCharUserCmd{});
  setRawText(request.name.bytes, name);
  request.face = static_cast<uint16_t>(choices.faceId);
  request.hairStyle = static_cast<uint8_t>(choices.hairStyleId);
  // Packs 8 bits for each color: red 255, green 128 and blue 0 give 0xFF8000.
  request.hairColour = hair.r << 16 | hair.g << 8 | hair.b;
  request.countryId = static_cast<uint16_t>(choices.countryId());
  request.one = 1;
  ask(kCreate, request);
}

// A slow gateway may still delete the first of two characters; a second request for that slot would then
// delete the other.
bool CharacterFlow::mayDelete() {
  if (!selected() || stillWaits()) return false;
  // No other character can move up into the last slot, so a repeat is allowed there.
  if (m_unanswered == kNone || selected() == &charList.back()) return true;
  showError(kSilent, kNotice);
  return false;
}

void CharacterFlow::sendDeleteChar(const std::string& code) {
  if (!mayDelete()) return;
  auto request = withId(stDeleteCharUserCmd{});
  request.index = selectedIndex;
  request.code.set(code);
  ask(kDelete, request);
}

// ---- Answers

void CharacterFlow::update() {
  while (!m_enteringGame) {
    const Message message = m_connection.take();
    if (message.size() == 0) break;
    handle(message);
  }
  // Comes after the messages, so that an answer that has just arrived stops the timer first.
  if (!m_enteringGame) watchRequest();
}

void CharacterFlow::handle(const Message& message) {
  if (message.size() < sizeof(stNullUserCmd)) {
    logLogin(textf("[CHONNV] BO GOI qua ngan: len=%zu", message.size()));
    return;
  }
  logLogin(textf("[CHONNV] nhan goi cmd=%u param=%u len=%zu", message.command(), message.parameter(),
                 message.size()));
  const MessageId id = idOf(message);
  if (id == stLoginFailUserCmd::kId) {
    if (const auto* record = message.as<stLoginFailUserCmd>()) refused(record->code);
  } else if (id == stCountryInfoUserCmd::kId) {  // some gateways send the countries after the characters
    CCountry::Singleton->SetCountryList(message);
    m_view.refreshCountryChoices();
    m_view.keepForGame(message);
  } else if (id == stCharListUserCmd::kId) {
    if (const auto* record = message.as<stCharListUserCmd>()) received(*record);
  } else if (id == stCheckCharNameUserCmd::kId) {
    if (const auto* record = message.as<stCheckCharNameUserCmd>())
      nameChecked({record->name.bytes, strnlen(record->name.bytes, sizeof record->name)}, record->result);
  } else if (id.command != Command::Select) {
    m_view.keepForGame(message);
  }
}

void CharacterFlow::received(const stCharListUserCmd& list) {
  answered();
  Characters characters;
  int newcomer = -1;  // the character that was just created, in whichever slot
  for (const auto& slot : list.slots) {
    if (slot.charId == 0 || slot.name.bytes[0] == 0) continue;
    const auto same = [&](const auto& known) { return known.charId == slot.charId; };
    // The index counts only filled slots, as charList does: with slot 0 empty and the new
    // character in slot 1, it is 0.
    if (std::none_of(charList.begin(), charList.end(), same)) newcomer = static_cast<int>(characters.size());
    characters.push_back(slot);
  }
  charList = characters;
  // From {A} to {A, B}, B is new and index 1 is selected. From {A, B} to {B}, none is new, so the
  // last one is selected, index 0. An empty list gives -1.
  selectedIndex = newcomer >= 0 ? newcomer : static_cast<int>(charList.size()) - 1;
  m_view.showSelectMode();
  if (!charList.empty()) m_view.setStatus("Đã cập nhật danh sách nhân vật!");
}

// The gateway may correct the name, such as its capitals, and the character gets it as it comes back.
void CharacterFlow::nameChecked(std::string_view name, uint8_t result) {
  // If "An" was abandoned and "Binh" asked, the answer for "An" differs and uses up the one late
  // check; the answer for "Binh" then matches. Both are folded because the gateway may return
  // other capitals.
  const bool isLate = m_lateChecks > 0 && foldSearchKey(name) != foldSearchKey(m_checkedName);
  if (isLate) --m_lateChecks;
  if (isLate || m_unanswered != kCheckName) return;  // the player has asked anew or gone back
  m_lateChecks = 0;
  // Must precede sendCreateCommand, where ask makes kCreate the pending request; clearing
  // afterwards would lose it.
  answered();
  if (result == kNameFree) {
    sendCreateCommand(name);
  } else if (result == kNameTaken) {
    showError("Tên nhân vật trùng lặp!", kError);
  } else {
    const bool hasBlank = name.find(' ') != std::string_view::npos;
    showError(std::string("Tên nhân vật không hợp lệ!") + (hasBlank ? " Thử bỏ khoảng trắng." : ""), kError);
  }
}

void CharacterFlow::refused(uint8_t code) {
  // Whatever its code, a refusal ends the pending request, a name check included.
  answered();
  if (code == Refusal::kNoCharacters) {
    setCharList({});
    m_view.showSelectMode();
  } else if (code == kNameInUse) {
    showError("Tên nhân vật đã được sử dụng!", kNotice);
  } else if (code == Refusal::kSessionInUse) {
    showError(kLoggedInElsewhere, kNotice);
  } else {
    showError(Refusal::of(code).shown("Thao tác thất bại!"), kNotice);
  }
}
