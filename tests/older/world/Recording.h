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

// What windows ask of the world. It does nothing and answers only what the test has told it. With
// `asksWorld`, the world answers the other queries.
//
//   ASSERT_TRUE(tap("buy"));
//   EXPECT_EQ(shell.last<request::BuyGoods>().count, 2);
struct RecordingShell : iCoreShell, AskDouble {
  explicit RecordingShell(bool asksWorld = false) : asksWorld(asksWorld) { g_pCoreShell = this; }
  ~RecordingShell() override { g_pCoreShell = former; }
  AskDouble* askDouble() override { return this; }
  bool request(const std::any& record) override {
    asked.push_back(record);
    return true;
  }
  bool query(const std::any& record, std::any& given) override {
    const auto found = answers.find(record.type());
    if (found != answers.end()) given = found->second(record);
    return found != answers.end() || !asksWorld;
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
        return std::any(AnswerOf<Query>(given(*std::any_cast<Query>(&record))));
      } else {
        return std::any(AnswerOf<Query>(given));
      }
    };
  }

  std::vector<std::any> asked;  // the requests, oldest first

 private:
  iCoreShell* const former = g_pCoreShell;
  const bool asksWorld;
  std::map<std::type_index, std::function<std::any(const std::any&)>> answers;
};
