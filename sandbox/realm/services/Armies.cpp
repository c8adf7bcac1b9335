// Armies, with their generals and captains. All countries share one list.
#include "protocol/Countries.h"
#include "protocol/CountryWars.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

constexpr char kCity[] = "Phượng Hoàng";  // short enough for the column of the country page

enum ArmyRank : uint32_t { kNoRank, kCaptain, kGeneral };

struct Army {
  std::string name, general;
  // The default lets an army be made from a name and a general alone, as found() does.
  std::vector<std::string> captains = {};
  auto fields() { return std::tie(name, general, captains); }
};
// Ids aren't lasting: when the first of three armies ends, 2 and 3 become 1 and 2. Whatever must
// outlive a change of the list goes by the army's name.
constexpr Saved<std::vector<Army>> kArmies{"armies"};   // an army's id is its index plus 1
// Names and not pointers, because the vector moves its armies when it grows or when one of them
// ends.
constexpr Unsaved<std::set<std::string>> kInvitations;  // of a player: the armies

// A character is in one army at most, as founding and joining both ask for kNoRank first; so the
// first match is the only one. The pointer holds until the list changes.
Army* armyOf(World& world, const std::string& name) {
  for (Army& army : kArmies.of(world))
    if (army.general == name || std::ranges::count(army.captains, name)) return &army;
  return nullptr;
}

ArmyRank rankOf(const Player& player) {
  const Army* const army = armyOf(player.world, player.name());
  if (!army) return kNoRank;
  return army->general == player.name() ? kGeneral : kCaptain;
}

void addFirstArmies(World& world) {
  // A saved list is kept as it is. If the last army has ended, the next start brings these two
  // back.
  if (kArmies.of(world).empty())
    kArmies.of(world) = {{"Thiết Kỵ", "HùngAnh", {"ThiếtSơn", "LãngTử", "AnDương"}},
                         {"Cấm Vệ", "VănMinh", {"ThuCúc"}}};
}

// ---- Lists

void sendArmies(Player& player, const ArmyListRequest& request) {
  std::vector<stRtnArmyListUserCmd::Army> rows;
  // The id is raised before it is used, so the first row gets 1, the number that sendDetail
  // expects back.
  for (uint32_t id = 0; const Army& army : kArmies.of(player.world))
    rows.push_back({++id, fixedText<32>(army.name), fixedText<32>(kCity), fixedText<32>(army.general),
                    static_cast<uint32_t>(army.captains.size())});
  player.send(listOf(stRtnArmyListUserCmd{.kind = request.value}, rows));
}

void sendDetail(Player& player, const ArmyDetailRequest& request) {
  const std::vector<Army>& armies = kArmies.of(player.world);
  // Ids come from the client. With two armies 1 and 2 pass; 0 must be caught here, since 0 - 1
  // would index far outside the vector.
  if (request.value == 0 || request.value > armies.size()) return;
  const Army& army = armies[request.value - 1];
  std::vector<ArmyDetail::Captain> rows;
  rows.reserve(army.captains.size());
  for (const std::string& name : army.captains) rows.push_back({.name = fixedText<32>(name)});
  player.send(listOf(ArmyDetail{.name = fixedText<32>(army.name),
                                .city = fixedText<32>(kCity),
                                .general = fixedText<32>(army.general)},
                     rows));
}

void sendRank(Player& player, const GeneralRankRequest&) {
  if (rankOf(player) == kNoRank) return void(refuse(player, "Bạn không ở trong quân đội nào."));
  // The division drops the remainder: levels 1 to 19 give 1, level 45 gives 1 + 2 = 3. The
  // experience is the same for everybody.
  player.send(
      GeneralRank{.level = 1 + player.character.level / 20, .experience = 350, .neededExperience = 1000});
}

// ---- Founding

bool mayLead(const Player& candidate, const Player& founder) {
  // The founder himself passes too, as long as he has no rank. found() asks again, because the
  // candidate may have joined an army since the list was sent.
  return candidate.character.country == founder.character.country && rankOf(candidate) == kNoRank;
}

void sendCandidates(Player& player, const GeneralCandidatesRequest&) {
  std::vector<GeneralCandidates::Row> rows;
  for (const Player& other : player.world.players)
    if (mayLead(other, player)) rows.push_back({other.id, fixedText<32>(other.name())});
  player.send(listOf(GeneralCandidates{}, rows));
}

bool found(Player& player, const CreateArmyRequest& request) {
  // A city lord passes by his title alone; checkKing is asked only about the others.
  if (player.character.title != kCityLordTitle && !checkKing(player)) return false;
  std::vector<Army>& armies = kArmies.of(player.world);
  const std::string name = request.name.text();
  Player* const general = player.world.findPlayer(request.general.view());
  if (!general || !mayLead(*general, player)) return refuse(player, "Người này không thể làm Tướng quân.");
  // Names must be unique, since recruit() and leaveArmy() find an army by its name.
  if (name.empty() || std::ranges::count(armies, name, &Army::name))
    return refuse(player, "Tên này không dùng được.");
  // The army is stored before characterChanged, because the rank shown to others is worked out
  // from this list.
  armies.push_back({name, general->name()});
  characterChanged(*general);
  notice(*general, "Bạn nay là Tướng quân của quân đội " + name + ".");
  notice(player, "Đã thành lập quân đội " + name + ".");
  return true;
}

// ---- Joining and leaving

