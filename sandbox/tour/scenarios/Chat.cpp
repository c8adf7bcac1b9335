// Chat, emotions, notices and boxes; and two real clients that exchange private lines, an item link and a
// voice clip, and talk on the channels of their groups.
#include <cmath>
#include <numbers>

#include "engine/backend/sound/AacWriter.h"
#include "engine/backend/sound/Samples.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/items/PlayerItems.h"
#include "model/items/ItemUtil.h"
#include "protocol/ItemKinds.h"
#include "render/sound/SoundFiles.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

constexpr char kSpeaker[] = "LạcHà", kListener[] = "BạchVân";
constexpr double kPitch = 440;

const std::deque<ChatMessage>& storedLines() {
  return ZELGameGuiManager::getInstance()->window<ZELGuiChat>()->messages();
}

const ChatMessage* findLine(uint32_t channel, const std::string& part) {
  for (const ChatMessage& line : storedLines())
    if (line.type == channel && line.text.find(part) != std::string::npos) return &line;
  return nullptr;
}

void openTab(Player& player, uint32_t channel) { player.tap(textf("chatTab%u", channel)); }

void write(Player& player, const std::string& text) {
  player.fill("chatInput", text);
  player.tap("chatSend");
}

void chatOnChannels(Player& player) {
  player.tap("miniChatBox");
  for (const auto& [channel, text] : {std::pair<uint32_t, std::string>{ChatType::World, "Xin chào thiên hạ!"},
                                      {ChatType::Country, "Đồng hương đâu rồi?"},
                                      {ChatType::Area, "Tối nay họp chợ nhé"},
                                      {ChatType::Nearby, "Ở đây đông vui quá"}}) {
    openTab(player, channel);
    write(player, text);
    player.checkSoon("comes back on " + ZELGuiChat::tabLabelForType(channel),
                     [&] { return findLine(channel, text); });
  }
  player.check("a bubble", mainPlayer().find(ZELEntity::kChatBubbleName));
  openTab(player, ChatType::Guild);
  write(player, "Có ai không?");
  player.see("Bạn chưa có bang hội.");
  openTab(player, ChatType::All);
  player.tell("say BạchLiên 26 Chào tân thủ #06");
  player.tell("small-talk");
  player.checkpoint("channels", "Chào tân thủ");

  player.tap("chatFaces");
  player.checkpoint("faces", "face10");
  player.tap("face10");
  player.tap("chatSend");
  player.checkSoon("the face travels as one letter", [] { return findLine(ChatType::Nearby, "\uF00A"); });

  player.tap("sender BạchLiên");
  player.checkpoint("the sender's menu", "Chat riêng");
  player.tap("Chat riêng");
  write(player, "Cảm ơn tỷ tỷ");
  player.checkpoint("a bot answers", "mình nghe đây");

  openTab(player, ChatType::World);
  player.tap("voiceToggle");
  app().device.provide("hasRecordPermission", [](const std::string&) { return true; });
  app().device.provide("startRecord", [](const std::string&) { return false; });
  player.tap("voiceBar");
  player.checkpoint("no microphone", "Không mở được micro");
  player.tap("closeChat");
  player.waitUntilGone("Không mở được micro");
}

void useMiniChat(Player& player) {
  player.tap("miniChatTab12");
  player.checkpoint("mini chat", "Đồng hương đâu rồi?");
  player.tap("miniChatSettings");
  player.tap("tabChoice12");
  player.tap("tabChoice6");
  player.checkpoint("choosing tabs", "Chọn thẻ cho khung chat nhỏ");
  player.tap("Lưu");
  player.see("miniChatTab6");
  player.tap("miniChatTab0");

  player.tap("miniChatEmotions");
  player.checkpoint("emotions", "emotion1006");
  const Rect partner = nearestFigure(player, "TiểuMai").getTouchBoundingBox();
  player.drag(
      player.placeOf("emotion1006"),
      gameScene().m_entityLayer->toWorld({partner.x + partner.width / 2, partner.y + partner.height / 2}));
  player.checkpoint("an emotion", "cảm xúc với TiểuMai");
}

