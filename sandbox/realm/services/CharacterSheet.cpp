// Attribute points, titles, the barber, equipment sets, and looking at another player.
#include "protocol/CharacterSheet.h"

#include <algorithm>
#include <ctime>

#include "protocol/Outfits.h"
#include "sandbox/realm/world/Inspection.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// ---- Attribute points

void addPoints(Player& player, const AddPointRequest& request) {
  // The attribute is checked before it serves as an index. Points move from the free ones to the
  // spent ones in equal number, which is what lets refund() return them exactly.
  if (request.attribute < kAttributeCount && request.points <= player.character.freePoints) {
    player.character.freePoints -= request.points;
    kSpentPoints.of(player)[request.attribute] += static_cast<uint16_t>(request.points);
  }
  characterChanged(player);  // also after a refusal: the client has already changed its copy
}

// Empties the counter while reading it, so a second refund of the same attribute adds nothing.
// Telling the client is left to the caller, who may refund several in a row.
void refund(Player& player, int attribute) {
  player.character.freePoints += std::exchange(kSpentPoints.of(player)[attribute], 0);
}

void resetAttribute(Player& player, const ResetAttributeRequest& request) {
  _Object* const pill = findItem(player, static_cast<uint32_t>(request.itemId));
  // The client names the item, so it must be in his possession and of the right kind. The
  // attribute is checked here too, because the next line uses it as an index.
  if (!pill || pill->baseId != ItemId::SingleAttributeReset || request.attribute >= kAttributeCount) return;
  // Checked before the pill is consumed, so that it isn't wasted on an attribute with nothing to
  // return.
  if (kSpentPoints.of(player)[request.attribute] == 0)
    return void(refuse(player, "Thuộc tính này chưa được cộng điểm."));
  consumeItem(player, *pill);
  refund(player, request.attribute);
  characterChanged(player);
}

void resetAllAttributes(Player& player, const ResetPointsRequest& request) {
  constexpr uint32_t kBeginnersReset = 752;
  // The client also says which item pays. Only these two are accepted, otherwise any cheap item
  // could be handed in.
  if (request.baseId != kBeginnersReset && request.baseId != item::AttributeReset) return;
  // As many zeros as there are attributes means that nothing was spent, and the item stays in the
  // bag. Otherwise it must be taken successfully before any points come back.
  if (std::ranges::count(kSpentPoints.of(player), 0) == kAttributeCount)
    refuse(player, "Bạn chưa cộng điểm thuộc tính nào.");
  else if (takeItem(player, request.baseId))
    for (int attribute = 0; attribute < kAttributeCount; ++attribute) refund(player, attribute);
  characterChanged(player);
}

// Crafts and what he couldn't learn again are kept. Books come back like the points.
void resetSkills(Player& player, const ResetPointsRequest& request) {
  constexpr uint32_t kBeginnersReset = 753;
  if (request.baseId != kBeginnersReset && request.baseId != item::SkillReset) return;
  // Answers 0 for a skill of another school just as for one not learned, so the checks and the
  // loop below agree on what is reset.
  const auto levelToReset = [&](const _SkillBase& row) {
    return isOfOwnSchool(player, row) ? skillLevel(player, row.id) : uint16_t{0};
  };
  const auto& skills = tablesOf(player.world).skills;
  if (std::ranges::none_of(skills, [&](const auto& entry) { return levelToReset(entry.second) > 0; }))
    return void(refuse(player, "Bạn chưa học kỹ năng nào của hệ mình."));
  const auto books = std::ranges::count_if(skills, [&](const auto& entry) {
    return entry.second.bookItem != 0 && levelToReset(entry.second) > 0;
  });
  // The books need a free cell each, and this is settled before the item is taken. Past that point
  // nothing is refused, so a reset isn't left half done for want of room. cmp_greater compares the
  // signed count with the unsigned size correctly.
  if (std::cmp_greater(books, freeBagCells(player).size()))
    return void(refuse(player, "Hành trang không đủ chỗ để nhận lại bí kíp."));
  if (!takeItem(player, request.baseId)) return;
  for (const auto& [key, row] : skills) {
    const uint16_t level = levelToReset(row);
    if (level == 0) continue;
    // One book comes back whatever the level, but a point for each level: a skill at level 4
    // returns 4 points. Setting the level to 0 makes levelToReset() skip any later row with the
    // same id.
    if (row.bookItem != 0) giveItem(player, row.bookItem);
    player.character.skillPoints += level;
    setSkillLevel(player, row.id, 0);
  }
  characterChanged(player);
}

// ---- Titles

constexpr uint32_t kNewcomer = 25;  // this title and the next ones last forever

