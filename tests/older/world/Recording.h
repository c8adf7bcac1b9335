#pragma once
// Doubles that record what the older world and its windows ask of each other.
#include <gtest/gtest.h>

#include <algorithm>
#include <any>
#include <functional>
#include <map>
#include <string>
#include <typeindex>
#include <vector>

#include "older/world/items/ItemRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Records.h"

struct RecordingClient : IClientCallback {  // the world's notices
  explicit RecordingClient(iCoreShell& shell) { shell.SetCallDataChangedNofify(this); }
  void CoreDataChanged(const std::any& notice) override {
    told.push_back(notice);
    const auto* const text = std::any_cast<notice::Text>(&notice);
    if (!text) return;
    texts.push_back(text->message.text);
    if (text->message.hasParameter && text->asker) asker = *text->asker;
  }
  template <class Notice>
  std::vector<Notice> all() const {
    std::vector<Notice> found;
    for (const std::any& one : told)
      if (const auto* const notice = std::any_cast<Notice>(&one)) found.push_back(*notice);
    return found;
  }
  std::vector<std::any> told;  // oldest first
  std::vector<std::string> texts;
  KUiPlayerItem asker;  // who waited for an answer last
};

struct RecordingLayer : GameLayer {  // what the world asks of the layer
  RecordingLayer() { setGameLayer(this); }
  ~RecordingLayer() override { setGameLayer(nullptr); }
  void ccMessageBox_new(const char* text, const char*, bool, int, int, int) override {
    boxes.emplace_back(text);
  }
  void KickOutGame() override { ++kicks; }
  std::vector<std::string> boxes;
  int kicks = 0;
};

// What windows ask of the world. It does nothing and answers only what the test has told it; another world
// may stand behind it, which answers the other queries.
//
//   ASSERT_TRUE(tap("buy"));
//   EXPECT_EQ(shell.last<request::BuyGoods>().count, 2);
struct RecordingShell : iCoreShell {
  explicit RecordingShell(iCoreShell* world = nullptr) : behind(world) { g_pCoreShell = this; }
  ~RecordingShell() override { g_pCoreShell = former; }
  bool request(const std::any& record) override {
    asked.push_back(record);
    return true;
  }
  std::any query(const std::any& record) override {
    if (const auto found = answers.find(record.type()); found != answers.end()) return found->second(record);
    return behind ? behind->query(record) : std::any();
  }

  // The last request, which must be one of this kind.
  template <class Record>
  Record last() const {
    const auto* const record = asked.empty() ? nullptr : std::any_cast<Record>(&asked.back());
    if (!record) ADD_FAILURE() << "it wasn't asked for";
    return record ? *record : Record{};
  }
  template <class Record>
  size_t count() const {
    return static_cast<size_t>(
        std::ranges::count_if(asked, [](const std::any& one) { return one.type() == typeid(Record); }));
  }
  // From now on, the answer to that query, or a function that finds it.
  template <class Query, class Answer>
  void answer(const Answer& given) {
    answers[typeid(Query)] = [given](const std::any& record) {
      if constexpr (std::is_invocable_v<Answer, const Query&>) {
        return std::any(typename Query::Answer(given(*std::any_cast<Query>(&record))));
      } else {
        return std::any(typename Query::Answer(given));
      }
    };
  }

  std::vector<std::any> asked;  // the requests, oldest first

 private:
  iCoreShell *const former = g_pCoreShell, *const behind;
  std::map<std::type_index, std::function<std::any(const std::any&)>> answers;
};
