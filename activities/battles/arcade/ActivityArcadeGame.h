#pragma once
// "Arena": players of several kingdoms move their cities to a server of its own, earn points there and are ranked.

#include "activities/battles/throne/KingScoreModels.h"
#include "activities/framework/GameActivity.h"

namespace Arcade {

class ActivityArcadeGameInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

    bool FirstEnter = false;  // the next move there is free
};

// His standing. The reply's other fields are shown nowhere.
struct ArcadeScoreModel {
    void ParseFrom(const SFSObject& data);

    int64_t UserScore = 0, UserRank = 0;
    double Am = 0;  // points needed to be ranked; shown by the page's info button
};

class ActivityArcadeGame : public GameActivity<ActivityArcadeGameInfo> {
public:
    using GameActivity::GameActivity;

    std::optional<Arcade::ArcadeScoreModel> ArcadeScoreModel;  // none until the server has sent it
    std::optional<Throne::ActivityThroneRankModel> ActivityThroneRankModel;
    Subject<> OnReciveData;

    void SendCrossServerScoreCommand();
    void SendCkfRewardInfoCommand();

    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void OnResponseScore(const SFSObject& reply);
    void OnResponseCkfReward(const SFSObject& reply);
};

}  // namespace Arcade
