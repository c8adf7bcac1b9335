#pragma once
// Steps that many scenarios take.
#include "sandbox/tour/Scenario.h"

class ZELEntity;
class ZELGameScene;
class ZELMainPlayer;

namespace tour {

constexpr char kPassword[] = "matkhau";

// Texts by which the screens are known.
constexpr char kServerList[] = "Chọn Máy Chủ", kChosenServer[] = "Chọn Server";
constexpr char kNoCharacters[] = "Chưa có nhân vật", kCharacterList[] = "Chọn nhân vật để tiếp tục";
constexpr char kInGame[] = "HP:";

void chooseServer(Player&, const std::string& name = "Hoa Sen");  // from the first start, or the server list
void fillForm(Player&, const std::string& account, const std::string& password = kPassword);  // a new one
void logIn(Player&, const std::string& account);  // from the first start, until the button is pressed
void enterGame(Player&);                          // with the chosen character, until the map is shown

// A launch whose `play` begins in town, with a character that the realm has prepared. Its account is
// "playerN".
struct Start {
  std::string name = "LạcHà";
  std::string preset = "veteran";  // "beginner", "veteran", "king"; "": the character of an earlier launch
  engine::Size window = k16By9;
  int player = 1;
  bool alongside = false;
};
Launch inGame(void (*play)(Player&), const Start& = {});

// ---- On the map

ZELGameScene& gameScene();
ZELMainPlayer& mainPlayer();
// A command to the realm about the own character.
std::string tellAbout(Player&, const std::string& command, const std::string& arguments = "");
engine::Vec2 ownCell();
ZELEntity& nearestFigure(Player&, const std::string& name);  // living or lying on the ground; waits for one

void tapCell(Player&, int x, int y);                 // fails if the cell is off the screen or under a window
void walkTo(Player&, int x, int y);                  // taps the cell and waits until the character is there
void tapFigure(Player&, const std::string& name);    // the nearest of that name; fails like `tapCell`
void standBeside(Player&, const std::string& name);  // walks to a figure that the client knows, without taps
void talkTo(Player&, const std::string& npc);        // walks there and taps it

}  // namespace tour
