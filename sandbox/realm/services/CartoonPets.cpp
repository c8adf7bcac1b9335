// The player's own cartoon pets. The partner adopts every pet that is sent to train.
#include "protocol/CartoonPets.h"

#include "protocol/NpcServices.h"
#include "sandbox/realm/world/Horses.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Tables.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Keeps each player's cartoon pets: buying, selling, following, renaming and training them for
// experience. The records are in kPets, and most requests edit one through changePet, which then
// sends it to the client. A pet is put away, following or training; startTraining makes it wait,
// and train, run every second, moves it on until its time is used up. The experience gathers in
// the pet until drawExp or sell hands it to the player. Prices count 100 to the lượng, so the
// dialog's texts must change with them.
constexpr uint32_t kPrice = 300, kResalePrice = 100, kExpPerSecond = 25;
constexpr size_t kMaxPets = 3;

using Pets = std::map<uint32_t, CartoonRecord>;  // by id
constexpr Saved<Pets> kPets{"cartoon-pets"};

// Null means that this player has no such pet. The ids come from the client, so callers must
// expect it.
CartoonRecord* findPet(Player& player, uint32_t id) {
  const auto found = kPets.of(player).find(id);
  return found == kPets.of(player).end() ? nullptr : &found->second;
}

// Relies on the order of the enum: Waiting and the states after it count as training, while
// PutAway and Following must stay before it.
bool isTraining(const CartoonRecord& pet) { return pet.state >= CartoonState::Waiting; }

void sendPet(Player& player, uint32_t id) {
  player.send(stAddCartoonCmd{.id = id, .record = kPets.of(player).at(id)});
}

// Changes the pet if the player has it, and tells the client.
void changePet(Player& player, uint32_t id, const std::function<void(CartoonRecord&)>& change) {
  CartoonRecord* const pet = findPet(player, id);
  if (!pet) return;
  // The pet is sent even if the change decided to do nothing, so the client gets the true state
  // back after a request that had no effect. The change must not erase the pet, as sendPet looks
  // it up again.
  change(*pet);
  sendPet(player, id);
}

uint32_t addPet(Player& player, uint32_t npcId, uint8_t level, int32_t trainingSeconds) {
  Pets& pets = kPets.of(player);
  // One more than the highest id, as the map is sorted. With pets 1 and 2, selling 1 makes the
  // next id 3, but selling 2 makes it 2 again.
  const uint32_t id = pets.empty() ? 1 : pets.rbegin()->first + 1;
  // The row is used unchecked, so npcId must be in the table of NPCs; buy lets only two known
  // kinds through. The experience follows from the level: level 12 starts with 130 * 11 = 1430 of
  // 2400, level 1 with 0 of 200.
  pets[id] = {.name = findNpcRow(player.world, npcId)->name,
              .npcId = npcId,
              .level = level,
              .exp = 130u * (level - 1),
              .nextLevelExp = 200u * level,
              .trainingSeconds = trainingSeconds,
              .spirit = 80,
              .maxSpirit = 100};
  return id;
}

void givePets(Player& player, Preset preset) {
  // Only experienced presets start with pets: a dog with 2 hours 15 minutes (8100 seconds) of
  // training left, and a tiger with none.
  if (!isExperienced(preset)) return;
  addPet(player, npc::CartoonDog, 12, 2 * 3600 + 15 * 60);
  addPet(player, npc::CartoonTiger, 5, 0);
}

void sendPets(Player& player) {
  for (const auto& [id, pet] : kPets.of(player)) {
    sendPet(player, id);
    // Sending the record isn't enough to show a pet beside its owner; the follower is set
    // separately. This also restores it when the player enters.
    if (pet.state == CartoonState::Following) setFollower(player, CompanionKind::Pet, pet.npcId);
  }
}

