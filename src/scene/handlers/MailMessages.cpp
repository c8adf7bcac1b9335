// Command 35: mail.
#include "model/mail/ZELMailManager.h"
#include "protocol/Mail.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

using Mail = ZELMailManager;

// The player's mail manager is the context that each handler gets. A notice of new mail leads to a
// request for the list, whose titles then arrive as `stAddListMail`.
const HandlerOf<Mail> kHandlers[] = {
    on<stAddListMail, Mail>([](Mail& mail, const stAddListMail& title) { mail.ParseMailTitle(&title); }),
    on<stContentMail, Mail>(
        [](Mail& mail, const stContentMail& content) { mail.ParseMailContent(&content); }),
    on<MailGoodsTaken, Mail>(
        [](Mail& mail, const MailGoodsTaken& taken) { mail.DeleteMailItem(taken.value); }),
    on<MailRemoved, Mail>([](Mail& mail, const MailRemoved& removed) { mail.OnRemoveMail(removed.value); }),
    on<NewMailNotice, Mail>([](Mail& mail, const NewMailNotice&) { mail.RequestMailList(); }),
};

}  // namespace

bool ZELGameScene::parseMailMessage(const Message& message) {
  // The mail belongs to the main player, so without him the message is reported as unhandled
  // before `mail()` is called.
  return m_mainPlayer && dispatch(kHandlers, message, m_mainPlayer->mail());
}
