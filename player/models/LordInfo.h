#pragma once
// How far the lord's rewards for his levels are claimed, and what the next one brings.

#include "net/data/SFSObject.h"

struct LordInfo {
    int32_t UnlockLargeMonsterLevel = 0;  // the highest that he has beaten; he may attack the next
    int32_t LevelUp = 0;                  // the last level that is claimed
    std::string LevelItems, LevelNums;    // "200201;200301" and "2;2"
    std::string UnlockTalent;             // talents that the next level opens; nothing shows them yet
    std::string TalentRes;                // "1;5|2;3": how many of which points
    int64_t UpgradePower = 0;             // what the next level adds to his power

    void ParseFrom(const SFSObject& lord) {
        lord.Read("pveLargeLevel", UnlockLargeMonsterLevel)
            .Read("levelUp", LevelUp)
            .Read("unlock_talent", UnlockTalent);
        ReadNextReward(lord);
    }
    void ReadNextReward(const SFSObject& data) {
        data.Read("level_item", LevelItems).Read("level_num", LevelNums).Read("talent_res", TalentRes);
        data.Read("power", UpgradePower);
    }
};
