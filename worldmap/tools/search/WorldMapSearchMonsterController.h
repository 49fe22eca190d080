#pragma once
// Hunting monsters, and the box that enough hunts a day bring.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"

struct BigMapSearchItemInfo;
enum class EnumTileType : int32_t;

struct SearchMonsterReward : ISFSModel {  // one that he may choose
    void ParseFrom(const SFSObject& data) override { data.Take("item_id", RewardID).Take("count", RewardCount); }

    std::string RewardID;
    int32_t RewardCount = 0;
};

class WorldMapSearchMonsterController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseSomeOtherInfo2(const SFSObject& data);  // from the login: his hunts and the box
    void ProcessWorldMarchPushWin(const SFSObject& push);
    void BeginDay();
    void SendMonsterBoxRewardCommand(const std::string& itemId);
    // The nearest target's location id. These tell him if there is none.
    void RequestPlaceOf(EnumTileType type, int32_t level, Callback<int64_t> onFound);
    void RequestPlaceOf(const BigMapSearchItemInfo& target, int32_t level, Callback<int64_t> onFound);
    void RequestWorldBossPlace(Callback<int64_t> onFound);

    ReactiveProperty<int32_t> CurrentAttackMonsterNumber;  // his hunts today
    int32_t MaxAttackMonsterNumber = 5;                    // how many bring the box; he may hunt more
    ReactiveProperty<bool> MonsterRewardStatus;            // the box is taken
    RefList<SearchMonsterReward> SearchMonsterRewards;
};
