#include "sandbox/realm/world/Talk.h"

#include "protocol/NpcDialog.h"
#include "protocol/Quests.h"
#include "sandbox/realm/world/Npcs.h"

namespace realm {
namespace {

constexpr int kGreetingOrder = -20;

// An action is a quest option whose number the client sends back.
constexpr char kActionWord[] = "action";
struct Actions {
  std::map<uint32_t, std::function<void(Player&)>> offered;
  uint32_t lastId = 0;
};
constexpr Unsaved<Actions> kActions;
constexpr Unsaved<uint32_t> kTalkingNpc;  // 0: the window has closed with an action

const std::map<uint32_t, const char*> kGreetings = {
    {npc::Elder,
     "Lão trông coi Phượng Hoàng thành đã bốn mươi năm. Người mới cứ tới gặp lão. Về sau, ai có dấu trên đầu "
     "là đang cần người giúp."},
    {npc::Smith, "Ta bán vũ khí, sửa đồ mòn, và cho mượn lò nếu ngươi muốn tự tay rèn lấy."},
    {npc::Apothecary,
     "Thuốc bổ huyết, thuốc dưỡng thần đều có cả. Mang dược liệu tới thì tự luyện cũng được."},
    {npc::Grocer, "Áo mũ, túi vải, bùa đi đường, thứ gì tiệm cũng có. Đồ không dùng nữa tôi cũng mua."},
    {npc::Storekeeper, "Hành trang chật thì gửi đồ vào rương. Tôi giữ, không mất một sợi chỉ."},
    {npc::Postman, "Thư từ, bạc và vật phẩm, gửi cho ai tôi cũng đưa tận tay."},
    {npc::Cook, "Có thịt, có nấm thì vào bếp. Ăn no mới có sức đi đường."},
    {npc::Jeweler,
     "Đục lỗ, đổi thuộc tính, nâng cấp trang bị: cứ giao cho đôi tay này. "
     "Khảm Hồn Phách Thạch thì dùng Nguyệt Quang Bảo Hạp."},
    {npc::Barber, "Đổi kiểu tóc, sửa dung mạo. Ra khỏi đây, bằng hữu cũng phải nhìn hai lần."},
    {npc::Groom, "Tôi chăm ngựa và thú nuôi. Từ cấp 30 là cưỡi được rồi."},
    {npc::GuildSteward, "Lập bang, xin vào bang hay bầu bang chủ, đều ghi sổ ở chỗ ta."},
    {npc::FamilyElder, "Cây có cội, người có tộc. Muốn lập gia tộc hay bầu tộc trưởng thì nói với lão."},
    {npc::Official, "Bản quan lo việc nước: quốc tịch, thuế khóa, bang giao và chiến sự."},
    {npc::General, "Quân đội do ta ghi danh. Muốn lập quân hay tra quân số thì cứ hỏi."},
    {npc::TempleKeeper, "Thái Miếu dựng nên từ từng viên gạch. Công của nước nào, lão đều ghi lên bảng."},
    {npc::Trainer, "Võ công không luyện thì mai một. Ta dạy người mới, và ngày nào cũng có bài tập."},
    {npc::Guard,
     "Tôi canh lối vào thành. Lợn rừng ở phía bắc, sói ở phía nam, qua cầu là mỏ sắt. Chớ vào rừng trúc, ở "
     "đó có sơn tặc."},
    {npc::Hunter, "Qua được rừng trúc là khá lắm. Ở Nam Giao còn có hổ, và sâu hơn nữa là Ngưu Ma Vương."},
    {npc::Farmer, "Lợn rừng ở ngay quanh đây. Bấm vào một con để đánh, rồi bấm vào đồ nó rơi ra để nhặt."},
    {npc::Shepherd, "Sói xám quanh đây dữ hơn lợn rừng. Hết máu thì uống thuốc, hoặc ngồi nghỉ một lát."},
    {npc::Herbalist, "Nhân sâm mọc quanh đây. Bấm vào một bụi rồi đứng yên cho tới khi hái xong."},
    {npc::Miner, "Mỏ sắt ở ngay đây. Bấm vào một mỏ rồi đứng yên cho tới khi đào xong."},
    {npc::Scout, "Nam Giao không dành cho người mới: có sơn tặc, có hổ, và tận phía nam là Ngưu Ma Vương."},
};

void greet(Dialog& dialog) {
  if (const auto found = kGreetings.find(dialog.npcId); found != kGreetings.end()) dialog.say(found->second);
}

void runAction(Player& player, const QuestCommand& request) {
  auto& offered = kActions.of(player).offered;
  const auto chosen = offered.extract(+request.id);
  if (!chosen || request.word.view() != kActionWord) return;
  offered.clear();
  kTalkingNpc.of(player) = 0;
  chosen.mapped()(player);
}

// talk NAME NPC
void talkByCommand(Arguments& words) {
  Player& player = words.player();
  const Npc* const npc = findNpcOfKind(words.world, words.number());
  if (!npc || !player.inSight.contains(npc->id)) throw std::runtime_error("No such NPC is in sight.");
  startTalk(player, npc->id);
}

const Service kTalk{
    on<NpcTalkRequest>(
        "talk", [](Player& player, const NpcTalkRequest& request) { startTalk(player, request.npcId); }),
    on<QuestCommand>("npc-action", runAction),
    when(events::talking, greet, kGreetingOrder),
    command("talk", talkByCommand),
};

std::string pageName(size_t index) { return index == 0 ? "MainDialog" : "Page" + std::to_string(index); }

}  // namespace

std::string Dialog::literal(std::string_view text) {
  std::string quoted = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\' || c == '\n') quoted += '\\';
    quoted += c;
  }
  return quoted + '"';
}

