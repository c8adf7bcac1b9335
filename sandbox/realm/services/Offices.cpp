// A country's king, its six offices and its notice.
#include "protocol/Countries.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Keeps a court for each country: its notice, the holders of its offices and the level of its
// guards. What a king changes passes checkKing, is written to the Court and then goes through
// announce, which sends the court again with a chat line to the players of that country. An office
// is known by its index in kOffices, which serves as the key of the holders, in message ids and in
// dialogue options. Appointing runs straight from a dialogue action, while dismissal and the guard
// level have message handlers.
struct Office {
  const char *label, *title, *firstHolder;
};
// In the order of the messages that announce them and of those that vacate them.
constexpr Office kOffices[] = {
    {"Tả Bộ đầu", "Bộ đầu", "ThiếtSơn"},       {"Hữu Bộ đầu", "Bộ đầu", "LãngTử"},
    {"Tả Ngự sử", "Ngự sử đại phu", "ThuCúc"}, {"Hữu Ngự sử", "Ngự sử đại phu", "AnDương"},
    {"Nguyên soái", "Nguyên soái", "HùngAnh"}, {"Tể tướng", "Tể tướng", "VănMinh"}};
constexpr uint8_t kOfficeCount = std::size(kOffices);
// Office 0 gets option 8, office 3 gets 8 + 2 * 3 = 14 and office 5 gets 18.
constexpr int kFirstDismissalOption = 8;  // of the script function AddAppointMember; every second number
constexpr uint32_t kGuardLevels = 3;
constexpr char kDefaultKing[] = "LongĐế";

struct Court {
  std::string note = "Toàn dân đồng lòng, giữ yên bờ cõi.";
  std::map<uint8_t, std::string> holders;  // by office; an empty name: vacant
  uint32_t guardLevel = 1;
  auto fields() { return std::tie(note, holders, guardLevel); }

  // Fills in the prepared holder when an office is looked up for the first time. try_emplace
  // leaves an existing key alone, even one with an empty name, so a vacancy has to be stored as an
  // empty string: erasing the key would bring the first holder back. The office must be below
  // kOfficeCount, since it indexes kOffices.
  std::string& holder(uint8_t office) {
    return holders.try_emplace(office, kOffices[office].firstHolder).first->second;
  }
};
constexpr Saved<std::map<uint32_t, Court>> kCourts{"courts"};  // by country

// A country without a saved court gets a default one here, through the map's operator[].
Court& courtOf(const Player& player) { return kCourts.of(player.world)[player.character.country]; }

// Several prepared characters may be kings of one country. Each sees itself, and the others see the newest.
std::string kingOf(const Player& player) {
  if (isKing(player)) return player.name();
  const Character* newest = nullptr;
  // A title counts if it ends in "Quốc vương", so other words may stand before it. The highest id
  // is taken as the newest, and without a match kDefaultKing is shown.
  for (const Character* each : player.world.accounts.characters())
    if (each->country == player.character.country && each->title.ends_with("Quốc vương") &&
        (!newest || each->id > newest->id))
      newest = each;
  return newest ? newest->name : kDefaultKing;
}

void sendCourt(Player& player) {
  Court& court = courtOf(player);
  const bool hasCourt = findCountry(player.character.country)->forNewCharacters;  // the neutral region hasn't
  // For the neutral region the same messages go out with empty texts, rather than none at all.
  const auto shown = [hasCourt](const std::string& text) { return hasCourt ? text : std::string(); };
  player.send(stUpdateCountryKingUserCmd{.name = fixedText<32>(shown(kingOf(player)))});
  for (uint8_t office = 0; office < kOfficeCount; ++office)
    player.send(MessageBuilder(CountryOfficer{.name = fixedText<32>(shown(court.holder(office)))},
                               CountryOfficer::idFor(CountryOffice{office})));
  player.send(CountryNoteRequest{.value = fixedText<255>(shown(court.note))});  // it has the request's layout
}

// Tells everybody of the king's country.
void announce(const Player& king, const std::string& news) {
  // The country is read from the player passed in, who needn't be a king: resign passes the
  // official who steps down.
  for (Player& player : king.world.players) {
    if (player.character.country != king.character.country) continue;
    sendCourt(player);
    systemLine(player, news);
  }
}

void setNote(Player& king, const CountryNoteRequest& request) {
  if (!checkKing(king)) return;
  courtOf(king).note = request.value.text();
  announce(king, "Quốc gia có thông báo mới.");
}

void dismiss(Player& king, uint8_t office) {
  if (!checkKing(king)) return;
  // The exchange empties the office and yields the old name in one step, because the title and the
  // messages below still need that name. If the office was vacant already, it writes empty over
  // empty, and the early return leaves nothing changed.
  const std::string former = std::exchange(courtOf(king).holder(office), {});
  if (former.empty()) return void(refuse(king, "Chức này đang bỏ trống."));
  revokeTitle(king.world, former, kOffices[office].title);
  announce(king, former + " đã bị bãi miễn chức " + kOffices[office].label + ".");
  notice(king.world, former, std::string("Bạn không còn giữ chức ") + kOffices[office].label + ".");
  renewTalk(king);
}