// Those that the realm grants, named as their cards in sandbox/pictures/character.py.
constexpr std::pair<uint32_t, const char*> kTitleNames[] = {{2, "Võ Lâm Chí Tôn"},
                                                            {4, "Chiến Thần"},
                                                            {11, "Kiếm Thánh"},
                                                            {13, "Đón Xuân"},
                                                            {16, "Thợ Săn Lão Luyện"},
                                                            {17, "Diệt Ngưu Vương"},
                                                            {kNewcomer, "Sơ Nhập Giang Hồ"},
                                                            {26, "Hiệp Khách"},
                                                            {27, "Đại Hiệp"}};

// Titles are numbered from 1, so title n stands in entries[n - 1]. That leaves 0 in `worn` for no
// title at all.
struct Titles {
  std::array<TitleEntry, kTitleCount> entries{};
  uint32_t worn = 0;
};
constexpr Saved<Titles> kTitles{"titles"};

// 30 days are 2,592,000 seconds, counted from the wall clock because the date is saved with the
// player.
uint32_t inAMonth() { return static_cast<uint32_t>(Clock::wallSeconds()) + 30 * 24 * 3600; }

// Titles never expire here: those with a date are renewed.
void sendTitles(Player& player, const TitleListRequest&) {
  // An expiry of 0 means no date and is left alone. The renewal happens when the list is asked
  // for, and it is written to the saved entries, so the copy sent below has the new dates.
  for (TitleEntry& title : kTitles.of(player).entries)
    if (title.expiry != 0 && title.expiry <= Clock::wallSeconds()) title.expiry = inAMonth();
  stResponsePropertyUserCmdChenghao list{};
  std::ranges::copy(kTitles.of(player).entries, list.titles);
  player.send(list);
}

void wearTitle(Player& player, const WearTitleRequest& request) {
  Titles& titles = kTitles.of(player);
  // The range is tested first, because title 0 would otherwise reach before the array. A title
  // that isn't activated leaves the worn one in place, and the client is told the current state
  // either way.
  if (request.title >= 1 && request.title <= kTitleCount && titles.entries[request.title - 1].isActivated())
    titles.worn = request.title;
  characterChanged(player);
}

void removeTitle(Player& player, const RemoveTitleRequest&) {
  kTitles.of(player).worn = 0;
  characterChanged(player);
}

void grantTitles(Player& player, Preset preset) {
  // A beginner gets title 25 alone, in entries[24] with expiry 0. An experienced player gets the
  // whole table, where the titles below 25 carry a date a month ahead.
  for (const auto& [title, name] : kTitleNames)
    if (title == kNewcomer || isExperienced(preset))
      kTitles.of(player).entries[title - 1] = {TitleEntry::kActivated, title < kNewcomer ? inAMonth() : 0};
}

// The title of an office comes first.
void showTitle(const Player& player, t_MapUserData& data) {
  // Leaves data.title as it is if no title is worn, since 0 matches no row. The same goes for a
  // worn title whose name isn't in the table.
  if (!player.character.title.empty()) return;
  for (const auto& [title, name] : kTitleNames)
    if (title == kTitles.of(player).worn) data.title.set(name);
}

// ---- The barber

uint32_t sexCode(const Player& player) { return player.character.isMale() ? 1 : 2; }

void changeHair(Player& player, const HairChangeRequest& request) {
  Character& character = player.character;
  const Tables& tables = tablesOf(player.world);
  // The character keeps the lower 24 bits only, so the comparison with his present colour uses
  // them. The table is searched with the full value as requested.
  const uint32_t rgb = request.color & 0xFFFFFF;
  // The id alone isn't enough: the row must also be for the character's sex, so a style of the
  // other sex counts as unknown.
  const auto style = std::ranges::find_if(tables.hairStyles, [&](const _HairStyle& row) {
    return row.id == request.style && row.characterType == sexCode(player);
  });
  const auto color = std::ranges::find_if(tables.hairColors,
                                          [&](const _HairColor& row) { return row.colour == request.color; });
  // What he already has is free, and what the tables don't know is ignored. These two flags also
  // guard the iterators: a price is read only where a row was found.
  const bool newStyle = request.style != character.hairStyle && style != tables.hairStyles.end();
  const bool newColor = rgb != character.hairColour && color != tables.hairColors.end();
  // Style and colour are paid in one sum, so he gets both or neither. A style for 200 and a colour
  // for 100 need 300.
  if (pay(player, (newStyle ? style->price : 0) + (newColor ? color->price : 0))) {
    if (newStyle) character.hairStyle = request.style;
    if (newColor) character.hairColour = rgb;
  }
  characterChanged(player);
}

void changeHead(Player& player, const HeadChangeRequest& request) {
  const auto& heads = tablesOf(player.world).heads;
  const auto head = std::ranges::find_if(heads, [&](const _HeadList& row) {
    return row.picture == request.value && row.characterType == sexCode(player);
  });
  // The payment is tried only once the head is found for his sex, and the face changes only if it
  // succeeds. The client hears the result in each case.
  if (head != heads.end() && pay(player, head->price)) player.character.face = request.value;
  characterChanged(player);
}