bool invite(Player& general, std::string_view name) {
  if (rankOf(general) != kGeneral) return refuse(general, "Bạn không phải Tướng quân.");
  Player* const invitee = general.world.findPlayer(name);
  if (!invitee || rankOf(*invitee) != kNoRank) return refuse(general, "Không thể chiêu mộ người này.");
  if (hasBlocked(*invitee, general)) return refuse(general, refusalOfBlocked(invitee->name()));
  // A reference is enough here, as nothing below changes the list of armies.
  const std::string& army = armyOf(general.world, general.name())->name;
  // The invitation is noted on the realm's side, and recruit() accepts no answer without it. In a
  // set, a second invitation to the same army adds nothing.
  kInvitations.of(*invitee).insert(army);
  invitee->send(ArmyInvitation{.name = fixedText<32>(name), .army = fixedText<40>(army)});
  return true;
}

// A general's request and the invitee's answer are the same message; only the latter has an answer.
void recruit(Player& player, const ArmyInvitation& message) {
  if (message.answer == 0) {
    invite(player, message.name.view());
    return;
  }
  const std::string name = message.army.text();
  std::vector<Army>& armies = kArmies.of(player.world);
  const auto army = std::ranges::find(armies, name, &Army::name);
  // Any answer uses up the invitation, a refusal too. An answer to an army that never invited him
  // is ignored without a word.
  if (!kInvitations.of(player).erase(name)) return;
  // The army may have ended since the invitation, so `army` is compared with the end before it is
  // used. The general may also be away; then only his notice is left out.
  Player* const general = army == armies.end() ? nullptr : player.world.findPlayer(army->general);
  if (message.answer != ArmyInvitation::kYes) {
    if (general) notice(*general, player.name() + " đã từ chối gia nhập quân đội.");
    return;
  }
  if (army == armies.end()) return void(refuse(player, "Quân đội này không còn nữa."));
  // He was free when he was invited, but may have founded or joined another army since. Without
  // this check he would be in two.
  if (rankOf(player) != kNoRank) return void(refuse(player, "Bạn đã ở trong một quân đội."));
  army->captains.push_back(player.name());
  characterChanged(player);
  const std::string news = player.name() + " đã gia nhập quân đội " + army->name + ".";
  notice(player, news);
  if (general) notice(*general, news);
}

void acceptAsBot(Player& bot, ArmyInvitation invitation) {
  invitation.answer = ArmyInvitation::kYes;
  // The answer takes the same way as a client's. It comes a little later, and the lambda holds its
  // own copy of the message.
  bot.after(300ms, [invitation](Player& self) { self.request(invitation); });
}

// An army ends with its general.
void leaveArmy(World& world, const std::string& name) {
  Army* const army = armyOf(world, name);
  // Not being in an army is normal here: this also runs for whoever changes his country or is
  // deleted.
  if (!army) return;
  // To be called after the list has changed, so that characterChanged finds the soldier without
  // his rank. One who is away has no figure to renew, so only the notice is made.
  const auto release = [&](const std::string& soldier, const std::string& news) {
    if (Player* const player = world.findPlayer(soldier)) characterChanged(*player);
    notice(world, soldier, news);
  };
  if (army->general != name) {
    std::erase(army->captains, name);
    return release(name, "Bạn đã rời quân đội.");
  }
  // A copy, because erase_if destroys the army or moves another into its place, while the names
  // are still needed for the news. A general with three captains makes four releases.
  const Army former = *army;
  std::erase_if(kArmies.of(world), [&](const Army& other) { return other.name == former.name; });
  release(former.general, "Quân đội " + former.name + " đã giải tán.");
  for (const std::string& captain : former.captains)
    release(captain, "Quân đội " + former.name + " đã giải tán.");
}

void takeLeave(Player& player, const LeaveArmyRequest&) {
  // leaveArmy() says nothing to somebody without an army, so the refusal has to come from here.
  if (rankOf(player) == kNoRank) return void(refuse(player, "Bạn không ở trong quân đội nào."));
  leaveArmy(player.world, player.name());
}

void addGeneralOptions(Dialog& dialog) {
  dialog.add("QueryArmy", "Xem các quân đội");
  dialog.page("Việc quân ngũ", [&] {
    // A general is warned here, before he chooses to leave, that his army would end with him.
    dialog.say(rankOf(dialog.player) == kGeneral ? "Tướng quân mà rời đi thì quân đội cũng giải tán."
                                                 : "Quân lệnh như sơn.");
    dialog.add("CreateArmy", "Lập quân đội mới");
    dialog.add("RecruitArmyer", "Chiêu mộ đội trưởng");
    dialog.add("LeaveArmy", "Rời quân đội");
    dialog.add("AddQueryGenInfo", "Xem cấp tướng");
  });
}

const Service kArmyService{
    on<ArmyListRequest>("armies", sendArmies),
    on<ArmyDetailRequest>("army-detail", sendDetail),
    on<GeneralRankRequest>("general-rank", sendRank),
    on<GeneralCandidatesRequest>("general-candidates", sendCandidates),
    on<CreateArmyRequest>("found-army", found),
    on<ArmyInvitation>("recruit", recruit),
    on<LeaveArmyRequest>("leave-army", takeLeave),
    when(events::countryChanged, [](Player& player) { leaveArmy(player.world, player.name()); }),
    when(events::deleted, leaveArmy),
    when(events::listsName,
         [](World& world, const std::string& name) { return armyOf(world, name) != nullptr; }),
    observe<ArmyInvitation>(acceptAsBot),
    when(events::started, addFirstArmies),
    when(events::describingMapData,
         [](const Player& player, t_MapUserData& data) { data.armyRank = rankOf(player); }),
    onTalk(npc::General, addGeneralOptions),
    command("invite-to-army",
            [](Arguments& words) {
              // The general is named first and the invitee second. The invitation then goes
              // through the same checks as a client's request.
              Player& general = words.player();
              invite(general, words.word());
            }),
};

}  // namespace
}  // namespace realm
