/*
 * Keeps one list of pointers to the scenarios, sorted by place, which the constructor extends and
 * Scenario::all() hands out.
 */
#include "sandbox/tour/Scenario.h"

#include <algorithm>

namespace tour {
namespace {

// Created on first use, because scenarios in other files may be constructed before any global
// here.
std::vector<const Scenario*>& scenarios() {
  static std::vector<const Scenario*> all;
  return all;
}

}  // namespace

Scenario::Scenario(int itsPlace, std::string itsName, std::vector<Launch> itsLaunches, Needs itsNeeds)
    : place(itsPlace), name(std::move(itsName)), launches(std::move(itsLaunches)), needs(itsNeeds) {
  if (needs == Needs::Nothing && std::ranges::any_of(launches, &Launch::alongside)) needs = Needs::Network;
  scenarios().insert(std::ranges::upper_bound(scenarios(), place, {}, &Scenario::place), this);
}

const std::vector<const Scenario*>& Scenario::all() { return scenarios(); }

}  // namespace tour
