// Command 35: mail.
#include "scene/handlers/SceneHandlers.h"

bool ZELGameScene::parseMailMessage(const Message&) {
  // TODO(mail): return m_mainPlayer && dispatch(kHandlers, message, *this); with rows on m_mainPlayer->mail(): 6 (49 bytes) ParseMailTitle; 8 (1,823) ParseMailContent; 10 (10) DeleteMailItem(id); 11 (10) OnRemoveMail(id); 12 (any length) sets the new-mail flag and calls RequestMailList()
  return false;
}
