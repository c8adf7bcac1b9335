#pragma once
struct TradeRequest;

// Asks the player whether to trade, and sends the answer. A request from someone who is not on the map, or
// during another trade or question, is refused at once.
void askWhetherToTrade(const TradeRequest&);