void buy(Player& player, const BuyCartoonPetRequest& request) {
  if (request.value != npc::CartoonDog && request.value != npc::CartoonTiger) return;
  // Checked before paying, so a refused purchase costs nothing.
  if (kPets.of(player).size() >= kMaxPets) return void(refuse(player, "Bạn không thể nuôi thêm Bảo bối."));
  if (!pay(player, kPrice)) return;
  const uint32_t id = addPet(player, request.value, 1, 0);
  sendPet(player, id);
  notice(player, "Bạn đã mua " + kPets.of(player)[id].name.text() + ".");
}

void sell(Player& player, const SellCartoonPetRequest& request) {
  const CartoonRecord* pet = findPet(player, request.value);
  // A pet that follows or trains can't be sold, so no follower or running training is left behind.
  if (!pet || pet->state != CartoonState::PutAway) return void(refuse(player, "Hãy thu Bảo bối về trước."));
  // Experience that wasn't drawn yet goes to the player, but training time that is left is lost
  // with the pet.
  if (pet->drawableExp > 0) gainExperience(player, pet->drawableExp);
  notice(player, "Bạn đã bán " + pet->name.text() + ".");
  // Must come after the lines that read the pet, since erasing ends the record that the pointer
  // refers to.
  kPets.of(player).erase(+request.value);
  earn(player, kResalePrice);
  player.send(stRemoveCartoonCmd{.id = request.value});
}

void follow(Player& player, const CartoonFollowRequest& request) {
  // Clears the old follower first; sendPets sets one again only if a pet ends up as Following. An
  // id that matches no pet therefore puts away all that aren't training.
  setFollower(player, CompanionKind::Pet, 0);
  for (auto& [id, pet] : kPets.of(player)) {
    if (isTraining(pet)) continue;
    pet.state = id == request.value ? CartoonState::Following : CartoonState::PutAway;
  }
  sendPets(player);
}

void startTraining(Player& player, const StartTrainingRequest& request) {
  changePet(player, request.value, [](CartoonRecord& pet) {
    // A following pet must be put away first, and one without time can't start. Thus train always
    // begins with at least one second to take off.
    if (pet.state == CartoonState::PutAway && pet.trainingSeconds > 0) pet.state = CartoonState::Waiting;
  });
}

void endTraining(Player& player, const EndTrainingRequest&) {
  // Ends the training of every pet, whatever the request holds. Changing records in place leaves
  // the map's structure alone, so the loop may go on. Time left and experience gathered stay with
  // the pet.
  for (const auto& [id, pet] : kPets.of(player))
    if (isTraining(pet))
      changePet(player, id, [](CartoonRecord& trained) { trained.state = CartoonState::PutAway; });
}

// The client hears of the progress only now and then.
void train(Player& player) {
  constexpr int32_t kReportSeconds = 30;
  for (auto& [id, pet] : kPets.of(player)) {
    if (!isTraining(pet)) continue;
    // Read before the state is overwritten below, so that the change from Waiting is reported at
    // once.
    const bool wasWaiting = pet.state == CartoonState::Waiting;
    pet.adopter.set(kPartnerName);
    pet.drawableExp += kExpPerSecond;
    pet.trainingSeconds -= 1;
    // The last second is still paid: a pet with 1 second left gains its 25 points, drops to 0 and
    // is put away.
    pet.state = pet.trainingSeconds > 0 ? CartoonState::Adopted : CartoonState::PutAway;
    // A pet that starts with 8100 seconds is reported at 8099, then at 8070, 8040 and so on. The
    // end is always reported, as 0 is a multiple of 30 too.
    if (wasWaiting || pet.trainingSeconds % kReportSeconds == 0) sendPet(player, id);
  }
}

void drawExp(Player& player, const DrawCartoonExpRequest& request) {
  changePet(player, request.value, [&player](CartoonRecord& pet) {
    // Experience can be drawn only after training has ended. It is set to 0 below so that it can't
    // be drawn twice.
    if (isTraining(pet) || pet.drawableExp == 0) return;
    gainExperience(player, pet.drawableExp);
    pet.drawableExp = 0;
  });
}

void renamePet(Player& player, const RenameCartoonRequest& request) {
  changePet(player, request.id, [&request](CartoonRecord& pet) { pet.name.set(request.name.view()); });
}

