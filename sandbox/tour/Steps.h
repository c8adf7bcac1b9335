#pragma once
// Ways that many scenarios go. Each begins where the one before it ends.
#include "sandbox/tour/Scenario.h"

namespace tour {

constexpr char kPassword[] = "matkhau";

// Texts by which the screens are known.
constexpr char kServerList[] = "Chọn Máy Chủ", kChosenServer[] = "Chọn Server";
constexpr char kNoCharacters[] = "Chưa có nhân vật", kCharacterList[] = "Chọn nhân vật để tiếp tục";
constexpr char kInGame[] = "Đã vào game.";

void chooseServer(Player&, const std::string& name = "Hoa Sen");  // from the first start, or the server list
void fillForm(Player&, const std::string& account, const std::string& password = kPassword);  // a new one
void logIn(Player&, const std::string& account);  // from the first start, until the button is pressed
void enterGame(Player&);                          // with the chosen character

}  // namespace tour
