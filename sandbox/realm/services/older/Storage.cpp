// The storekeeper of the older game, and the password of what he keeps.
#include "protocol/older/Requests.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

constexpr Saved<int> kCode{"older-storage-code"};  // 0: none
constexpr Unsaved<bool> kUnlocked;

bool isLocked(const OlderPlayer& player) { return kCode.of(player) && !kUnlocked.of(player); }

void tell(OlderPlayer& player) {
  const bool hasPassword = kCode.of(player) != 0;
  player.send(StoragePassword{.unlocked = hasPassword && kUnlocked.of(player), .hasPassword = hasPassword});
}
void wrongCode(OlderPlayer& player) {
  talkOlder(player, {"Sai mật mã rương!"});  // a line would be behind the storage
  tell(player);
}

void unlock(OlderPlayer& player, const UnlockStorage& request) {
  if (request.value != kCode.of(player)) return wrongCode(player);
  kUnlocked.of(player) = true;
  tell(player);
}
void lock(OlderPlayer& player, const LockStorage&) {
  kUnlocked.of(player) = false;
  tell(player);
}
void change(OlderPlayer& player, const ChangeStorageCode& request) {
  if (!kCode.of(player) || request.first != kCode.of(player) || !request.second) return wrongCode(player);
  kCode.of(player) = request.second;
  tell(player);
}
// Sets the first password, or removes it.
void reset(OlderPlayer& player, const ResetStorageCode& request) {
  if (isLocked(player)) return wrongCode(player);
  kCode.of(player) = request.value;
  kUnlocked.of(player) = request.value != 0;
  tell(player);
}

bool isStored(Place place) {
  return place == Place::Storage || place == Place::Box1 || place == Place::Box2 || place == Place::Box3;
}

const Service kStorage{
    on<UnlockStorage>(Stage::OlderPlaying, "older-unlock-storage", unlock),
    on<LockStorage>(Stage::OlderPlaying, "older-lock-storage", lock),
    on<ChangeStorageCode>(Stage::OlderPlaying, "older-change-code", change),
    on<ResetStorageCode>(Stage::OlderPlaying, "older-reset-code", reset),
    when(events::older::keepsItem,
         [](const OlderPlayer& player, Place from, Place) { return isStored(from) && isLocked(player); }),
};
const OlderOffer kOpen{olderTemplate::kStorekeeper, "Mở rương đồ",
                       [](OlderPlayer& player) { player.send(OpenStorage{}); }};

}  // namespace
}  // namespace realm