void buyTime(Player& player, const BuyTrainingTimeRequest& request) {
  changePet(player, request.id, [&](CartoonRecord& pet) {
    // Whole units only: the division drops the remainder, and the time added is worked out from
    // the price, so a part of a unit is neither charged nor given.
    const uint32_t price = request.seconds / BuyTrainingTimeRequest::kSecondsPerDong;
    // Added in 64 bits because the sum may exceed the 32-bit field. The limit is tested before
    // pay, so time that doesn't fit costs nothing.
    const int64_t total = pet.trainingSeconds + int64_t{price} * BuyTrainingTimeRequest::kSecondsPerDong;
    if (total <= INT32_MAX && pay(player, price, item::Gold))
      pet.trainingSeconds = static_cast<int32_t>(total);
  });
}

void refuseRepair(Player& player, const AutoRepairRequest& request) {
  // Sends the pet back with the setting off, so the client doesn't go on showing it as on.
  changePet(player, request.id, [](CartoonRecord& pet) { pet.autoRepair = 0; });
  if (request.on) refuse(player, "Bảo bối ở máy chủ này chưa biết sửa trang bị.");
}

void answerOffer(Player& player, const AdoptionAnswer& answer) {
  // Only tells the player the outcome; no pet is added to kPets.
  systemLine(player, answer.accepted ? "Bạn đã nhận nuôi Bảo bối của bạn bè." : "Bạn đã từ chối nhận nuôi.");
}

void offerTrade(Dialog& dialog) {
  dialog.page("Bảo bối thế thân", [&dialog] {
    dialog.say("Bảo bối tu luyện thay chủ nhân. Mỗi con giá 3 lượng.");
    dialog.add("AddBuyCartoonPetCmd", "Mua Cún vàng", npc::CartoonDog);
    dialog.add("AddBuyCartoonPetCmd", "Mua Hổ con", npc::CartoonTiger);
    for (const auto& [id, pet] : kPets.of(dialog.player)) {
      const std::string name =
          textf("%s, cấp %u", pet.name.text().c_str(), unsigned{pet.level});  // two may have one name
      // The name is copied into the page because it is a local of this pass of the loop, while pet
      // refers to the record in the player's map. The id, not the name, decides which pet is sold.
      dialog.page("Bán " + name, [&dialog, &pet, name, petId = id] {
        const bool hasTime = pet.trainingSeconds > 0;
        dialog.say("Thật sự muốn bán " + name + "?");
        dialog.add("ConfirmSaleCartoonPet",  // also says how much time is left
                   hasTime ? "Bán lấy 1 lượng, bỏ thời gian ấy" : "Bán lấy 1 lượng", std::to_string(petId));
      });
    }
  });
}

// train takes one second off and adds one second's experience per call, so it has to stay on the
// everySecond event.
const Service kCartoonPets{
    on<BuyCartoonPetRequest>("cartoon-buy", buy),
    on<SellCartoonPetRequest>("cartoon-sell", sell),
    on<CartoonFollowRequest>("cartoon-follow", follow),
    on<StartTrainingRequest>("cartoon-train", startTraining),
    on<EndTrainingRequest>("cartoon-end-training", endTraining),
    on<DrawCartoonExpRequest>("cartoon-draw", drawExp),
    on<RenameCartoonRequest>("cartoon-rename", renamePet),
    on<BuyTrainingTimeRequest>("cartoon-time", buyTime),
    on<AutoRepairRequest>("cartoon-repair", refuseRepair),
    on<AdoptionAnswer>("adoption-answer", answerOffer),
    when(events::created, givePets),
    when(events::entered, sendPets),
    when(events::everySecond, train),
    onTalk(npc::Groom, offerTrade),
    command("adoption-offer",
            [](Arguments& words) {
              // The offer id can be fixed because answerOffer looks only at whether the offer was
              // accepted.
              words.player().send(AdoptionOffer{.offerId = 1, .friendName = fixedText<32>(kPartnerName)});
            }),
};

}  // namespace
}  // namespace realm
