#pragma once
// The handlers of the topics that the game scene doesn't parse itself. Each gets the whole message and
// returns whether it acted on it.
#include "net/Message.h"

bool ParsePropertyMessage(const Message&);  // what `ZELGameScene::parsePropertyMessage` left
bool ParseChatMessage(const Message&);      // chat, party and system notices
bool ParseTradeMessage(const Message&);     // trade, stalls and NPC scripts
bool ParseMagicMessage(const Message&);     // skills and their results
bool ParseUnionMessage(const Message&);
bool ParseSeptMessage(const Message&);
bool ParseRelationMessage(const Message&);
bool ParseCountryMessage(const Message&);
bool ParseDareMessage(const Message&);
bool ParseArmyMessage(const Message&);
bool ParseALLYMessage(const Message&);  // alliances between countries
bool ParsePetMessage(const Message&);   // mount and companions
bool ParseCartoonMessage(const Message&);
bool ParseBikeMessage(const Message&);      // the race
bool ParseMiniFuncMessage(const Message&);  // the time left in the hot spring
bool ParseLoongMessage(const Message&);     // rankings
bool SafetyCowboxMessage(const Message&);   // the treasure box
bool LuaMessage(const Message&);            // input that a server script asks for
