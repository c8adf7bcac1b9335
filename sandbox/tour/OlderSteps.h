#pragma once
// Steps in the older game.
#include "engine/engine.h"
#include "sandbox/tour/Scenario.h"

namespace tour::older {

// Keys of the login.
constexpr char kStart[] = "start", kLogIn[] = "log in", kConfirm[] = "confirm", kCancel[] = "cancel",
               kCreate[] = "create role", kErase[] = "delete role";

void chooseServer(Player&);  // from the start screen to the account's form
void fillForm(Player&, const std::string& account, const std::string& password);
void logIn(Player&, const std::string& account, const std::string& password = "demo");  // to the characters
void enter(Player&);  // with the first character, until the world stands

// A launch whose `play` begins in the older town, in its Vietnamese edition.
Launch inTown(void (*play)(Player&), const std::string& account = "veteran", int player = 1,
              bool alongside = false);

void say(Player&, const std::string& line);  // types it and sends it
void closeBoxes(Player&);                    // such as the one that says when a line will be sent

void enterWorld(Player&, const std::string& account = "veteran");  // with its first character

Vec2 placeOfFigure(
    const std::string& name);  // of its feet on the screen; throws if the client doesn't show it
void tapFigure(Player&, const std::string& name);
void comeTo(Player&, const std::string& name);  // beside that player, whom a key could cover from afar

void goToField(Player&);                                  // the veteran goes to a lonely place in the field
uint32_t spawnBoar(Player&, int dx, int dy);              // beside him; its id
uint32_t spawnMonster(Player&, int row, int dx, int dy);  // of realm::olderTemplate
bool isAlive(uint32_t figure);                            // whether the client shows it so
void wound(Player&, int percent);                         // takes that part of the own character's life
void visit(Player&, const std::string& spot,
           const std::string& name);  // goes to a person of the town and speaks to him

}  // namespace tour::older
