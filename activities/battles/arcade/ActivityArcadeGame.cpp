/*
 * Fetches his standing and the ranking of the arena in two separate requests and joins them. The
 * own row of the ranking is filled from the standing, so whichever reply comes second completes
 * it. Both replies then raise the same subject, and listeners read the two optional models, either
 * of which may still be empty.
 */
#include "activities/battles/arcade/ActivityArcadeGame.h"

#include "activities/battles/arcade/ActivityArcadeGameView.h"

namespace Arcade {

ACTIVITY_MAKER(ActivityArcadeGame, ActivityArcadeGameView)

void ActivityArcadeGameInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("firstEnter", FirstEnter);
}

void ArcadeScoreModel::ParseFrom(const SFSObject& data) {
    const SFSObject user = data.GetSFSObject("userScore"), rules = data.GetSFSObject("gscore");
    data.Take("show_items", ShowItems).Take("num_items", NumItems).Take("COMMAND_ID", COMMANDID);
    data.Take("db_timezone_offset", DbTimezoneOffset);
    // The nested objects may be absent; their fields then keep the defaults, such as a rank and
    // score of 0.
    if (const SFSObject occupy = data.GetSFSObject("occupy"))
        occupy.Take("hour", Occupy.Hour).Take("rate", Occupy.Rate);
    if (user) user.Take("userMaxRank", UserMaxRank).Take("userScore", UserScore).Take("userRank", UserRank);
    if (rules) rules.Take("cs", Cs).Take("js", Js).Take("am", Am).Take("fs", Fs);
}

bool ActivityArcadeGame::CanShow() {
    return State() == EnumActivityState::Open || State() == EnumActivityState::PendingStart;
}

// "simple" is the only type that this client asks for.
void ActivityArcadeGame::SendCrossServerScoreCommand() {
    Request("ckf.get.score")
        .PutUtfString("type", "simple")
        .Loading()
        .Send({this, &ActivityArcadeGame::OnResponseScore});
}

void ActivityArcadeGame::SendCkfRewardInfoCommand() {
    Request("ckf.reward.info").Loading().Send({this, &ActivityArcadeGame::OnResponseCkfReward});
}

// Either reply may come first.
void ActivityArcadeGame::OnResponseScore(const SFSObject& reply) {
    // A fresh model each time, so a key that is missing now doesn't keep its former value.
    ArcadeScoreModel.emplace().ParseFrom(reply);
    // The ranking came first and has had 0 and 0 for him until now.
    if (ActivityThroneRankModel)
        ActivityThroneRankModel->ResetSelfModel(ArcadeScoreModel->UserRank, ArcadeScoreModel->UserScore);
    OnReciveData.OnNext();
}

void ActivityArcadeGame::OnResponseCkfReward(const SFSObject& reply) {
    // The new model has lost his own row, so it must be set again below, from the standing if that
    // is known.
    ActivityThroneRankModel.emplace().ParseFrom(reply.GetSFSObject("ckfReward"));
    if (ArcadeScoreModel)
        ActivityThroneRankModel->ResetSelfModel(ArcadeScoreModel->UserRank, ArcadeScoreModel->UserScore);
    else
        ActivityThroneRankModel->ResetSelfModel(0, 0);
    OnReciveData.OnNext();
}

}  // namespace Arcade
