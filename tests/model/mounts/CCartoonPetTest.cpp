/*
 * Checks when a pet may start training or follow, and how many cells a list of pets makes usable.
 * A helper stores a pet record in a list and hands back the stored pet; one test works on the
 * shared list, the other on a list of its own.
 */
#include "model/mounts/CCartoonPet.h"

#include <gtest/gtest.h>

namespace {

CCartoonPet& add(CCartoonPetList& pets, uint32_t id, uint8_t state, int32_t seconds, uint32_t level = 1) {
  stAddCartoonCmd added{.id = id};
  added.record.state = state;
  added.record.trainingSeconds = seconds;
  added.record.level = static_cast<decltype(added.record.level)>(level);
  pets.AddCartoon(added);
  return *pets.GetCartoon(id);
}

TEST(CCartoonPet, OnePetTrainsAtATimeAndOnlyWithTimeLeft) {
  CCartoonPetList& pets = *GetCartoonPetList();
  const struct {
    uint8_t state;
    int32_t seconds;
    uint8_t other;  // what another pet does
    bool canTrain, canFollow;
  } cases[] = {{CartoonState::PutAway, 60, CartoonState::PutAway, true, true},
               {CartoonState::PutAway, 0, CartoonState::PutAway, false, true},
               {CartoonState::PutAway, -1, CartoonState::PutAway, true, true},  // no limit
               {CartoonState::Following, 60, CartoonState::PutAway, false, false},
               {CartoonState::PutAway, 60, CartoonState::Following, true, false},
               {CartoonState::PutAway, 60, CartoonState::Waiting, false, true},
               {CartoonState::PutAway, 60, CartoonState::Adopted, false, true}};
  for (const auto& c : cases) {
    add(pets, 2, c.other, 60);
    const CCartoonPet& pet = add(pets, 1, c.state, c.seconds);
    EXPECT_EQ(pet.IsCanStartTraining(), c.canTrain) << &c - cases;
    EXPECT_EQ(pet.IsCanFollow(), c.canFollow) << &c - cases;
  }
  // The list is shared by the whole process, so pets left in it could reach later tests.
  pets.Release();
}

TEST(CCartoonPet, TenLevelsTogetherBringACell) {
  CCartoonPetList pets;
  for (const uint32_t level : {9, 5, 7}) add(pets, level, CartoonState::PutAway, 0, level);
  // The levels sum to 21, which holds ten twice and gives the 2. No single pet reaches ten, so
  // levels counted pet by pet would add nothing.
  EXPECT_EQ(pets.GetCanUseCellsNum(), 3 + 2);
}

}  // namespace
