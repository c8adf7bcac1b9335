#include "older/windows/vn/guild/KuiTongListVN.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

namespace {

using request::AskGuild;

constexpr engine::Color3B kName{0, 255, 0};
constexpr int kGuildsOnPage = 10, kFirstGuilds = 20;

}  // namespace

bool KuiTongListVN::init() {
  if (!OlderDialog::init({.panel = "\\ui\\tong\\tonglist\\bg.spr",
                          .at = {std::max(72.0F, visibleSize.width / 2 - 440), visibleSize.height / 2},
                          .modal = false}))
    return false;
  m_rows = panel().add(make<Node>(), {}, 1);
  const float middle = panel().size().width / 2;
  addButton("\\ui\\tong\\tonglist\\btn_truoc.spr", {middle - 35, 51}, [this] { turn(-1); });
  addButton("\\ui\\tong\\tonglist\\btn_sau.spr", {middle + 35, 51}, [this] { turn(1); });
  if (Button* const close =
          addButton("\\ui\\common\\btn_close_4_1.spr", {middle, 18}, [this] { buttonCallBackFunc(); }))
    close->setName("close list");
  ask(AskGuild{.what = AskGuild::Guilds, .to = kFirstGuilds});
  return true;
}

void KuiTongListVN::turn(int pages) {
  if ((pages > 0 && m_count < kGuildsOnPage) || m_page + pages < 1) return;
  m_page += pages;
  ask(AskGuild{.what = AskGuild::Guilds, .from = (m_page - 1) * kGuildsOnPage, .to = kGuildsOnPage});
}

void KuiTongListVN::UpdateMemberList(std::span<const KTongMemberItem> guilds) {
  m_rows->removeChildren();
  m_count = std::min(static_cast<int>(guilds.size()), kGuildsOnPage);
  float y = panel().size().height - 56;
  for (const KTongMemberItem& one : guilds.first(static_cast<size_t>(m_count))) {
    Button* const row = Button::create();
    row->setSize({panel().size().width - 16, 38});
    row->setTitle(translate(one.name.c_str()), {.size = 14, .color = kName, .font = _language_FontPath});
    row->whenClicked([id = g_FileName2Id(one.name.c_str())] { ask(AskGuild{.guild = id}); });
    m_rows->add(row, {panel().size().width / 2, y});
    y -= 42;
  }
}
