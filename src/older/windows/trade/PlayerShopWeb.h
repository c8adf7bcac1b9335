#pragma once
// The web service on which players list their stalls. A request is a JSON object of texts, with the account's
// name and the digest of its password. Whatever goes wrong changes nothing in the game; the player is told.
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/settings/Json.h"

namespace playerShopWeb {

using Members = std::vector<std::pair<std::string, std::string>>;  // in the order in which they are sent

Members account();                       // "UsName" and "PsWord"
std::string characterName();             // the one that was chosen last
std::string jsonText(std::string_view);  // as a JSON string
std::string objectOf(const Members&);

// `answered` gets the member "Data" of the answer, on the main thread; an answer without one needs no
// reaction. It isn't called once the game layer that asked has gone.
void post(const std::string& path, const Members&,
          std::function<void(const rapidjson::Value& data)> answered = {});

// "ERROR" of the first element of such an array: from 1 on the request has succeeded. Nothing: there is no
// element.
std::optional<int> resultOf(const rapidjson::Value& data);

}  // namespace playerShopWeb
