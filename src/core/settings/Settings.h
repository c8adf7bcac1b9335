#pragma once
// Keys, passwords, addresses and trust: "client.ini" from the packaged folder, never from the folder that
// updates write to. Its lines are explained in sandbox/client.ini. No value of it is ever logged.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Combined S-box and permutation of a table-driven DES.
using DesTable = std::array<std::array<uint32_t, 64>, 8>;

struct Settings {
  // Addresses
  std::string updateAddress;                      // https, ends in "/": lists and files of the data
  std::string olderUpdateAddress;                 // the same for the older start screen
  std::string packageAddress = "127.0.0.1:8011";  // host and port when the data has no "package.ini"
  std::string webAddress;                         // https, no "/" at its end: server list, tips, voice clips
  std::string serverAddress;                      // login server for an entry of the list that names none
  std::string trust;  // a certificate file in the packaged folder, beside the system's; "": none

  // The game connection
  std::array<uint8_t, 16> connectionKey{};  // RC5, login server
  std::array<uint8_t, 16> gatewayKey{};     // RC5, first messages to the gateway; the same when absent
  DesTable connectionTable;
  uint32_t clientKey = 0;  // what the older protocol's login compares and sends back

  // The packs
  std::string packPassword;
  DesTable packDataTable;
  DesTable packHeaderTable;

  // Scrambled texts, such as the update address in older files
  std::array<std::array<uint8_t, 2>, 7> swappedPlaces{};
  uint8_t lengthMask = 0;
  uint8_t shortestKey = 0, longestKey = 0;

  std::vector<std::string> unreadable;  // "[section] key" of each line that was left out

  Settings();  // what holds without a file: the published DES table, no keys, no addresses
  explicit Settings(std::string_view file);  // a line that can't be read is logged by its name and left out
};

const Settings& settings();         // read at first use; any thread
void setSettings(const Settings&);  // for tests, before threads start
