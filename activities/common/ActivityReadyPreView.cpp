/*
 * Fills the page of an event that isn't open to the player yet: pictures, texts, up to five
 * rewards and, for some types of event, a countdown. SetData draws everything from the event's
 * info and keeps hold of it, because the countdown comes back to it whenever a time is reached to
 * look for the next one. The setters then replace single parts of what SetData has put there.
 */
#include "activities/common/ActivityReadyPreView.h"

#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/SmallSpecs.h"
#include "config/general/EventTables.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

using enum EnumActivityEventType;

bool IsOfThrone(EnumActivityEventType type) {
    return type == kEventTypeThrone || type == kEventTypeOneKill || type == kEventTypeMoreKill;
}

// The other events have no countdown here, or write theirs into the title.
bool HasCountdown(EnumActivityEventType type) {
    return IsOfThrone(type) || type == kEventTypeTurkeyComing || type == kEventTypeAllianceSpLord ||
           type == kEventTypeSuperLord || type == kEventTypeHell;
}

}  // namespace

void ActivityReadyPreView::OnBind(Binder& node) {
    node("Banner/mBg", mBackground);
    node("Banner/mFloor", mFloor)("Banner/mFloor/mLogo", mLogo);
    node("Banner/ReadyTitle", mReadyTitle);
    node("Banner/ReadyTitle/TitleText", mTitle);
    node("Banner/ReadyTitle/TimeText", mTime);
    node("Banner/mActivityReadyTime", mTimeLeft);
    node("mParentView/Viewport/Content/mlblDetails", mDetails);
    node("mParentView/Viewport/Content/mlblRewardsTitle", mRewardsTitle);
    node("mParentView/Viewport/Content/mRewards", mRewards);
    node("mParentView/Viewport/Content/mlblDescInfo", mDescription);
    node("mBtnJoint", mJoinButton, [this] { mOnButton(); });
}

void ActivityReadyPreView::OnInitializeComponent() {
    mBackground->SetHotImageId("activity_ready_bg");
    mFloor->SetHotImageId("activity_ready_floor");
    // Set before SetData can start the countdown, which needs its way of writing the time.
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
}

void ActivityReadyPreView::SetData(ActivityInfo& activityInfo, Callback<> btnAction) {
    constexpr size_t maxRewards = 5;
    mActivityInfo = &activityInfo;
    mOnButton = std::move(btnAction);
    mLogo->SetHotImageId(activityInfo.DisplayIcon());
    if (const auto row = activityInfo.Config()) {
        // An empty key leaves the text as it was, so a view that is filled again can keep the
        // former description.
        if (!row->Show_Desc.empty()) SetDetailText(Lang::GetString(row->Show_Desc));
        if (!row->Desc_Info.empty()) SetDescInfoText(Lang::GetString(row->Desc_Info));
    }
    // Rewards meant for show go before the real ones, which are used only if there are none of the
    // former.
    ItemPresenterInfoList rewards =
        activityInfo.ShowReward().empty() ? activityInfo.Reward() : activityInfo.ShowReward();
    // The minimum keeps resize from adding blank cards: 3 rewards stay 3, and 8 are cut to 5.
    rewards.resize(std::min(rewards.size(), maxRewards));
    mRewards->SetRewards(rewards);
    mRewardsTitle->SetActive(!rewards.empty());

    const bool hasCountdown = HasCountdown(activityInfo.ActivityType);
    mTimeLeft->SetActive(hasCountdown);
    if (hasCountdown)
        CountDown();
    else
        mTimeLeft->Stop();
}

// Some events then count down to a second time.
void ActivityReadyPreView::CountDown() {
    // Runs again each time the label reaches its target. An alliance super lord with start 1000
    // and end 5000 counts to 1000 first, then to 5000, and then the target is 0. The turkey event
    // gets 0 from its start on and takes its end time here instead.
    int64_t target = GetActivityReadyTime(*mActivityInfo);
    if (target == 0 && mActivityInfo->ActivityType == kEventTypeTurkeyComing) target = mActivityInfo->EndTime;
    mTimeLeft->Until(target, {this, &ActivityReadyPreView::CountDown});
}

int64_t ActivityReadyPreView::GetActivityReadyTime(const ActivityInfo& activity) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // These two have one season after the other. Neither's page shows this preview: nothing depends on this yet.
    if (activity.ActivityType == kEventTypeSandArena || activity.ActivityType == kEventTypeTenLevel) {
        if (now < activity.ReadyTime) return activity.ReadyTime;
        // With ready time 100, end 500 and next ready time 700: at 50 the target is 100, at 300
        // there is none, at 600 it is 700.
        return now >= activity.EndTime && now < activity.NextReadyTime ? activity.NextReadyTime : 0;
    }
    if (now < activity.StartTime) return activity.StartTime;
    return activity.ActivityType == kEventTypeAllianceSpLord && now < activity.EndTime ? activity.EndTime : 0;
}

// False until SetData has been called.
bool ActivityReadyPreView::IsThroneActivity() const { return mActivityInfo && IsOfThrone(mActivityInfo->ActivityType); }

void ActivityReadyPreView::SetTitleStr(const std::string& title, const std::string& time) {
    // Two empty texts clear the title but leave its visibility alone; SetTitleActive hides it.
    if (!title.empty() || !time.empty()) SetTitleActive(true);
    mTitle->SetText(title);
    mTime->SetText(time);
}

void ActivityReadyPreView::SetPoster(const std::string& hotImageId) {
    mBackground->SetHotImageId(hotImageId);
    // The logo is a child of the floor, so it disappears with it.
    mFloor->SetActive(false);
}

void ActivityReadyPreView::SetDetailText(const std::string& text) { mDetails->SetText(text); }
void ActivityReadyPreView::SetDescInfoText(const std::string& text) { mDescription->SetText(text); }
void ActivityReadyPreView::SetButtonVisible(bool isVisible) { mJoinButton->SetActive(isVisible); }
// Replaces the callback along with the target, so the event's own times are no longer looked up
// when this one ends.
void ActivityReadyPreView::CountTo(int64_t worldTimeInSec, Callback<> onEnd) {
    mTimeLeft->Until(worldTimeInSec, std::move(onEnd));
}
void ActivityReadyPreView::SetJoinButtonText(const std::string& text) { mJoinButton->SetButtonText(text); }
