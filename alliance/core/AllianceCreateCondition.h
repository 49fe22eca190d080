#pragma once
// What a player needs to found an alliance. The server checks again.

#include <cstdint>

enum class EnumCreateAllianceCondition : int32_t { None = 0, MainCityLevel, Gold, ChapterQuest };

struct AllianceCreateCondition {
    EnumCreateAllianceCondition Type;

    int32_t NeedValue() const;  // a level, gold, or the chapter that must be finished
    bool Passed() const;
};
