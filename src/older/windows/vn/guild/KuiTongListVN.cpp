/*
 * Lists guilds page by page and asks for the facts of the one that is clicked. init requests the
 * first guilds and turn requests further ones; UpdateMemberList replaces the rows when an answer
 * is handed to it. The number of rows received, m_count, decides whether turning forward is
 * allowed.
 */
#include "older/windows/vn/guild/KuiTongListVN.h"

#include <algorithm>

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

namespace {

using request::AskGuild;
using namespace panelSize;
// Lower left corners, but the middle for the closing key. The first guild is the uppermost.
constexpr PanelPlace kBack{1, 38}, kNext{71, 38}, kClose{W / 2, 2}, kFirstGuild{1, 480};
// One more than a row's height of 46. The tenth row stands at 480 - 9 * 47 = 57, still above the
// arrows at 38.
constexpr float kPitch = 47;
constexpr Size kRow{142, 46};

constexpr int kGuildsOnPage = 10, kFirstGuilds = 20;

}  // namespace

bool KuiTongListVN::init() {
  if (!OlderDialog::init(
          {.panel = "\\ui\\tong\\tonglist\\bg.spr", .at = {W / 2 - 440, H / 2}, .modal = false}))
    return false;
  m_rows = panel().add(make<Node>(), {}, 1);
  const auto add = [this](const char* picture, PanelPlace at, Vec2 anchor, std::function<void()> pressed) {
    OlderButton* const key = addButton(picture, at, std::move(pressed));
    if (key) key->setAnchor(anchor);
    return key;
  };
  for (OlderButton* const arrow :
       {add("\\ui\\tong\\tonglist\\btn_truoc.spr", kBack, {0, 0}, [this] { turn(-1); }),
        add("\\ui\\tong\\tonglist\\btn_sau.spr", kNext, {0, 0}, [this] { turn(1); })})
    if (arrow) arrow->setRepeated();
  if (Button* const close =
          add("\\ui\\common\\btn_close_4_1.spr", kClose, {0.5f, 0}, [this] { buttonCallBackFunc(); }))
    close->setName("close list");
  // More guilds may come back than fit; UpdateMemberList shows the first ten.
  ask(AskGuild{.what = AskGuild::Guilds, .to = kFirstGuilds});
  return true;
}

// A page with fewer than ten guilds is taken for the last one, and page 1 is the lower limit. Page
// 3 begins at entry 20.
void KuiTongListVN::turn(int pages) {
  if ((pages > 0 && m_count < kGuildsOnPage) || m_page + pages < 1) return;
  m_page += pages;
  if (pages > 0) m_count = 0;  // until the answer says whether there is another page
  ask(AskGuild{.what = AskGuild::Guilds, .from = (m_page - 1) * kGuildsOnPage, .to = kGuildsOnPage});
}

void KuiTongListVN::UpdateMemberList(std::span<const KTongMemberItem> guilds) {
  // The old rows go even if the answer is empty; m_count is then 0, and only turning back is
  // possible.
  m_rows->removeChildren();
  m_count = std::min(static_cast<int>(guilds.size()), kGuildsOnPage);
  Vec2 at = kFirstGuild.on(panel().size());
  for (const KTongMemberItem& one : guilds.first(static_cast<size_t>(m_count))) {
    Label* const row = m_rows->add(
        Label::create(translate(one.name.c_str()), {.size = 14, .color = kGreen, .font = _language_FontPath}),
        at);
    row->setArea(kRow, engine::Align::Center);
    row->setAnchor({0, 0});
    // The number is computed now and captured by value, because the span needn't outlive this
    // call.
    row->whenClicked([id = g_FileName2Id(one.name.c_str())] {
      UiSoundPlay_Ui(kClickSound);
      ask(AskGuild{.guild = id});
    });
    at.y -= kPitch;
  }
}
