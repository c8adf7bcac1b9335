#pragma once
// The player's mailbox: the titles that the server has announced, and the requests about received mail.
#include <cstdint>
#include <string>
#include <vector>

#include "model/EventNames.h"

struct stAddListMail;
struct stContentMail;

// What the manager tells the window that shows the mailbox.
class MailInbox {
 public:
  virtual void UpdateMailList() = 0;
  virtual void OnMailContentReceived(const stContentMail*) = 0;
  virtual void OnMailRemoved(uint32_t mailId) = 0;

 protected:
  ~MailInbox() = default;
};

class ZELMailManager {
 public:
  // Raised after each title, content and removal, whether or not the unread count has changed.
  static constexpr const char* kEventUnreadChanged = events::kMailUnreadChanged;

  struct stMailTitleRow {
    uint32_t mailId = 0;
    uint8_t state = 0;
    std::string sender;
    bool hasAttachment = false;
    uint32_t remainingSeconds = 0;
    uint8_t kind = 0;

    bool isRead() const;
  };
  using Rows = std::vector<stMailTitleRow>;

  // ---- Requests
  void RequestMailList();
  void OpenMail(uint32_t mailId);
  bool RecvMailItem(uint32_t mailId);
  bool DeleteMail(uint32_t mailId);
  void SendBackMail(uint32_t mailId);

  // ---- The server's messages
  bool ParseMailTitle(const stAddListMail*);  // a mail that is already listed keeps its row
  bool ParseMailContent(const stContentMail*);
  bool DeleteMailItem(uint32_t mailId);  // its goods were taken
  void OnRemoveMail(uint32_t mailId);

  // ---- Queries
  const Rows& rows() const { return m_rows; }  // the highest id first
  uint32_t GetUnreadCount() const;
  Rows::const_iterator GetMailTitle(uint32_t mailId) const;  // `rows().end()`: not listed
  const char* GetMailFromName(uint32_t mailId) const;        // null: not listed
  bool IsSystemMail(uint32_t mailId) const;
  bool hasAttachment(uint32_t mailId) const;
  void SortMailListByEndTime();

  bool listChanged = false;    // set by the second message pump, which doesn't ask for the list
  MailInbox* inbox = nullptr;  // set by the window while it is shown

  // Nothing calls this.
  uint8_t GetMailState(uint32_t mailId) const;  // 0: not listed

 private:
  Rows m_rows;
};
