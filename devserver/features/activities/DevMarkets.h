#pragma once
// An event's market, on which players sell each other its things (activities/common/stores/PlayerMarket.h). What is on
// sale belongs to the kingdom: neighbours offer something new every minute, and buy what he offers, unless it is dearer
// than their own highest price. He is paid by mail. Its rules are under its key in the kingdom's data: the item to pay
// with (0: gold), how much he may buy and sell during the event (0: any number, but none of hero cards), what each of
// his shelves costs, and the neighbours' lowest and highest price.
//
//   "heroCardMarket": {"currency": 211292, "buys": 5, "sales": 5, "unlock": [0, 0, 100, 200], "prices": [20, 60]}

#include "devserver/DevHandlers.h"

struct DevMarket {
    struct Query {
        int32_t Page = 1;
        int32_t Thing = 0;  // 0: any
        bool ByPrice = false, OfAllies = false;
    };

    int32_t ActivityId;
    std::string Key;
    const char *Info, *Buy, *ShelvesOn, *ShelvesOff, *Unlock;  // names of its commands
    const char* SoldMail;                                      // its text names the buyer, the amount and the currency
    std::function<Query(const SFSObject& body)> ReadQuery;
    std::function<std::vector<int32_t>(DevPlayer& player)> Things;  // all kinds
    // Gives him some of a thing, or takes them, and returns how many he has now. Refused if he has too few.
    std::function<int32_t(DevPlayer& player, int32_t thing, int32_t more)> Change;

    static void Add(DevServer& server, const DevMarket& market);
};
