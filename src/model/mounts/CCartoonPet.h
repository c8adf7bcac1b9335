#pragma once
// The player's cartoon pets. The server changes their states; the client only asks for it.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "protocol/CartoonPets.h"

struct _NpcBase;

class CCartoonPet {
 public:
  // ---- Requests
  static void CartoonFollow(uint32_t petId);  // 0: calls the follower back
  static void CartoonLetOut(uint32_t petId);  // starts its training
  static void GetBackCartoon();               // ends the training
  static void DrawExpCartoon(uint32_t petId);
  static void AddCent(uint32_t petId, uint32_t seconds);  // buys training time
  static void AutoRepair(uint32_t petId, bool on);
  void Rename(std::string_view name);  // an empty name does nothing

  // ---- Its place in `GetCartoonPetList()`
  int GetIndexInCartoonPetList() const;  // -1: it isn't in the list
  bool IsHaveNext() const;
  bool IsHavePre() const { return GetIndexInCartoonPetList() > 0; }
  CCartoonPet* GetNextCartoon() const;
  CCartoonPet* GetPreCartoon() const;

  // ---- What the player may do with it
  bool IsCanFollow() const;
  bool IsCanPickup() const { return record.state == CartoonState::Following; }
  bool IsCanStartTraining() const;
  bool IsCanEndTraining() const { return isTraining(); }
  bool IsCanFeed() const { return false; }
  bool IsCanAddCent() const { return !isTraining(); }
  bool IsCanFetchExp() const { return record.drawableExp != 0 && !isTraining(); }
  bool IsCanStartAutoRepair() const { return IsCanPickup() && record.autoRepair == 0; }
  bool IsCanEndAutoRepari() const { return IsCanPickup() && record.autoRepair == 1; }

  bool isTraining() const {
    return record.state == CartoonState::Waiting || record.state == CartoonState::Adopted;
  }

  // Empty for an unknown state. The first form is also empty without a pet.
  static std::string CartoonState2String(const CCartoonPet*);
  static std::string CartoonState2String(uint8_t state, const CCartoonPet*);

  CartoonRecord record{};
  uint32_t id = 0;
  uint8_t flag = 1;

  // Nothing calls these.
  static void BuyCartoonPet(uint32_t kind);
  const _NpcBase* GetNpcBase() const;
};

class CCartoonPetList {
 public:
  static constexpr uint32_t kNoPet = UINT32_MAX;

  // The mount window sets these.
  struct Callbacks {
    std::function<void(uint32_t id)> updated;   // `kNoPet` after a removal
    std::function<void(uint32_t id)> removing;  // the pet is still in the list
    std::function<void()> releasing;
  } callbacks;

  void AddCartoon(const stAddCartoonCmd&);  // replaces the pet with that id
  void RemoveCartoon(const stRemoveCartoonCmd&);
  void UpdateCartoonPet(const stHpExpCartoonCmd&);
  void Release();
  void Rename(uint32_t id, std::string_view name);

  // Null if there is none. A pointer is valid until its pet is removed.
  CCartoonPet* GetCartoon(uint32_t id) const;
  CCartoonPet* GetAt(int index) const;
  CCartoonPet* operator[](int index) const { return GetAt(index); }
  int size() const { return static_cast<int>(m_pets.size()); }
  int indexOf(uint32_t id) const;  // -1: none

  bool IsHaveFollowCartoonPet() const { return hasPetIn(CartoonState::Following); }
  bool IsHaveLetoutCartoonPet() const { return hasPetIn(CartoonState::Waiting) || IsHaveAdoptedCartoonPet(); }
  bool IsHaveAdoptedCartoonPet() const { return hasPetIn(CartoonState::Adopted); }

  // Nothing calls these.
  CCartoonPet* GetCartoonByNpcID(uint32_t npcId) const;
  int GetCanUseCellsNum() const;

 private:
  bool hasPetIn(uint8_t state) const;
  void announceUpdate(uint32_t id) const;

  std::vector<std::unique_ptr<CCartoonPet>> m_pets;  // in order of arrival
};

CCartoonPetList* GetCartoonPetList();
