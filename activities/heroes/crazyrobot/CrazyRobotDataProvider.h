#pragma once
// All robots, and what their next steps need. Other features use CrazyRobots.h.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"

namespace CrazyRobot {

enum class EnumCrazyRobotActiveConditionType {
    MAIN_BUILDING_LEVEL = 0,
    VIP_LEVEL = 1,
    SOLDIER_LEVEL = 2,
    ALLIANCE_BUILDING_LEVEL = 3,   // of his Joint Command, whose building type is SMITHY
    SCIENCE_ROOT_ID = 4,           // a class of research is complete
    SCIENCE_EFFECT_lv = 5,         // a stage of research is
    OFFICER_STRATEGIST_LEVEL = 6,  // of his Chief of Staff
    HERO_A_FULL_RANK_NUM = 7,      // heroes of the highest rank; those of quality S count, too
    ARMY_ADD = 8,
    ARMY_CURE = 9,
    GOLD_COST = 10,
    USER_LEVEL = 11
};

class CrazyRobotDataProvider : public Counted {
public:
    bool Crcs = false;                            // which robot stands in his city depends on his account's age
    std::string Crdr;                             // the one that he has chosen for it; empty: none yet
    int32_t Crrs = 0;                             // that age in seconds: older accounts have another robot
    int32_t UnlockMainCityLv = 0;                 // the city level at which he gets his first robot; 0 when he has one
    std::vector<std::string> LevelUpRobotIdList;  // upgraded since their list was shown
    std::vector<std::string> ChooseHeroList;      // UUIDs of those who go into the next battle

    void ParseInitExtData(const SFSObject& data);          // the login's, and the whole list's
    Ref<CrazyRobotModel> AddRobot(const SFSObject& data);  // replaces the old one; none for an unknown robot
    Ref<CrazyRobotModel> GetRobot(const std::string& id) const;
    void RemoveAllRobots() { mRobots.clear(); }
    RefList<CrazyRobotModel> GetAllRobot() const;  // by their ids

    // ---- what the next step needs ----
    bool isAllItemUnlock(const RefList<CrazyRobotNiModel>& needs) const;
    bool isOneItemUnlock(const CrazyRobotNiModel& need) const;           // he has the items, or meets the condition
    std::string getItemUnlockTips(const CrazyRobotNiModel& need) const;  // its condition

    float GetEffectDisplayValue(GameEffect effect) const;

private:
    int32_t LevelOfFirstRobot() const;
    void SetUnlockLevel(int32_t cityLevel);
    int64_t CurrentValue(EnumCrazyRobotActiveConditionType type) const;  // 0: the server doesn't count it

    std::map<int32_t, Ref<CrazyRobotModel>> mRobots;
    std::map<int32_t, int64_t> mConditionValues;  // of the conditions that the server counts
};

}  // namespace CrazyRobot
