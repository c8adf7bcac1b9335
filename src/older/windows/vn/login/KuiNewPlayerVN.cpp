/*
 * Takes the player from choosing a birthplace to making a character, then on to KTranSenceVN. The
 * chosen series decides which sexes are offered. checkedName returns the name converted to TCVN3,
 * or an empty string once the player has been told what is wrong with it.
 */
#include "older/windows/vn/login/KuiNewPlayerVN.h"

#include "core/text/Translate.h"
#include "older/windows/vn/login/KTranSenceVN.h"

namespace {

constexpr int kMetal = 0, kWater = 2;
constexpr size_t kFewest = 6, kMost = 16;  // letters of a name

bool isNameLetter(char32_t letter) {
  return letter == ' ' || (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') ||
         (letter >= 'a' && letter <= 'z') || (letter >= 0xC0 && letter <= 0x24F) ||
         (letter >= 0x1EA0 && letter <= 0x1EF9);
}

}  // namespace

// ---- The birthplace

Scene* KuiSelNativePlaceVN::scene() { return sceneOf<KuiSelNativePlaceVN>(); }
Scene* KuiSelNativePlaceVN::nextScene() { return KuiNewPlayerVN::scene(); }

// ---- The character

Scene* KuiNewPlayerVN::scene() { return sceneOf<KuiNewPlayerVN>(); }
void KuiNewPlayerVN::onSuccess() { open(KTranSenceVN::scene()); }

bool KuiNewPlayerVN::init() {
  if (!KuiNewPlayer::init()) return false;
  limitName(kMost);
  showSexes(true, false);  // of metal
  return true;
}

void KuiNewPlayerVN::mSellistCallBack(int series) {
  // The sex is settled before the plain method runs, so that it never works with one the series
  // lacks. Other series keep the last choice.
  if (series == kWater) m_isWoman = true;
  if (series == kMetal) m_isWoman = false;
  KuiNewPlayer::mSellistCallBack(series);
  showSexes(series != kWater, series != kMetal);
}

std::string KuiNewPlayerVN::checkedName() {
  const std::string name = typedName();
  if (name.empty()) return sayKey("G_NEW_PLAYER_NULL_STRING"), "";
  // Letters are counted, not bytes, since a Vietnamese letter can take up to three bytes in UTF-8.
  const size_t letters = countLetters(name);
  if (letters < kFewest || letters > kMost) return sayKey("G_NEW_PLAYER_INVALID_MIN"), "";
  for (std::string_view rest = name; !rest.empty();)
    if (!isNameLetter(nextLetter(rest))) return sayKey("G_NEW_PLAYER_INVALID_STRING"), "";
  std::string sent = translate_UTF8ToTCVN3(name.c_str());
  while (!sent.empty() && (sent.back() == ' ' || (sent.back() >= 9 && sent.back() <= 13))) sent.pop_back();
  // A name of six spaces passes the checks above and is empty only now, after the trimming.
  if (sent.empty()) sayKey("G_NEW_PLAYER_NULL_STRING");
  return sent;
}
