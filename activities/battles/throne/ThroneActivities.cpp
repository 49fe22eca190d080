#include "activities/battles/throne/ThroneActivities.h"

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/battles/throne/ActivityThroneView.h"
#include "activities/battles/throne/KingdomKillView.h"
#include "activities/common/ScoreActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "app/localization/Lang.h"
#include "login/session/SessionSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace Throne {

ACTIVITY_MAKER(ActivityNormalThrone)
ACTIVITY_MAKER(ActivityKillThrone)
ACTIVITY_MAKER(ActivityCrossKillThrone)

namespace {

ActivityFinishViewAdapter SummaryOf(const SFSObject& result, int32_t title, const char* scoreKey,
                                    const RefList<RewardModel>& stages) {
    ActivityFinishViewAdapter summary{ActivityFinishData(result), Lang::GetString(title), stages};
    result.Take(scoreKey, summary.Data.Score);
    return summary;
}

}  // namespace

ActivityModel& ThroneActivity::Model() const {
    return Context.System.GetActivityThroneController().ActivityThroneModel.Of(Kind);
}

bool ThroneActivity::CanShow() {
    return !Info.IsOffline && (State() == EnumActivityState::Open || State() == EnumActivityState::PendingStart);
}

Ref<UIItem> ThroneActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    const auto page = Make<ActivityThroneView>(this);
    container.AddSubItemInstanceToNode(page, parent);
    return page;
}

void ThroneActivity::OnAddPushCommandHandler() {
    AddPushHandler("kingScore.activity.complete" + mPushSuffix, {this, &ThroneActivity::ThroneActivityComplete});
    AddPushHandler("al.kingScore.activity.complete" + mPushSuffix, {this, &ThroneActivity::AllThroneActivityComplete});
    AddPushHandler("push.king.score.update" + mPushSuffix, {this, &ThroneActivity::ThroneActivityUpdate});
}

void ThroneActivity::ThroneActivityUpdate(const SFSObject& data) {
    Model().ParseFrom(data);
    // For the points: they begin anew, and the push has none.
    if (Page()) Context.System.GetActivityThroneController().SendActivityThroneInfoCmd();
}

// The summaries are made at once: when he sees them, the stages may be those of the next phase.
void ThroneActivity::ThroneActivityComplete(const SFSObject& result) {
    // "Your result"
    const auto summary = SummaryOf(result, 160192, "user_king_score", Model().Rewards);
    const auto show = [this, summary] { ShowScoreSummary(summary, ActivityType()); };
    AddPop({this, show});
}

void ThroneActivity::AllThroneActivityComplete(const SFSObject& result) {
    // "Your alliance's result"
    const auto summary = SummaryOf(result, 160193, "alliance_king_score", Model().AlRewards);
    const auto show = [this, summary] { ShowScoreSummary(summary, ActivityType()); };
    AddPop({this, show});
}

bool ActivityCrossKillThrone::IsOpenAndContainKillBehaviour() const {
    constexpr std::string_view killRule = "47188";  // a row of ScoreConfig
    return IsOpen() && Model().Event.find(killRule) != std::string::npos;
}

void ActivityCrossKillThrone::OnParseInitData(const SFSObject& data) {
    // A greeting for who has just arrived. It is never seen so far, as no crossing sets the flag.
    if (User().CrossServerSrcServerId > 0 && WorldMapCrossServerController::IsJustNowCrossedServer())
        KingdomKillView::Open();
}

}  // namespace Throne
