/*
 * Stands in for the network: the code under test sends and takes messages as usual, while a test
 * fills incoming and reads sent and events. Nothing arrives by itself, and a connection opens only
 * when connected is asked and answer is true. The functions below build messages from the bytes of
 * the protocol's records.
 */
#pragma once
// A fake game connection, and builders for the servers' messages.
#include <deque>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "login/LoginConnection.h"
#include "protocol/Login.h"

struct FakeConnection : LoginConnection {
  std::vector<std::string> events;  // what happened, in order
  // No value means that the connection is still being made, false that it failed.
  std::optional<bool> answer = true;
  bool open = false;
  std::deque<std::string> incoming;
  std::vector<std::string> sent;
  DesKey key{};

  void connectToLoginServer(const std::string& address, uint16_t port) override {
    events.push_back(textf("login server %s:%u", address.c_str(), port));
  }
  void connectToGateway(const std::string& address, uint16_t port, const DesKey& desKey) override {
    events.push_back(textf("gateway %s:%u", address.c_str(), port));
    key = desKey;
  }
  std::optional<bool> connected() override {
    if (answer) open = *answer;
    return answer;
  }
  bool isOpen() const override { return open; }
  // Unread messages are lost, but sent and events stay for the test to check.
  void stop() override {
    open = false;
    incoming.clear();
  }
  // The record is kept even when the connection is closed; only the result tells the difference.
  bool send(const void* record, size_t length) override {
    sent.emplace_back(static_cast<const char*>(record), length);
    events.push_back(textf("sent %u %u", sent.back()[0], sent.back()[1]));
    return open;
  }
  void sendWithGatewayKey() override { events.push_back("gateway's key"); }
  // The message points into taken, so its bytes last until the next call. With nothing waiting,
  // its length is 0.
  Message take() override {
    taken.clear();
    if (!incoming.empty()) {
      taken = incoming.front();
      incoming.pop_front();
    }
    return {taken.data(), taken.size()};
  }
  std::string taken;
};

template <class Record>
std::string bytesOf(const Record& record) {
  return {reinterpret_cast<const char*>(&record), sizeof record};
}

inline std::string refusal(uint8_t code) { return bytesOf(stLoginFailUserCmd{{1, 3}, code}); }

inline std::string characterList(const char* first, const char* second) {  // "": an empty slot
  stCharListUserCmd record{{24, 1}};
  const char* const names[] = {first, second};
  for (size_t i = 0; i < 2; ++i) {
    // An empty name gives the number 0, which marks the slot as empty.
    record.slots[i].charId = static_cast<uint8_t>(*names[i]);
    record.slots[i].name.set(names[i]);
  }
  return bytesOf(record);
}

inline std::string countryList(const std::vector<stCountryInfoUserCmd::Country>& countries) {
  std::string message = bytesOf(stCountryInfoUserCmd{{1, 12}, static_cast<uint16_t>(countries.size())});
  for (const auto& country : countries) message += bytesOf(country);
  return message;
}
