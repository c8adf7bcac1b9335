#pragma once
// What the operator's web service tells before a login: whether this version may play, and the login servers.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "login/ServerInfo.h"

struct UpdateNotice {
  std::string message, url;  // either may be empty
};

// Null: the client may play, also when the reply can't be read.
std::optional<UpdateNotice> forcedUpdate(std::string_view reply, int versionCode, bool fromPlayStore);

std::optional<std::vector<ServerInfo>> serverList(std::string_view reply);  // null: it can't be read
