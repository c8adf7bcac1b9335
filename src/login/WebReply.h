#pragma once
// The web service's replies before a login: whether this version may play, and the list of login servers.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "login/ServerInfo.h"

struct UpdateNotice {
  std::string message, url;  // either may be empty
};

// Returns nullopt if the client may play, which includes an unreadable reply.
std::optional<UpdateNotice> forcedUpdate(std::string_view reply, int versionCode, bool fromPlayStore);

std::optional<std::vector<ServerInfo>> serverList(std::string_view reply);  // nullopt if unreadable