void Dialog::page(std::string_view label, const std::function<void()>& fill) {
  add("AddDialogItem", label, pageName(m_pages.size()));
  const size_t parent = std::exchange(m_current, m_pages.size());
  m_pages.emplace_back();
  fill();
  add("AddDialogItem", "Quay lại", pageName(parent));
  m_current = parent;
}

void Dialog::action(std::string_view label, std::function<void(Player&)> function) {
  Actions& actions = kActions.of(player);
  actions.offered[++actions.lastId] = std::move(function);
  add("AddTaskCmdItem", label, kActionWord, actions.lastId, 0);
}

std::string Dialog::script() const {
  std::string text;
  for (size_t i = 0; i < m_pages.size(); ++i)
    text += "function " + pageName(i) + "()\n" + m_pages[i] + "  AddCloseItem(\"Tạm biệt\")\nend\n";
  return text;
}

void startTalk(Player& player, uint32_t npcTempId) {
  const Npc* const npc = player.inSight.contains(npcTempId) ? findNpc(player.world, npcTempId) : nullptr;
  const bool isTownsperson = npc && !npc->isMonster() && !npc->isResource() && !npc->pet;
  if (!player.isAlive() || (!isTownsperson && npcTempId != kPortableShop))
    return player.send(NpcScript{.npcId = npcTempId});
  kActions.of(player).offered.clear();
  kTalkingNpc.of(player) = npcTempId;
  Dialog dialog(player, npc ? npc->npcId : kPortableShop);
  events::talking(dialog);
  player.send(MessageBuilder(NpcScript{.npcId = npcTempId, .show = 1}).addText(dialog.script()));
}

void renewTalk(Player& player) {
  if (const uint32_t id = kTalkingNpc.of(player); player.inSight.contains(id)) startTalk(player, id);
}

Registration onTalk(uint32_t npcId, std::function<void(Dialog&)> function, int order) {
  return when(
      events::talking,
      [npcId, function = std::move(function)](Dialog& dialog) {
        if (dialog.npcId == npcId) function(dialog);
      },
      order);
}

}  // namespace realm