// Offices refer to characters by name alone. Without this, a new character with the name of a
// deleted one would find himself in office.
void forgetDeleted(World& world, const std::string& name) {
  for (auto& [country, court] : kCourts.of(world))
    for (auto& [office, holder] : court.holders)
      if (holder == name) holder.clear();
}

void appoint(Player& king, uint8_t office, const std::string& name) {
  std::string& holder = courtOf(king).holder(office);
  // The dialogue action that leads here can be chosen some time after its page was built, so the
  // rank of the king and the choice are checked again at this point. mayAppoint also gets the
  // present holder, which is why the reference is taken before the check.
  if (!checkKing(king) || !mayAppoint(king, holder, name)) return;
  holder = name;
  grantTitle(king.world, name, kOffices[office].title);
  announce(king, name + " đã được bổ nhiệm làm " + kOffices[office].label + ".");
  notice(king.world, name, std::string("Bạn nay là ") + kOffices[office].label + ".");
}

void resign(Player& player) {
  // The loop goes on after a match, so somebody who holds two offices leaves both, with an
  // announcement for each.
  for (uint8_t office = 0; office < kOfficeCount; ++office) {
    std::string& holder = courtOf(player).holder(office);
    if (holder != player.name()) continue;
    holder.clear();
    revokeTitle(player.world, player.name(), kOffices[office].title);
    announce(player, player.name() + " đã từ chức " + kOffices[office].label + ".");
  }
}

void setGuardLevel(Player& king, const ArmyLevelRequest& request) {
  // Levels run from 1 to 3. A value outside that range is dropped without a reply.
  if (!checkKing(king) || request.value < 1 || request.value > kGuardLevels) return;
  courtOf(king).guardLevel = request.value;
  announce(king, "Vệ binh của quốc gia nay ở cấp " + std::to_string(request.value) + ".");
  renewTalk(king);
}

// The client has a request to vacate an office, but none to fill it: that is an action of the dialogue.
void addOfficeOptions(Dialog& dialog, uint8_t office) {
  // Both texts are copies. The action further down captures its values too, because it runs when
  // the king chooses, after this function has returned and its locals are gone.
  const std::string label = kOffices[office].label, holder = courtOf(dialog.player).holder(office);
  if (!holder.empty())
    return dialog.page("Bãi miễn " + label + " " + holder, [&] {
      dialog.say("Bệ hạ thật muốn bãi miễn " + holder + "?");
      dialog.add("AddAppointMember", "Đúng, bãi miễn", kFirstDismissalOption + 2 * office);
    });
  dialog.page("Bổ nhiệm " + label, [&] {
    const std::vector<std::string> candidates = officeCandidates(dialog.player);
    dialog.say(candidates.empty() ? kNoCandidates : "Bệ hạ chọn ai làm " + label + "?");
    for (const std::string& name : candidates)
      dialog.action("Chọn " + name, [office, name](Player& king) { appoint(king, office, name); });
  });
}

void addOfficialOptions(Dialog& dialog) {
  Court& court = courtOf(dialog.player);
  for (uint8_t office = 0; office < kOfficeCount; ++office)
    if (court.holder(office) == dialog.player.name()) offerToResign(dialog, kOffices[office].label, resign);
  if (!isKing(dialog.player)) return;
  dialog.page("Bổ nhiệm và bãi miễn", [&] {
    dialog.say("Quan viên do Quốc vương định đoạt.");
    for (uint8_t office = 0; office < kOfficeCount; ++office) addOfficeOptions(dialog, office);
  });
}

void addGeneralOptions(Dialog& dialog) {
  dialog.page("Vệ binh quốc gia", [&] {
    dialog.say("Vệ binh đang ở cấp " + std::to_string(courtOf(dialog.player).guardLevel) + ".");
    for (uint32_t level = 1; level <= kGuardLevels; ++level)
      dialog.add("ArmymenLevel", "Đặt vệ binh cấp " + std::to_string(level), level);
  });
}

void onDismissals() {
  // Registers a handler for the message id of each office. The office is bound into the handler,
  // so dismiss learns it from the id under which the request came and not from the request's
  // content.
  for (uint8_t office = 0; office < kOfficeCount; ++office)
    on<OfficeAppointment>(
        "dismiss-officer", [office](Player& king, const OfficeAppointment&) { dismiss(king, office); },
        OfficeAppointment::idFor(office))();
}

const Service kOfficeService{
    on<CountryInfoRequest>("country-info", [](Player& player, const auto&) { sendCourt(player); }),
    on<CountryNoteRequest>("country-note", setNote),
    on<ArmyLevelRequest>("guard-level", setGuardLevel),
    onDismissals,
    when(events::deleted, forgetDeleted),
    when(events::listsName,
         [](World&, const std::string& name) {
           // The names that courts use by default are reported as listed, even when no character
           // bears them.
           return name == kDefaultKing || std::ranges::count(kOffices, name, &Office::firstHolder) > 0;
         }),
    onTalk(npc::Official, addOfficialOptions, 1),
    onTalk(npc::General, addGeneralOptions, 1),
};

}  // namespace
}  // namespace realm