// ---- Equipment sets

constexpr Saved<std::map<uint32_t, One_Key_Equip>> kOutfits{"outfits"};

void sendOutfits(Player& player, const OutfitListRequest&) {
  OutfitList list{};
  // The stored index goes straight into the array. That holds because saveOutfit() lets in only
  // those below kOutfitCount; sets that were never saved stay zeroed.
  for (const auto& [index, set] : kOutfits.of(player)) list.sets[index] = set;
  player.send(list);
}

void saveOutfit(Player& player, const SaveOutfitRequest& request) {
  // Replaces a set saved earlier under the same index; an index out of range is ignored without a
  // notice. The plus turns the field into a plain value, which the map can take by reference.
  if (request.set.index < kOutfitCount) kOutfits.of(player)[+request.set.index] = request.set;
}

// ---- Looking at a character

void viewCharacter(Player& player, const ViewCharacterRequest& request) {
  // Accepts both forms of id: permanentId(0) + 7 becomes 7, while a smaller number is used as it
  // stands.
  const uint32_t id = request.id > permanentId(0) ? request.id - permanentId(0) : +request.id;
  // The online player comes first, as he holds the live state. For someone offline a temporary
  // Player is built around the stored character, and it lasts just until sendCharacter() returns.
  if (const Player* online = player.world.findPlayer(id)) {
    sendCharacter(player, *online);
  } else if (Character* character = player.world.accounts.findCharacter(id)) {
    sendCharacter(player, Player(player.world, *character));
  } else {
    refuse(player, "Không tìm thấy người chơi này.");
  }
}

// The prepared set gear is soul-locked, so that it earns set bonuses. The partner has a horse to look at.
void prepareGear(Player& player, Preset preset) {
  if (isExperienced(preset))
    for (auto& [id, item] : itemsOf(player))
      if (item.location.isWorn() && (item.kindFlags & ItemQuality::SetPiece)) item.locked = 1;
  // The locking above is for every experienced preset, the horse and its gear for the partner
  // alone.
  if (preset != Preset::Partner) return;
  player.character.mount = npc::Horse;
  for (const uint32_t baseId : {item::Horseshoe, item::Saddle}) {
    // The item's table row names the cell where it is worn. Both rows are used without a test, so
    // the tables must contain the horseshoe and the saddle.
    const auto cell = static_cast<uint16_t>(findItemRow(player.world, baseId)->equipSlot);
    putItem(player, makeItem(player.world, baseId), {LocationType::Worn, 0, 0, cell});
  }
}

// wear NAME ITEM
void wearByCommand(Arguments& words) {
  Player& player = words.player();
  const int baseId = words.number();
  // An item already in the bag is used rather than a second one made. The bag is searched again
  // afterwards, because giving fails when there is no room.
  if (!findInBag(player, baseId)) giveItem(player, baseId);
  const _Object* const item = findInBag(player, baseId);
  if (!item) throw std::runtime_error("The bag is full.");
  const auto cell = static_cast<uint16_t>(findItemRow(player.world, baseId)->equipSlot);
  // Sent as the player's own request instead of moving the item here, so that the command takes
  // the same way as a swap by hand.
  player.request(stSwapObjectPropertyUserCmd{.thisId = item->thisId, .to = {LocationType::Worn, 0, 0, cell}});
}

// ResetPointsRequest is registered twice, and kSkillsId sets the skills apart from the attributes.
// Both handlers still check the paying item themselves.
const Service kCharacterSheet{
    on<AddPointRequest>("add-points", addPoints),
    on<ResetAttributeRequest>("reset-attribute", resetAttribute),
    on<ResetPointsRequest>("reset-attributes", resetAllAttributes),
    on<ResetPointsRequest>("reset-skills", resetSkills, ResetPointsRequest::kSkillsId),
    on<TitleListRequest>("titles", sendTitles),
    on<WearTitleRequest>("wear-title", wearTitle),
    on<RemoveTitleRequest>("remove-title", removeTitle),
    on<HairChangeRequest>("change-hair", changeHair),
    on<HeadChangeRequest>("change-head", changeHead),
    on<OutfitListRequest>("outfits", sendOutfits),
    on<SaveOutfitRequest>("save-outfit", saveOutfit),
    on<ViewCharacterRequest>("view-character", viewCharacter),
    offer(npc::Barber, "AddHairDialog", "Làm tóc"),
    offer(npc::Barber, "AddHeadListDialog", "Sửa dung mạo"),
    command("wear", wearByCommand),
    when(events::created, grantTitles),
    when(events::created, prepareGear),
    when(events::describingMapData, showTitle),
    when(events::describingMainData,
         [](const Player& player, t_MainUserData& data) { data.wornTitle = kTitles.of(player).worn; }),
};

}  // namespace
}  // namespace realm
