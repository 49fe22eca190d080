#pragma once
// Keeps the data of the throne events. They come at the login, with a new phase, and when a page of theirs or the
// benefits are opened.

#include "activities/battles/throne/KingScoreModels.h"
#include "app/KelBaseSystem.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/Subject.h"

class ActivitySystem;

class ActivityThroneController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    Throne::ActivityThroneModel ActivityThroneModel;
    Throne::ActivityThroneInfoModel ActivityThroneInfoModel;
    Throne::ActivityThroneRankModel ActivityThroneRankModel;
    const Ref<Throne::ActivityKingScoreAllGroupModel> ActivityKingScoreAllGroupModel =
        Make<Throne::ActivityKingScoreAllGroupModel>();
    Throne::CrossDefendServerModel CrossDefendServerModel;
    Subject<> Changed;  // with each reply

    void SendActivityThroneLoginCmd();  // requests the schedules, ladders and servers
    void SendActivityThroneInfoCmd();   // requests the scores, ranks and groups

    static bool CrossDefendSwitch();                             // a setting: whether servers fight in groups
    bool IsActivityThroneTargetKingdom(int32_t serverID) const;  // it takes part
    bool IsSameTeamWithSelfInActivityThrone(int32_t targetServerID) const;
    RapidVector2Int GetCrossDefendServerPointByServerID(int32_t serverID) const;  // or the middle of its map

private:
    template <class MODEL>
    Callback<SFSObject> ParseInto(MODEL& model) {
        return {this, [this, &model](const SFSObject& reply) {
                    model.ParseFrom(reply);
                    Changed.OnNext();
                }};
    }
};
