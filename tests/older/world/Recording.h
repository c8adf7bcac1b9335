#pragma once
// Doubles that record what the older world and its windows ask of each other.
#include <string>
#include <vector>

#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Records.h"

struct RecordingClient : IClientCallback {  // the world's notices
  struct Told {
    Notice code;
    uintptr_t data;
    long value;
    int extra;
  };
  explicit RecordingClient(iCoreShell& shell) { shell.SetCallDataChangedNofify(this); }
  void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) override {
    told.push_back({Notice{code}, data, value, extra});
    if (Notice{code} != Notice::Text) return;
    const auto& message = *reinterpret_cast<const KSystemMessage*>(data);
    texts.push_back(message.text);
    if (message.hasParameter && value) asker = *reinterpret_cast<const KUiPlayerItem*>(value);
  }
  std::vector<Told> told;  // `data` and `value` may point to records that are gone by now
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

struct RecordingShell : iCoreShell {  // what windows ask of the world
  struct Asked {
    Request request;
    uintptr_t parameter;
    int value, value2;
  };
  RecordingShell() { g_pCoreShell = this; }
  ~RecordingShell() override { g_pCoreShell = nullptr; }
  int OperationRequest(unsigned code, uintptr_t parameter, int value, int value2, const char*) override {
    asked.push_back({Request{code}, parameter, value, value2});
    return 1;
  }
  int GetGameData(unsigned code, uintptr_t, int, int) override {
    const auto found = answers.find(Query{code});
    return found == answers.end() ? 0 : found->second;
  }
  std::vector<Asked> asked;
  std::map<Query, int> answers;  // to the queries that need only a number
};
