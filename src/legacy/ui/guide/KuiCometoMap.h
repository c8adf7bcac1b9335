#pragma once
// The guide: rankings, awards for time online, maps to go to, events and the report of a battle, a page each.
#include <functional>
#include <span>

#include "legacy/ui/guide/RankingStore.h"
#include "legacy/ui/kit/OlderDialog.h"

class GuidePage : public Node {  // as large as the panel; it is created when it is first shown
 public:
  virtual void rankingArrived(int /*ranking*/, const KRankMessage*, int /*count*/) {}
};

GuidePage* makeRankingPage(engine::Size);
GuidePage* makeAwardPage(engine::Size);
GuidePage* makeMapPage(engine::Size);
GuidePage* makeEventPage(engine::Size);
GuidePage* makeBattlePage(engine::Size);

class KuiCometoMap : public OlderDialog {
 public:
  struct Page {
    const char* title;  // a text's key
    GuidePage* (*make)(engine::Size);
  };
  // The edition's pages, the first one shown. Null without the panel's picture.
  static KuiCometoMap* create(std::span<const Page> pages) { return make<KuiCometoMap>(pages); }
  bool init(std::span<const Page>);
  void NewRankArrive(int ranking, const KRankMessage* rows, int count);

 private:
  void touchPageBtnEvent(size_t page);

  std::span<const Page> m_pages;
  std::vector<Button*> m_buttons;  // children of the panel
  WeakPtr<GuidePage> m_page;
};

extern const std::span<const KuiCometoMap::Page> kGuidePages;
