#pragma once
// "World Boss": all players of the server attack one boss on the map. They are ranked by damage, and buy goods with its
// debris. The higher the boss's level, the more goods there are.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"
#include "activities/common/stores/ActivityStoreModels.h"
#include "engine/math/RapidVector2Int.h"

namespace WorldBosses {

struct ActivityWorldBossCommonModel {
    int32_t WorldBossLimitedLevel = 0;  // level of the main building needed to attack
};

struct ActivityWorldBossInfoModel {
    void ParseFrom(const SFSObject& data);
    int64_t LocationId() const;

    int32_t Level = 0;  // 0: unknown
    double BossHp = 0;  // per cent
    RapidVector2Int BossPos;
};

struct ActivityWorldBossDataModel : ScorePointsModel {  // the score is his damage
    void ParseFrom(const SFSObject& data);

    ActivityWorldBossInfoModel ActivityInfo;
    int32_t LordRewardRank = 0, AllianceRank = 0;  // 0: none
    int64_t AllianceTotalDamage = 0;
    double EndTime = 0;  // world milliseconds: end of the attacks
    PlayerRankModels LordRanks{"lordRank"};
    AllianceRankModels AlRanks{"alRank"};
};

class WorldBossActivity : public ScoreActivity {
public:
    explicit WorldBossActivity(const ActivityContext& context);

    ActivityWorldBossCommonModel CommonModel;
    ActivityWorldBossDataModel DetailModel;
    const Ref<ActivityStoreBaseViewModel> StoreModel = Make<ActivityStoreBaseViewModel>();

    void SendGetStoreInfoCommand();

    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnParseInitData(const SFSObject& data) override;

private:
    const ScorePointsModel& Points() const override { return DetailModel; }
    void ParseDetail(const SFSObject& reply) override { DetailModel.ParseFrom(reply); }
    void PrepareSelfData() override;
    void OnAddPushCommandHandler() override;
    void OnUpdatePush(const SFSObject& data);
};

}  // namespace WorldBosses
