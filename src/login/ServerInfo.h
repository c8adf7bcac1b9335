#pragma once
#include <string>

// A login server.
struct ServerInfo {
  std::string name;
  std::string alias;
  std::string ip;  // dotted; never empty in a list
  int port = 7000;
  int status = 1;      // 1: running, else under maintenance
  std::string isNew;   // unchanged from the server list
  std::string colour;  // likewise
};
