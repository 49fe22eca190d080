#pragma once
// Resource levels: a player who conquers one keeps it and is paid for it, until another player takes it.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"

enum class EnumResLevelType { MINE = 0, OTHER = 1 };

struct RTSResGameLevelData : Counted {
    Ref<RTSDynamicGameLevelData> GameLevelData = Make<RTSDynamicGameLevelData>();
    EnumResLevelType Status = EnumResLevelType::MINE;
    int64_t RewardLastGetTime = 0;     // milliseconds
    int32_t RewardGetGap = 0;          // seconds
    bool IsRefresh = false;            // he can replace the enemy by another one
    int32_t ResType = 0;               // what it brings; its name is the text "reslevel_name_N"
    ItemPresenterInfoList CurRewards;  // what lies in store there now
    std::string AttackingUid;
    int64_t AttackingEndTime = 0;  // milliseconds
    void Parse(const SFSObject& data);
};

class RTSResGameLevelsContainer : public ZoneContainer {
public:
    bool AttackedFlag = false;  // he has lost one, and hasn't looked since

    void Parse(const SFSArray& levels);
    Ptr<RTSResGameLevelData> ParseOne(const SFSObject& level);
    Ptr<RTSResGameLevelData> GetResLevelData(int32_t pos) const;
    void ParseAttackStatus(int32_t pos, const std::string& attackUid, int64_t attackTime);
    bool HasRewardForGetOne(int32_t pos) const;
    bool HasRewardForGetAll() const;
    static void TellOutOfReach(int32_t pos);  // he is on another server
    static bool IsAttacking(Ptr<const RTSResGameLevelData> level);

    void SendResLevelRefresh(int32_t pos, int32_t resType);
    void SendResRewardGet(int32_t pos, int32_t resType);
    void ClearOnLeave() override;

private:
    OrderedMap<int32_t, Ref<RTSResGameLevelData>> mLevels;  // by place
};
