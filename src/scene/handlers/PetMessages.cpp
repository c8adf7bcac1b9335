// Command 29: horse, pet and bodyguard. Command 37: cartoon pets.
#include "gui/popups/Question.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/mounts/CCartoonPet.h"
#include "protocol/Adoption.h"
#include "protocol/Handlers.h"
#include "protocol/Send.h"
#include "scene/handlers/Handlers.h"

namespace {

// The horse has a store of its own, so its kind isn't passed on. For any other companion the kind
// tells ClearPetData which one to clear.
void removeCompanion(const CompanionRemoved& removed) {
  if (removed.kind == CompanionKind::Horse)
    ZELGuiMount::ClearHorseData();
  else
    ZELGuiMount::ClearPetData(removed.kind);
}

// PetNotice and CompanionShown have handlers with empty bodies, so they leave the horse and pet
// data as they are.
const Handler kPetHandlers[] = {
    on<PetNotice>([](const PetNotice&) {}),
    on<PetDataMessage>([](const PetDataMessage& pet) { ZELGuiMount::SetPetData(pet.kind, &pet.data); }),
    on<CompanionShown>([](const CompanionShown&) {}),
    on<CompanionRemoved>(removeCompanion),
    on<HorseDataMessage>([](const HorseDataMessage& horse) { ZELGuiMount::SetHorseData(&horse.data); }),
    on<PetHpExp>([](const PetHpExp& pet) { ZELGuiMount::UpdatePetHpExp(pet.kind, pet.hp, pet.exp); }),
};

void askToAdopt(const AdoptionOffer& offer) {
  // The answer is given later, when the offer is no longer at hand, so the lambda keeps its own
  // copy of the id as a plain number. A refusal is sent to the server too, with accepted set to
  // false. The button string lists text, number and key for each button in turn.
  askQuestion(
      textf("Bạn bè của bạn %s yêu cầu bạn nhận nuôi thú thay thân", offer.friendName.text().c_str()),
      [id = +offer.offerId](bool accepted) { send(AdoptionAnswer{.offerId = id, .accepted = accepted}); },
      "Chấp nhận|1|Enter|Từ chối|2|Esc");
}

// Cartoon pets that the player has go to the shared pet list, while waiting ones go to
// ZELGuiWorldConn. AdoptionOffer is the only entry that asks the player something.
const Handler kCartoonHandlers[] = {
    on<stAddCartoonCmd>([](const stAddCartoonCmd& added) { GetCartoonPetList()->AddCartoon(added); }),
    on<stRemoveCartoonCmd>(
        [](const stRemoveCartoonCmd& removed) { GetCartoonPetList()->RemoveCartoon(removed); }),
    on<stAddWaitingCartoonCmd>(ZELGuiWorldConn::OnCartoonWaitingAdd),
    on<stRemoveWaitingCartoonCmd>(ZELGuiWorldConn::OnCartoonWaitingRemove),
    on<stHpExpCartoonCmd>(
        [](const stHpExpCartoonCmd& values) { GetCartoonPetList()->UpdateCartoonPet(values); }),
    on<CartoonNotice>([](const CartoonNotice&) {}),
    on<AdoptionOffer>(askToAdopt),
};

}  // namespace

bool ParsePetMessage(const Message& message) { return dispatch(kPetHandlers, message); }

// Both commands have a table of their own, so a new message must be added to the table of the
// command it comes with.
bool ParseCartoonMessage(const Message& message) { return dispatch(kCartoonHandlers, message); }
