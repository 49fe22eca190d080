#pragma once
// The levels that a player keeps once he has won them: they pay him, and others attack them.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"

enum class EnumResLevelType { MINE = 0, OTHER = 1 };

struct RTSResGameLevelData : Counted {
    Ref<RTSDynamicGameLevelData> GameLevelData = Make<RTSDynamicGameLevelData>();
    EnumResLevelType Status = EnumResLevelType::MINE;
    int64_t RewardLastGetTime = 0;  // milliseconds
    int32_t RewardGetGap = 0;       // seconds
    bool IsRefresh = false;         // another enemy may take its place
    int32_t ResType = 0;
    ItemPresenterInfoList CurRewards;  // what lies in it now
    std::string AttackingUid;
    int64_t AttackingEndTime = 0;  // milliseconds
    void Parse(const SFSObject& data);
};

class RTSResGameLevelsContainer : public ZoneContainer {
public:
    bool AttackedFlag = false;  // one was taken from him, and he hasn't looked yet

    void Parse(const SFSArray& levels);
    Ptr<RTSResGameLevelData> ParseOne(const SFSObject& level);
    Ptr<RTSResGameLevelData> GetResLevelData(int32_t pos) const;
    void ParseAttackStatus(int32_t pos, const std::string& attackUid, int64_t attackTime);
    bool HasRewardForGetOne(int32_t pos) const;
    bool HasRewardForGetAll() const;
    static bool IsAttacking(Ptr<const RTSResGameLevelData> level);

    void SendResLevelRefresh(int32_t pos, int32_t resType);
    void SendResRewardGet(int32_t pos, int32_t resType);
    void ClearOnLeave() override;

private:
    OrderedMap<int32_t, Ref<RTSResGameLevelData>> mResData;  // by place
};
