#pragma once
// Texts and orders of the social window's pages.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base.h"
#include "model/social/Group.h"
#include "protocol/Relations.h"

// ---- Relations

using Relations = std::map<std::string, stRelation>;  // by name

// Adds or updates the entry.
void applyRelationStatus(Relations&, const stRelationStatusCmd&);
// Those of one type: online before offline, then by name. The friends begin with the spouse.
std::vector<const stRelation*> listedRelations(const Relations&, RelationType);
// The grade of a marriage or friendship with its points; empty for the other types.
std::string getConnGrade(RelationType, uint16_t intimacy);

// ---- Guild and family

// The number that the text begins with, such as "10.000"; 0 without one. None: it doesn't fit the request.
std::optional<uint32_t> donationAmount(std::string text);
// The first ten rows of a CountryRanking, as one chat line.
std::string groupRankingText(GroupKind, const Message&);

// ---- Adoption and country

std::string adoptionTermText(uint32_t seconds);

struct HonorStars {
  std::string text;
  Color3B color;
};
HonorStars honorStars(uint32_t stars);
bool isRulerCaption(std::string_view trimmedCaption);
