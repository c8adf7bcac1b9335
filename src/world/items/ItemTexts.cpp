/*
 * Finds texts in strCoreInfo by key, converts them and shows them as a line or in a box.
 */
#include "world/items/ItemTexts.h"

#include "core/text/Translate.h"
#include "world/items/KItemList.h"
#include "world/shell/Core.h"

std::string coreText(const char* key) {
  // `find` rather than `[]`, which would add the missing key to the map.
  const auto found = strCoreInfo.find(key);
  return found == strCoreInfo.end() ? std::string() : translate(found->second.c_str());
}

void showCoreText(const char* key) { KItemList::ClientShowMsg(coreText(key).c_str()); }

void showBox(const std::string& text, const char* titleKey) {
  // The temporary title lives until the call returns. `titleKey` must not be null.
  ccMessageBox_new(text.c_str(), *titleKey ? coreText(titleKey).c_str() : "", false, 1);
}
