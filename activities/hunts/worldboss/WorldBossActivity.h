#pragma once
// "World Boss": a boss stands on the map, and all of the server take its life. Who hurts it most is ranked, and its
// debris buys goods, of which there are more the higher its level has come.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"
#include "activities/common/stores/ActivityStoreModels.h"
#include "engine/math/RapidVector2Int.h"

namespace WorldBosses {

struct ActivityWorldBossCommonModel {
    int32_t WorldBossLimitedLevel = 0;  // of the main building, for who attacks
};

struct ActivityWorldBossInfoModel {
    void ParseFrom(const SFSObject& data);
    int64_t LocationId() const;

    int32_t Level = 0;  // 0: not told yet
    double BossHp = 0;  // per cent
    RapidVector2Int BossPos;
};

struct ActivityWorldBossDataModel : ScorePointsModel {  // the score is his damage
    void ParseFrom(const SFSObject& data);

    ActivityWorldBossInfoModel ActivityInfo;
    int32_t LordRewardRank = 0, AllianceRank = 0;  // 0: none
    int64_t AllianceTotalDamage = 0;
    double EndTime = 0;  // world milliseconds: of the attacks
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

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnParseActivityInfoData(const SFSObject& data) override;

private:
    const ScorePointsModel& Points() const override { return DetailModel; }
    void ParseDetail(const SFSObject& reply) override { DetailModel.ParseFrom(reply); }
    void PrepareSelfData() override;
    void OnAddPushCommandHandler() override;
    void PushUpdateActivity(const SFSObject& data);
};

}  // namespace WorldBosses
