#pragma once
#include <list>

#include "engine/engine.h"
#include "older/world/shell/NoticeRecords.h"

// A banner in which news pass from right to left. It closes when none are left.
class KuiFlyDialog : public Layer {
 public:
  enum Kind { News = 1, SecondNews = 2 };
  static KuiFlyDialog* create(const KNewsMessage& first, Kind kind) {
    return make<KuiFlyDialog>(first, kind);
  }
  bool init(const KNewsMessage& first, Kind);
  void AddMessage(const KNewsMessage&, uint32_t milliseconds = 0);  // how long one of type 1 is repeated
  void update(float) override;

 private:
  struct Entry {
    KNewsMessage message;
    uint32_t duration, start;
  };
  bool PickAMessage();

  Kind m_kind{};
  std::list<Entry> m_entries;  // the newest first
  WeakPtr<Node> m_window;
  WeakPtr<RichText> m_text;
};