void receiveNotices(Player& player) {
  const auto notice = [&](int kind, const char* text) {
    player.tell(textf("notice %s %d %s", kSpeaker, kind, text));
  };
  notice(22, "Lễ hội hoa đăng khai mạc lúc tám giờ tối");
  player.waitUntil("the marquee is on the screen", [] {
    const Node* const marquee = app().scenes.running()->child("__sys_msg_run__");
    return marquee && marquee->position().x < gameScene().size().width - 200;
  });
  notice(11, "Hành trang sắp đầy");
  player.checkpoint("marquee and toast", "Hành trang sắp đầy");
  notice(19, "Máy chủ bảo trì lúc ba giờ sáng mai.");
  player.tap("OK");
  notice(62, "Hoàng Thành mở cửa");
  player.checkpoint("an invitation", "xác nhận đến tham gia");
  player.tap("Đi ngay");
  player.waitFor("join-city-event", 1);
  player.see("Hoạt động đã kết thúc");
  notice(1,
         "Hôm nay trong thành có hội chợ, thi thơ, đấu cờ, múa lân, thả diều và đua thuyền trên sông. Mời "
         "mọi người tới quảng trường trước khi trời tối.");
  player.input.wait(0.5f);
  player.picture("a line taller than the mini chat");
}

void takeOffMakeToBox(Player& player) {
  player.tap("AddMakeTo1");
  player.checkpoint("the menu of the make-to slot", "Tháo ra");
  player.tap("Tháo ra");
  player.checkSoon("the box is in the bag", [] { return countInBags(ownedItems(), ItemId::MakeToBox) == 1; });
}

void travelByScroll(Player& player) {
  player.tap("Bag");
  player.tap("Địa đồ");
  player.tap("Sử dụng");
  player.tap("Đông Giao");
  player.checkpoint("the maps of a scroll", "Chon Ban Do");
  player.tap("Di");
  player.waitFor("map-loaded", 2);
  player.check("the scroll leads there", player.tell(textf("where %s", kSpeaker)).starts_with("dongjiao"));
  player.waitUntil("the map is shown", [] { return gameScene().isMapShown(); });
}

void checkSoundCache(Player& player) {
  const std::vector<std::string> files = app().files.list(SoundFiles::cacheFolder());
  for (const std::string folder : {"sound_ui_", "sound_ground_"})
    player.check("has played from " + folder, std::ranges::any_of(files, [&](const std::string& file) {
                   return file.starts_with(folder);
                 }));
}

void alone(Player& player) {
  player.tell("freeze on");
  chatOnChannels(player);
  useMiniChat(player);
  receiveNotices(player);
  walkTo(player, 49, 52);
  checkSoundCache(player);
  travelByScroll(player);
  takeOffMakeToBox(player);
}

const Scenario kChat{310, "chat", {inGame(alone)}};

// ---- Two clients

// A microphone that hears two seconds of a tone.
void connectTone() {
  const auto path = std::make_shared<std::string>();
  app().device.provide("startRecord", [path](const std::string& file) {
    *path = file;
    return true;
  });
  app().device.provide("stopRecord", [path](const std::string&) {
    std::vector<int16_t> tone(size_t{2} * engine::kVoiceRate);
    for (size_t i = 0; i < tone.size(); ++i)
      tone[i] =
          static_cast<int16_t>(12000 * std::sin(2 * std::numbers::pi * kPitch * i / engine::kVoiceRate));
    return app().files.write(*path, engine::encodeVoice(tone));
  });
}

// In Hz, measured over one second after the first half second.
int pitchOf(const std::string& file) {
  const auto sound = engine::Samples::decode(engine::bytesOf(app().files.readText(file)));
  if (!sound) return 0;
  const std::span stereo(reinterpret_cast<const int16_t*>(sound->chunk()->abuf), sound->bytes() / 2);
  int rises = 0;
  for (size_t i = engine::kSoundRate; i < size_t{3} * engine::kSoundRate && i + 2 < stereo.size(); i += 2)
    rises += stereo[i] < 0 && stereo[i + 2] >= 0;
  return rises;
}

void meet(Player& player) {
  player.tell("freeze on");
  player.waitFor("map-loaded", 2);
  player.tap("miniChatBox");
}

constexpr uint32_t kGroupChannels[] = {ChatType::Friends, ChatType::Team, ChatType::Family, ChatType::Guild};
constexpr char kAskToJoin[] = "Cho mình theo với", kBeforeJoining[] = "Chuyện trong nhà",
               kWelcome[] = "Mừng bạn mới";

void chooseFromMenu(Player& player, const std::string& entry) {
  openTab(player, ChatType::Private);
  player.tap(std::string("sender ") + kListener);
  player.tap(entry);
}

