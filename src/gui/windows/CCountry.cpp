/*
 * Holds the one shared country list; a readable message replaces it whole, and an unreadable one
 * leaves it unchanged.
 */
#include "gui/windows/CCountry.h"

static CCountry countries;
CCountry* const CCountry::Singleton = &countries;

void CCountry::SetCountryList(const Message& message) {
  const auto* head = message.as<stCountryInfoUserCmd>();
  if (!head) return;
  const auto list = message.list<stCountryInfoUserCmd::Country>(sizeof *head, head->count);
  m_countries.assign(list.begin(), list.end());
}
