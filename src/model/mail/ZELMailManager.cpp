/*
 * Keeps the titles of received mails and sends the player's requests about them. A request changes
 * nothing here: the rows change when the server's answer arrives through the two parse methods,
 * DeleteMailItem or OnRemoveMail. Each of these updates the rows first and then tells the inbox
 * window, if one is set, so the window reads the new state. The unread event comes last, after the
 * window has been told.
 */
#include "model/mail/ZELMailManager.h"

#include <algorithm>

#include "engine/base/App.h"
#include "engine/scene/Events.h"
#include "protocol/Mail.h"
#include "protocol/Send.h"

namespace {

using Row = ZELMailManager::stMailTitleRow;

void announceUnread() { engine::app().events.emit(ZELMailManager::kEventUnreadChanged); }

}  // namespace

bool ZELMailManager::stMailTitleRow::isRead() const { return state == kMailRead; }

void ZELMailManager::RequestMailList() { send(MailListRequest{}); }

void ZELMailManager::OpenMail(uint32_t mailId) { send(OpenMailRequest{.value = mailId}); }

// True doesn't mean that the goods were taken, as the result of the sending isn't looked at. The
// row keeps its mark until DeleteMailItem runs.
bool ZELMailManager::RecvMailItem(uint32_t mailId) {
  send(TakeMailGoodsRequest{.value = mailId});
  return true;
}

bool ZELMailManager::DeleteMail(uint32_t mailId) {
  send(DeleteMailRequest{.value = mailId});
  return true;
}

void ZELMailManager::SendBackMail(uint32_t mailId) { send(ReturnMailRequest{.value = mailId}); }

bool ZELMailManager::ParseMailTitle(const stAddListMail* title) {
  if (!title) return false;
  // The plus makes a plain temporary value, so the search binds its reference to that and not to
  // the message's field.
  const auto known = std::ranges::find(m_rows, +title->mailId, &Row::mailId);
  if (known != m_rows.end()) {
    // Only the time is refreshed. The state stays, so a repeated title can't turn a read mail back
    // into an unread one.
    known->remainingSeconds = title->remainingSeconds;
  } else {
    m_rows.push_back({title->mailId, title->state, title->sender.text(), title->hasAttachment != 0,
                      title->remainingSeconds, title->kind});
    // Needed only for a new row: a known one keeps its id, which is the sort key.
    SortMailListByEndTime();
  }
  if (inbox) inbox->UpdateMailList();
  announceUnread();
  return true;
}

bool ZELMailManager::ParseMailContent(const stContentMail* content) {
  if (!content) return false;
  for (Row& row : m_rows) {
    if (row.mailId != content->mailId) continue;
    row.state = kMailRead;
    // The content can add the goods mark but not clear it; clearing is left to DeleteMailItem.
    row.hasAttachment |= content->hasGoods != 0;  // some servers count only items in the list, not silver
  }
  if (inbox) inbox->OnMailContentReceived(content);
  announceUnread();
  return true;
}

bool ZELMailManager::DeleteMailItem(uint32_t mailId) {
  // Searched here because GetMailTitle returns a const iterator and the row is changed below. No
  // unread event follows, since goods don't affect the read state.
  const auto row = std::ranges::find(m_rows, mailId, &Row::mailId);
  if (row == m_rows.end()) return true;
  row->hasAttachment = false;
  if (inbox) inbox->UpdateMailList();
  return true;
}

void ZELMailManager::OnRemoveMail(uint32_t mailId) {
  const auto row = GetMailTitle(mailId);
  if (row == m_rows.end()) return;
  // After this the iterator is invalid and the mail can't be looked up, so the inbox is given the
  // id alone.
  m_rows.erase(row);
  if (inbox) inbox->OnMailRemoved(mailId);
  announceUnread();
}

uint32_t ZELMailManager::GetUnreadCount() const {
  // Calls isRead on each row and counts the answers that are false.
  return static_cast<uint32_t>(std::ranges::count(m_rows, false, &Row::isRead));
}

ZELMailManager::Rows::const_iterator ZELMailManager::GetMailTitle(uint32_t mailId) const {
  return std::ranges::find(m_rows, mailId, &Row::mailId);
}

const char* ZELMailManager::GetMailFromName(uint32_t mailId) const {
  const auto row = GetMailTitle(mailId);
  // The pointer leads into the row's own string, so it is good only until the rows are changed or
  // sorted.
  return row == m_rows.end() ? nullptr : row->sender.c_str();
}

uint8_t ZELMailManager::GetMailState(uint32_t mailId) const {
  const auto row = GetMailTitle(mailId);
  return row == m_rows.end() ? 0 : row->state;
}

bool ZELMailManager::IsSystemMail(uint32_t mailId) const {
  const auto row = GetMailTitle(mailId);
  return row != m_rows.end() && row->kind == kSystemMail;
}

bool ZELMailManager::hasAttachment(uint32_t mailId) const {
  const auto row = GetMailTitle(mailId);
  return row != m_rows.end() && row->hasAttachment;
}

// The server counts ids upwards, so the highest id is the mail that expires last.
void ZELMailManager::SortMailListByEndTime() { std::ranges::sort(m_rows, std::greater{}, &Row::mailId); }
