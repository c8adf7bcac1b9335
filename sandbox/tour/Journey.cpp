/*
 * Each journey enters itself, while it is built, into one list sorted by place; the list holds
 * plain pointers and doesn't own them.
 */
#include "sandbox/tour/Journey.h"

#include <algorithm>

namespace tour {
namespace {

// Created on first use, so journeys may be global objects of any file.
std::vector<const Journey*>& journeys() {
  static std::vector<const Journey*> all;
  return all;
}

}  // namespace

Journey::Journey(int itsPlace, std::string itsName, std::vector<Visit> itsVisits)
    : place(itsPlace), name(std::move(itsName)), visits(std::move(itsVisits)) {
  journeys().insert(std::ranges::upper_bound(journeys(), place, {}, &Journey::place), this);
}

const std::vector<const Journey*>& Journey::all() { return journeys(); }

}  // namespace tour