// The listener says on the world channel when it has accepted.
void inviteAndWelcome(Player& player) {
  const auto waitUntilJoined = [&](uint32_t channel) {
    player.waitUntil("the other has joined", [&] {
      return findLine(ChatType::World, "Đã vào " + ZELGuiChat::tabLabelForType(channel));
    });
  };
  player.waitUntil("the other is ready", [] { return findLine(ChatType::World, kAskToJoin); });
  player.tap("voiceToggle");
  openTab(player, ChatType::Guild);
  write(player, kBeforeJoining);
  player.see(kBeforeJoining);

  chooseFromMenu(player, "Kết bạn");
  waitUntilJoined(ChatType::Friends);
  chooseFromMenu(player, "Tổ đội");
  waitUntilJoined(ChatType::Team);
  player.tell(textf("group-invite %s family %s", kSpeaker, kListener));
  waitUntilJoined(ChatType::Family);
  player.tell(textf("group-invite %s guild %s", kSpeaker, kListener));
  waitUntilJoined(ChatType::Guild);
  for (const uint32_t channel : kGroupChannels) {
    openTab(player, channel);
    write(player, kWelcome);
  }
}

void joinAndListen(Player& player) {
  write(player, kAskToJoin);
  for (const uint32_t channel : kGroupChannels) {
    player.see("messageBox");
    player.tap("Đồng ý");
    write(player, "Đã vào " + ZELGuiChat::tabLabelForType(channel));
  }
  for (const uint32_t channel : kGroupChannels)
    player.checkSoon("hears the other on " + ZELGuiChat::tabLabelForType(channel),
                     [&] { return findLine(channel, kWelcome); });
  player.check("heard nothing of the guild before joining", !findLine(ChatType::Guild, kBeforeJoining));
  openTab(player, ChatType::All);
  player.picture("the channels of groups");
}

void donate(Player& player) {
  player.tap("closeChat");
  player.tell(textf("near %s %u", kSpeaker, realm::npc::GuildSteward));
  player.waitFor("map-loaded", 3);
  nearestFigure(player, "Tổng quản bang hội");
  player.tell(textf("talk %s %u", kSpeaker, realm::npc::GuildSteward));
  player.tap("Quyên góp cho bang");
  player.checkpoint("the money box", "Quyên góp cho bang hội hai mươi lượng");
  player.tap("amount");
  for (const char* key : {"2", "5", "6"}) player.tap(key);
  player.checkpoint("its number pad", "Nhập số tiền");
  player.tap("Xác nhận");
  player.tap("Xác nhận");
  player.checkpoint("the donation has arrived", "Quỹ bang hội: ");
}

void speaker(Player& player) {
  meet(player);
  player.fill("chatInput", std::string("/") + kListener + " Xem này");
  player.tap("V.phẩm");
  player.checkpoint("choosing an item", "Chi tiết");
  player.scrollTo("Hồi thành phù");
  player.tap("Hồi thành phù");
  player.tap("chatSend");
  player.checkpoint("a private answer", "Đẹp đấy");

  openTab(player, ChatType::World);
  player.tap("voiceToggle");
  connectTone();
  player.input.press(player.placeOf("voiceBar"));
  player.waitUntil("the clip is long enough", [&] {
    return player.sees("Đang ghi") && !player.sees("Đang ghi 0") && !player.sees("Đang ghi...");
  });
  player.picture("recording");
  player.input.lift();
  player.checkpoint("the own clip", "Nghe ");
  player.waitFor("voice-report", 1);
  inviteAndWelcome(player);
  donate(player);
}

void listener(Player& player) {
  walkTo(player, 49, 52);
  meet(player);
  player.see("Xem này");
  player.tap("Hồi thành phù");
  player.checkpoint("a linked item", std::string("Của: ") + kSpeaker);
  player.tap("closeItemDetail");
  openTab(player, ChatType::Private);
  write(player, "Đẹp đấy #02");

  openTab(player, ChatType::All);
  player.checkpoint("a voice clip", "Nghe ");
  std::string id;
  int seconds = 0;
  player.check("is announced by a token",
               ZELVoiceMessage::parseToken(findLine(ChatType::World, "[v:")->text, id, seconds));
  player.checkSoon("plays by itself", [&] { return ZELVoiceMessage::getInstance()->isHeard(id); });
  player.check("is the tone", std::abs(pitchOf(ZELVoiceMessage::cachePathFor(id)) - kPitch) < 3);
  player.tap("⛔");
  player.tap("Xác nhận");
  openTab(player, ChatType::World);
  player.checkpoint("reported and muted", "Đã chặn");
  joinAndListen(player);
}

const Scenario kTwoClients{
    311,
    "chat-two-clients",
    {inGame(speaker, {.name = kSpeaker, .preset = "king", .window = k21By9}),
     inGame(listener, {.name = kListener, .window = k16By10, .player = 2, .alongside = true})}};

}  // namespace
}  // namespace tour
