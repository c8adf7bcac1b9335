#pragma once
// Keys, passwords, addresses and trusted certificates. They are read from "client.ini" in the packaged
// folder, never from the folder that updates write to. sandbox/client.ini explains each line. Values are
// never logged.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Combined S-box and permutation of a table-driven DES.
using DesTable = std::array<std::array<uint32_t, 64>, 8>;

struct Settings {
  // Addresses
  std::string updateAddress;  // https, ends in "/": update lists and data files
  // Without effect: each update replaces these two by updateAddress.
  std::string olderUpdateAddress;                 // of the older start screen
  std::string packageAddress = "127.0.0.1:8011";  // host and port when the data has no "package.ini"
  std::string webAddress;                         // https, no trailing "/": server list, tips, voice clips
  // Without effect: the login server if none is chosen, but the login screen first asks for one.
  std::string serverAddress;
  std::string trust;  // an additional CA certificate file in the packaged folder; "": none

  // The window
  std::string windowTitle;  // "": the program's name
  std::string windowIcon;   // a PNG in the packaged folder; "": none

  // The game connection
  std::array<uint8_t, 16> connectionKey{};  // RC5, login server
  std::array<uint8_t, 16> gatewayKey{};     // RC5, first messages to the gateway; default: connectionKey
  DesTable connectionTable;
  uint32_t clientKey = 0;  // the key that the older protocol's login checks and sends back

  // The packs
  std::string packPassword;
  DesTable packDataTable;
  DesTable packHeaderTable;

  // Scrambled texts, such as the update address in older files
  std::array<std::array<uint8_t, 2>, 7> swappedPlaces{};
  uint8_t lengthMask = 0;
  uint8_t shortestKey = 0, longestKey = 0;

  std::vector<std::string> unreadable;  // "[section] key" of each invalid line

  Settings();                                // the defaults: the standard DES table, no keys, no addresses
  explicit Settings(std::string_view file);  // logs the key of each invalid line and skips it
};

const Settings& settings();         // read at first use; any thread
void setSettings(const Settings&);  // for tests, before threads start
