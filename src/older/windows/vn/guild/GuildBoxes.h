#pragma once
// The small dialogs of the guild's window. Each sends its request and closes itself; `create` returns null
// without the panel's picture.
#include "older/windows/vn/guild/GuildBox.h"
#include "older/world/shell/NoticeRecords.h"

class KuiTongChangeCamVN : public GuildBox {  // the guild's camp
 public:
  static KuiTongChangeCamVN* create() { return make<KuiTongChangeCamVN>(); }
  bool init();
};

class KuiTongSearchVN : public GuildBox {  // the order of the list of members, which the window asks for
 public:
  using Sorted = std::function<void(int order)>;  // ByLevel or ByPoints of request::AskGuild
  static KuiTongSearchVN* create(const std::function<void()>& byRank, const Sorted& sorted) {
    return make<KuiTongSearchVN>(byRank, sorted);
  }
  bool init(const std::function<void()>& byRank, const Sorted&);
};

class KuiTongPositionVN : public GuildBox {  // a member's rank
 public:
  static KuiTongPositionVN* create(const KTongMemberItem& member, std::span<const KTongMemberItem> all) {
    return make<KuiTongPositionVN>(member, all);
  }
  bool init(const KTongMemberItem&, std::span<const KTongMemberItem> all);
};

// Names a grand officer. Nothing uses it: there is no such request yet.
class KuiTongDelegateVN : public GuildBox {
 public:
  static KuiTongDelegateVN* create(const KTongMemberItem& member) { return make<KuiTongDelegateVN>(member); }
  bool init(const KTongMemberItem&);
};

class KuiTongMemberChangeVN : public GuildBox {
 public:
  enum Kind { HandOver, Expel, Leave };  // the last one concerns the player
  static KuiTongMemberChangeVN* create(Kind kind, const KTongMemberItem& member) {
    return make<KuiTongMemberChangeVN>(kind, member);
  }
  bool init(Kind, const KTongMemberItem&);
};

class KuiTongNameVN : public GuildBox {  // the title of all men or women, or of one member
 public:
  enum Kind { Men, Women, Member };
  static KuiTongNameVN* create(Kind kind, const KTongMemberItem& member) {
    return make<KuiTongNameVN>(kind, member);
  }
  bool init(Kind, const KTongMemberItem&);
};

class KuiTongDiaryVN : public GuildBox {  // the announcement
 public:
  static KuiTongDiaryVN* create(const std::string& present = "") { return make<KuiTongDiaryVN>(present); }
  bool init(const std::string& present);
};
