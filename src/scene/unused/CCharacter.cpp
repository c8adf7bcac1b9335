/*
 * Answers questions about a character from its map data, the item table and the country list. The
 * weapon types go through the virtual hand item ids, so a subclass that overrides those changes
 * the types too.
 */
#include "scene/unused/CCharacter.h"

#include "model/countries/CCountry.h"
#include "res/tables/ZELTableManager.h"
#include "scene/entities/Titles.h"

namespace {

uint32_t kindOfItem(uint32_t baseId) {
  const _ObjectBase* const row = ZELTableManager::getInstance()->getObjectBase(baseId);
  return row ? row->kind : 0;
}

}  // namespace

uint32_t CCharacter::GetLeftWeaponType() const { return kindOfItem(leftHandItemId()); }
uint32_t CCharacter::GetRightWeaponType() const { return kindOfItem(rightHandItemId()); }
bool CCharacter::IsEmperor() const { return hasImperialTitle(m_data); }
bool CCharacter::IsKing() const { return hasRoyalTitle(m_data); }

const char* CCharacter::GetCountryName() {
  // Kept in the member because the returned pointer must outlive this call.
  m_countryName = CCountry::Singleton->nameOf(m_data.countryId);
  return m_countryName.c_str();
}
