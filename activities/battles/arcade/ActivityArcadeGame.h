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

struct OccupyModel {
    std::string Hour, Rate;
};

// His standing. Of all this, the page shows only UserScore, UserRank and Am; the rest is kept as sent.
struct ArcadeScoreModel {
    void ParseFrom(const SFSObject& data);

    std::string ShowItems, NumItems, COMMANDID;
    int64_t DbTimezoneOffset = 0;
    OccupyModel Occupy;
    int64_t UserMaxRank = 0, UserScore = 0, UserRank = 0;
    int32_t Cs = 0, Js = 0, Fs = 0;
    double Am = 0;  // points needed to be ranked; shown by the page's info button
};

class ActivityArcadeGame : public GameActivity<ActivityArcadeGameInfo> {
public:
    using GameActivity::GameActivity;

    std::optional<Arcade::ArcadeScoreModel> ArcadeScoreModel;  // none until the server has sent it
    std::optional<Throne::ActivityThroneRankModel> ActivityThroneRankModel;
    Subject<> OnReciveData;

    void SendCrossServerScoreCommand();  // asks for his standing
    void SendCkfRewardInfoCommand();     // asks for the ranking with its rewards

    bool CanShow() override;

private:
    void OnResponseScore(const SFSObject& reply);
    void OnResponseCkfReward(const SFSObject& reply);
};

}  // namespace Arcade
