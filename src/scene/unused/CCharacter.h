#pragma once
// Small rules about a character of the map. The entities have the same rules.
#include "protocol/MapScreen.h"

class CCharacter {
 public:
  virtual ~CCharacter() = default;
  virtual uint32_t leftHandItemId() const { return m_data.sculpt.leftHand; }
  virtual uint32_t rightHandItemId() const { return m_data.sculpt.rightHand; }

  uint32_t GetLeftWeaponType() const;  // the item's kind; 0 if the item table has no such row
  uint32_t GetRightWeaponType() const;
  bool IsEmperor() const;
  bool IsKing() const;
  const char* GetCountryName();  // lasts until the next call
  void SetGoodness(uint32_t value) { m_data.goodness = value; }
  uint32_t GetGoodnessAfterAdjust() const { return m_data.goodness; }

  // These are the same for every character.
  const char* GetGraceName() const { return ""; }
  const char* GetOfficeName() const { return ""; }
  const char* GetTypeName() const { return ""; }
  bool IsSeptLeader() const { return false; }
  bool IsUnionLeader() const { return false; }
  bool IsCanAttack() const { return false; }
  bool IsMyFriend() const { return false; }
  bool IsUnKnowPerson() const { return false; }
  uint32_t GetLeftWeaponColor() const { return 0; }
  uint32_t GetRightWeaponColor() const { return 0; }
  bool ResetImage() { return true; }
  bool ResetState() { return true; }

  t_MapUserData m_data{};

 private:
  std::string m_countryName;
};
