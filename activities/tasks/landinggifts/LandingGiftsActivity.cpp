/*
 * Offers the login gifts in a window that opens by itself, and claims them for both that window
 * and the page. The initial data registers the window, with IsAutoPopup as its condition. A
 * successful claim stores the reply, turns the red dot off and then calls back, and with the dot
 * off the condition no longer holds.
 */
#include "activities/tasks/landinggifts/LandingGiftsActivity.h"

#include "activities/tasks/landinggifts/LandingGiftsViews.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

namespace LandingGifts {

ACTIVITY_MAKER(LandingGiftsActivity, LandingGiftsActivityView)

void LandingGiftsModels::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    // Data without a list leaves the gifts that are already stored in place.
    if (const SFSArray rewards = data.GetSFSArray("rwd")) RewardInfo = RewardItemFactory::Parse2RewardList(rewards);
}

// "The supplies wait for you until the event ends. Each commander can..."
std::string LandingGiftsActivity::GetTipStr() { return Lang::GetString("log_in_reward_3"); }

void LandingGiftsActivity::OnParseInitData(const SFSObject& data) {
    // IsAutoPopup is handed over as a function, not as a result, because the dot and the event's
    // state can change after this registration.
    UIManager::AutoPopManager().AddPop({EnumPopType::LandingGifts,
                                        AfterPerLogin,
                                        {this, [] { LandingGiftsToastView::Open(); }},
                                        {this, &LandingGiftsActivity::IsAutoPopup}});
}

bool LandingGiftsActivity::IsAutoPopup() const { return State() == EnumActivityState::Open && Info.Bulb.Value(); }

void LandingGiftsActivity::SendLandingGiftsRewardCmd(Callback<> callback) {
    // Captures the callback by value, since the reply arrives after this method has returned.
    const auto onClaimed = [this, callback](const SFSObject& reply) {
        Info.ParseFrom(reply);  // it may also bring new data of the event
        // Comes after ParseFrom, so that the dot ends up off whatever the reply has set, and
        // before the callback, which then sees the claimed state.
        Info.Bulb.SetValue(false);
        callback();
    };
    Request("landing.gifts.reward")
        .Waiting()
        .Send(Rewarding("rwd", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

}  // namespace LandingGifts
