#pragma once
// Lines that the player's character shows to its owner. Nothing happens without the game's windows.
#include <string>

void noticeItemReceived(const std::string& itemName);
void noticeLevelUp(unsigned level);
void noticeSkillRefusal(const char* text);  // in the mini chat

// These come at most once in 1.6 seconds each, because a repeated attack asks every frame.
void warnWrongWeapon();
void warnNoMana();
void warnNoWarHorse();
void warnOpenStall();  // it can't fight
void warnStallCantWalk();
void warnForbiddenTarget(const std::string& pkMode);

// For a refused walk: the given text, unless an open stall is the reason.
std::string noRouteText(const std::string& text);
