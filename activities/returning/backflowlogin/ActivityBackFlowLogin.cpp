/*
 * Keeps the state of the return gift and claims it. Login data fills the info, lights the dot and
 * queues the window; the page requests the contents again through GetInfo. Both claim through
 * GetRwd, and RewardChanged tells the page to redraw.
 */
#include "activities/returning/backflowlogin/ActivityBackFlowLogin.h"

#include "activities/returning/backflowlogin/BackFlowLoginViews.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

namespace BackFlowLogin {

ACTIVITY_MAKER(ActivityBackFlowLogin, BackFlowLoginView)

void ActivityBackFlowLoginInfo::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    CanReceiveRwd = !data.EnsureGetBool("taked");
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
    Bulb.SetValue(CanReceiveRwd);
    // The pop gets IsAutoPopup as its condition, so the claim and the event's time can be tested
    // apart from this parsing.
    if (CanReceiveRwd)
        UIManager::AutoPopManager().AddPop({EnumPopType::BackFlow,
                                            AfterPerLogin,
                                            {this, [] { BackFlowLoginDialog::Open(); }},
                                            {this, &ActivityBackFlowLoginInfo::IsAutoPopup}});
}

bool ActivityBackFlowLoginInfo::IsAutoPopup() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both bounds are exclusive: with a start of 100 and an end of 200, it holds from 101 to 199.
    return CanReceiveRwd && StartTime < now && now < EndTime;
}

void ActivityBackFlowLogin::OnRenewInfoData(const SFSObject& element, const SFSObject&) {
    Info.CanReceiveRwd = !element.EnsureGetBool("taked");
    BoolNotify().SetValue(Info.CanReceiveRwd);
}

void ActivityBackFlowLogin::GetInfo() {
    const auto onPanel = [this](const SFSObject& reply) {
        // Only the contents are replaced; whether he can claim stays as the login data or a claim
        // left it.
        Info.Rwd = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra"));
        RewardChanged.OnNext();
    };
    Request("back.flow.login.panel").Loading().Send({this, onPanel});
}

void ActivityBackFlowLogin::GetRwd(Callback<> whenOver) {
    const auto onClaimed = [this](const SFSObject&) {
        // Cleared before RewardChanged, because the page reads it while it redraws. A refused
        // claim doesn't get here, so the gift stays claimable.
        Info.CanReceiveRwd = false;
        BoolNotify().SetValue(false);
        RewardChanged.OnNext();
    };
    Request("back.flow.login.reward")
        .Waiting()
        .Finally(std::move(whenOver))
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

}  // namespace BackFlowLogin
