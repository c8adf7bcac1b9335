#pragma once
// Keys, passwords, addresses and trust: "client.ini" from the packaged folder, never from the folder that
// updates write to. Its lines are explained in the file itself. Nothing of it is ever logged.
#include <array>
#include <cstdint>
#include <string>

// Combined S-box and permutation of a table-driven DES.
using DesTable = std::array<std::array<uint32_t, 64>, 8>;

struct Settings {
  // Addresses
  std::string updateAddress;  // https, ends in "/"
  std::string webAddress;     // https, host of the web API
  std::string
      trust;  // a certificate file in the packaged folder that is trusted beside the system's; "": none

  // The game connection
  std::array<uint8_t, 16> connectionKey{};  // RC5, login server
  std::array<uint8_t, 16> gatewayKey{};     // RC5, first messages to the gateway; the same when absent
  DesTable connectionTable;

  // The packs
  std::string packPassword;
  DesTable packDataTable;
  DesTable packHeaderTable;

  // Scrambled texts, such as the update address in older files
  std::array<std::array<uint8_t, 2>, 7> swappedPlaces{};
  uint8_t lengthMask = 0;
  uint8_t shortestKey = 0, longestKey = 0;

  Settings();  // what holds without a file: the published DES table, no keys, no addresses
};

const Settings& settings();         // read at first use; any thread
void setSettings(const Settings&);  // for tests, before threads start
