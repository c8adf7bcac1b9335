#pragma once
// The election of a guild master or a family head. Messages about the election that isn't shown are ignored.
#include <span>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "model/social/Group.h"

class ZELGuiBallot : public Layer {
 public:
  static ZELGuiBallot* create() { return make<ZELGuiBallot>(); }
  bool init();
  void show(GroupKind);  // starts with an empty list, and asks the server
  void hide() { setVisible(false); }
  void OnVoteList(GroupKind, std::span<const GroupCandidate>, bool clear);
  void OnVoteResult(GroupKind, const GroupVote&);
  void sign(const std::string& name, bool support);  // the count changes with the server's answer

 private:
  struct Row {
    std::string name, owner;
    uint32_t votes;
  };

  void refreshList();

  std::vector<Row> m_rows;
  GroupKind m_kind = GroupKind::Guild;
  ListView* m_list = nullptr;
  Label* m_title = nullptr;
};
