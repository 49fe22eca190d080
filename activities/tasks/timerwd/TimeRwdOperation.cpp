#include "activities/tasks/timerwd/TimeRwdOperation.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/timerwd/TimeRwdViews.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/config/DataConfigModel.h"
#include "settings/rating/RateAppTipView.h"
#include "social/mail/views/MailViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace TimeRwd {

ACTIVITY_MAKER(TimeRwdOperation)

namespace {

bool HasMilestones() { return Tuning().Switch.ItemSwitch.OnlineRewardSwitch; }
bool IsCargoOn() { return Tuning().FunctionOn.K4 == "1"; }

}  // namespace

// ---- a milestone ----

void TimeRwdModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("reward_status", Status).Take("target", TargetTime);
    if (data.ContainsKey("reward")) RewardList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

std::string TimeRwdModel::AdapterTips() const {
    return Lang::GetString("christmas_welfare_m_title2", TargetTime);  // "Play for {0} {0:minute|minutes}..."
}

std::string TimeRwdModel::AdapterButtonName() const {
    if (Status == Claimable) return Lang::GetString(Lang::Claim);
    return Status == Claimed ? Lang::GetString("L00005") : Lang::GetString(Lang::Locked);  // "Claimed"
}

EnumActivityRewardItemStatusType TimeRwdModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    if (Status == Claimable) return GetType;
    if (Status == Claimed) return HasGetType;
    const bool isKnown = Status > Claimable && Status < Claimed;
    return isKnown ? DisableType : None;  // None: he may try
}

// ---- what the server tells ----

void TimeRwdOperation::OnParseInitData(const SFSObject& data) { ParseData(data); }

void TimeRwdOperation::ParseData(const SFSObject& data) {
    if (const SFSObject cargo = data.GetSFSObject("cargo")) {
        cargo.Take("rewardInfo", RewardInfo);
        cargo.Take("multi_times", MultiTimes).Take("multi_per", MultiPer).Take("multi", Multi);
        if (cargo.ContainsKey("rewardTime")) {
            NextRewardTime = cargo.EnsureGetLong("rewardTime") / 1000;
            RemindOfCargo();
        }
        // Live servers may send a multiplier. "Your cargo was worth {0} {0:time|times} as much!"
        if (const int32_t multiplier = cargo.EnsureGetInt("s"); multiplier > 1) ToastOf(163750, multiplier);
    }
    if (const SFSValue reward = data.GetData("reward"); reward.Is<SFSObject>()) {
        ItemSystem& items = *Systems().Item();
        items.FlyRewardItemWithAni(
            items.GetRewardController().HandleMyRewardsWithSFSObj(reward.As<SFSObject>(), /*isSum=*/true));
    }
}

// Only cargos get a notice of the phone: the milestones' time stands still while the game is closed.
void TimeRwdOperation::RemindOfCargo() {
    const int64_t left = NextRewardTime - TimeHelper::GetWorldTimestampInSec();
    if (HasMilestones() || !IsCargoOn() || NextRewardTime <= 0 || left <= 0) return;
    // "Commander, your reward for being online is ready!"
    Systems().Notification()->GetNotifyCtrl().SendNotification(
        NotifyIdProviderFactory::RewardIdProvider(Info.ActivityId), Lang::GetString(111090), left);
}

void TimeRwdOperation::TakePanel(const SFSObject& reply) {
    reply.TakeSeconds("rewardTime", NextRewardTime);
    if (reply.ContainsKey("progress")) {
        mOnlineTime = reply.EnsureGetInt("progress");
        mToldAt = TimeHelper::GetWorldTimestampInSec();
    }
    reply.Read("details", Milestones);
    PanelChanged.OnNext();
}

int64_t TimeRwdOperation::OnlineTime() const {
    const bool isKnown = mToldAt > 0 && mOnlineTime >= 0;
    return isKnown ? mOnlineTime + TimeHelper::GetWorldTimestampInSec() - mToldAt : mOnlineTime;
}

// ---- what he does ----

bool TimeRwdOperation::IsCanReward() const {
    return IsCargoOn() && NextRewardTime > 0 && TimeHelper::GetWorldTimestampInSec() >= NextRewardTime;
}

void TimeRwdOperation::ShortCutClick() {
    if (HasMilestones()) return TimeRwdView::Open();
    if (!IsCanReward()) return ToastOf(111094);  // "The next cargo has not arrived yet."
    TimeRwdShowView::Open();
}

void TimeRwdOperation::SendTimeRwdCommand() {
    const auto onClaimed = [this](const SFSObject& reply) {
        ParseData(reply);
        CargoClaimed.OnNext();
        Mail::OfferToRate(EnumScoreType::TIMERWD_GET);
    };
    Request("cargo.reward").Waiting().Send({this, onClaimed});
}

void TimeRwdOperation::SendGetPanelInfoCmd() {
    Request("online.panel").Loading().Send({this, &TimeRwdOperation::TakePanel});
}

// No waiting screen is needed: the list sends one claim after the other.
void TimeRwdOperation::SendReward(const TimeRwdModel& milestone) {
    Request("online.take.reward")
        .PutUtfString("id", milestone.Id)
        .Send(Rewarding("ra", {this, &TimeRwdOperation::TakePanel}));
}

}  // namespace TimeRwd

// ---- for others ----

std::optional<int64_t> TimeRwd::NextRewardTime() {
    const Ref<TimeRwdOperation> event = GetActivity<TimeRwdOperation>();
    // From the login on the object is there even without the event. The server may send a reward's time alone. After
    // the last milestone that may be 0, and some may still wait for him.
    const int64_t lowest = HasMilestones() ? 0 : 1;
    const bool isKnown = event && (event->GetInfo().StartTime > 0 || event->NextRewardTime >= lowest);
    return isKnown ? std::optional(event->NextRewardTime) : std::nullopt;
}

bool TimeRwd::ShouldShowEnter() {
    constexpr int32_t hiddenUpTo = 3;
    return GetActivity<TimeRwdOperation>() && BaseLevel() > hiddenUpTo;
}

void TimeRwd::ShortCutClick() {
    if (const Ref<TimeRwdOperation> event = GetActivity<TimeRwdOperation>()) event->ShortCutClick();
}

void TimeRwd::ParseData(const SFSObject& data) {
    if (const Ref<TimeRwdOperation> event = GetActivity<TimeRwdOperation>()) event->ParseData(data);
}
