// The storekeeper of the older game, and the password of what he keeps.
#include "protocol/older/Requests.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Keeps a saved code and an unsaved unlocked flag for a player, and derives from the two whether
// his stored items are held back. The request handlers change these values and finish with tell,
// which sends the client the resulting state. The lock takes effect in the keepsItem handler,
// which answers true for an item leaving a storage place while isLocked holds. A forgotten code is
// removed by forget after a wait counted from kForgotten, which the right code ends early.
constexpr Saved<int> kCode{"older-storage-code"};                // 0: none
constexpr Saved<int64_t> kForgotten{"older-storage-forgotten"};  // the day when he said so; 0: he hasn't
constexpr Unsaved<bool> kUnlocked;

bool isLocked(const OlderPlayer& player) { return kCode.of(player) && !kUnlocked.of(player); }

void tell(OlderPlayer& player) {
  // Without a password the client is told "not unlocked" whatever the flag holds, as there is
  // nothing to unlock.
  const bool hasPassword = kCode.of(player) != 0;
  player.send(StoragePassword{.unlocked = hasPassword && kUnlocked.of(player), .hasPassword = hasPassword});
}
void wrongCode(OlderPlayer& player) {
  talkOlder(player, {"Sai mật khẩu rương!"});  // a line might be overlooked
  tell(player);
}

void unlock(OlderPlayer& player, const UnlockStorage& request) {
  if (request.value != kCode.of(player)) return wrongCode(player);
  kUnlocked.of(player) = true;
  kForgotten.of(player) = 0;
  tell(player);
}
void lock(OlderPlayer& player, const LockStorage&) {
  kUnlocked.of(player) = false;
  tell(player);
}
void change(OlderPlayer& player, const ChangeStorageCode& request) {
  // A new code of 0 is refused, because 0 is stored for "no password"; removing one goes through
  // reset.
  if (!kCode.of(player) || request.first != kCode.of(player) || !request.second) return wrongCode(player);
  kCode.of(player) = request.second;
  tell(player);
}
// Sets the first password, or removes it.
void reset(OlderPlayer& player, const ResetStorageCode& request) {
  // This passes both without a password and after unlocking, so the old code isn't asked for here.
  if (isLocked(player)) return wrongCode(player);
  kCode.of(player) = request.value;
  // A new code leaves the storage open until lock is called.
  kUnlocked.of(player) = request.value != 0;
  tell(player);
}

// It takes some days, so that nobody else can do it unnoticed.
void forget(OlderPlayer& player) {
  constexpr int64_t kDays = 3;
  int64_t& since = kForgotten.of(player);
  // Asking again doesn't restart the wait, since only a zero is replaced.
  if (since == 0) since = today();
  // Asked on day 100, left is 3; on day 102 it is 1; on day 103 it is 0 and the code goes. The
  // removal happens only when he asks again, not by itself.
  if (const int64_t left = since + kDays - today(); left > 0)
    return talkOlder(
        player, {textf("%d ngày nữa hãy quay lại đây, ta sẽ xóa mật khẩu rương.", static_cast<int>(left))});
  since = 0;
  kCode.of(player) = 0;
  tell(player);
  talkOlder(player, {"Mật khẩu rương đã được xóa."});
}

void greet(OlderPlayer& player) {
  tell(player);
  if (kForgotten.of(player))
    tellOlder(player, "Có người đã xin xóa mật khẩu rương. Mở khóa rương để hủy yêu cầu.");
}

bool isStored(Place place) {
  return place == Place::Storage || place == Place::Box1 || place == Place::Box2 || place == Place::Box3;
}

const Service kStorage{
    when(events::older::entered, greet),
    on<UnlockStorage>(Stage::OlderPlaying, "older-unlock-storage", unlock),
    on<LockStorage>(Stage::OlderPlaying, "older-lock-storage", lock),
    on<ChangeStorageCode>(Stage::OlderPlaying, "older-change-code", change),
    on<ResetStorageCode>(Stage::OlderPlaying, "older-reset-code", reset),
    when(events::older::keepsItem,
         [](const OlderPlayer& player, Place from, Place) { return isStored(from) && isLocked(player); }),
};
const OlderOffer kOpen{olderTemplate::kStorekeeper, "Mở rương đồ",
                       [](OlderPlayer& player) { player.send(OpenStorage{}); }};
// The condition hides this offer from players who have no password or have already unlocked.
const OlderOffer kForget{olderTemplate::kStorekeeper, "Quên mật khẩu rương", forget, isLocked};

}  // namespace
}  // namespace realm
