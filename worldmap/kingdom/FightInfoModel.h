#pragma once
// A fight for a throne, as its chronicle tells it (throne/ThroneFightsView.cpp).

#include <cstdint>
#include <string>

#include "ui/style/StyleIds.h"

class JsonValue;

struct FightInfoModel {
    enum Kind { Occupied = 0, Defended = 1, Kept = 2 };  // Kept: until the war was over
    struct Side {
        std::string ShowName;  // (ABC)Bob
        bool IsMine = false;   // the player, or somebody of his alliance
        bool IsTeam = false;   // a rally
        void ParseFrom(const JsonValue& side);
    };

    int32_t Type = Occupied;
    int64_t Time = 0;  // milliseconds
    Side Attacker, Defender;
    std::string BuildingName;

    std::string Text() const;
    TextStyleEnum Style() const;
    void ParseFrom(const JsonValue& fight);
};
