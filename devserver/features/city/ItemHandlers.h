#pragma once
// What other features of the game server ask about items. Each refuses the command where it has no answer.

#include "config/general/GoodsTables.h"
#include "devserver/DevPlayer.h"

const GoodsConfigLine& GoodsRow(int32_t id);
const GoodsConfigLine& GoodsOfStack(DevPlayer& player, const SFSObject& body, std::string_view uuidKey = "uuid");
int32_t CountAsked(const SFSObject& body, std::string_view key = "num");  // at least 1

// What is left for today of the goods that a shop limits.
DevValue& DailyLimits(DevPlayer& player, const char* shop = "store_limit");

// Takes the store's price in gold, within the day's limit, and returns it; the goods aren't given here. A lot that the
// item's row lists has its own price.
int64_t PayForGoods(DevPlayer& player, const GoodsConfigLine& row, int32_t count, bool isLot = false);
