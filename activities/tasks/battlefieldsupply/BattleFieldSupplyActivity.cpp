/*
 * Holds the calendar of daily crates, decides when the event is shown and sends the claims.
 * Calendars arrive with the event's data, with a renewal or in the reply to a claim, and all three
 * end in ParseCalendar, which replaces the days, sets the red dot's value and then tells the page.
 * The rows on the page get their state and button text from the day models.
 */
#include "activities/tasks/battlefieldsupply/BattleFieldSupplyActivity.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldsupply/ActivityBattleFieldSupplyView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/config/DataConfigModel.h"
#include "towerdefence/TDSystem.h"

namespace BattleFieldSupply {

ACTIVITY_MAKER(BattleFieldSupplyActivity, ActivityBattleFieldSupplyView)

// ---- the days ----

void ActivityBattleFieldSupplyRewardInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("can_reward", CanReward).Take("day", Day);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

std::string ActivityBattleFieldSupplyRewardInfoModel::AdapterProgressValue() const {
    return Lang::GetString(Lang::Day, Day);
}

// A day with a login is claimed unless CanReward; then comes tomorrow's.
EnumActivityRewardItemStatusType ActivityBattleFieldSupplyRewardInfoModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Comes first because a claimable day also lies within TotalDay. With TotalDay 3 and only day
    // 3 claimable, day 2 is claimed, day 3 can be claimed, day 4 is next and day 5 is still
    // closed.
    if (CanReward) return GetType;
    if (Day <= TotalDay) return HasGetType;
    const bool isNext = Day == TotalDay + 1;
    return isNext ? EnableType : DisableType;
}

std::string ActivityBattleFieldSupplyRewardInfoModel::AdapterButtonName() const {
    using enum EnumActivityRewardItemStatusType;
    const EnumActivityRewardItemStatusType status = AdapterStatusType();
    // The next day promises tomorrow only if the event still goes on then; otherwise it reads as
    // locked, like the days after it.
    if (status == EnableType && GoesOnTomorrow(*GetActivity<BattleFieldSupplyActivity>()))
        return Lang::GetString("supply_tomorrow");
    if (status == EnableType || status == DisableType) return Lang::GetString(Lang::Locked);
    return IActivityRewardItemDataAdapter::AdapterButtonName();
}

void ActivityBattleFieldSupplyDataCom::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    TakeCalendar(data);
}

void ActivityBattleFieldSupplyDataCom::TakeCalendar(const SFSObject& element) {
    // Data without a calendar leaves the present one as it is.
    if (const SFSObject calendar = element.GetSFSObject("signInActivityInfo")) ParseCalendar(calendar);
}

void ActivityBattleFieldSupplyDataCom::ParseCalendar(const SFSObject& calendar) {
    calendar.Take("rewardInfo", RewardInfoList).Take("total_day", TotalDay).Take("reward_day", HasGotTotalDays);
    // Each day needs the total for AdapterStatusType, so it is handed out before RefreshModel
    // makes the page redraw.
    for (const auto& day : RewardInfoList) day->TotalDay = TotalDay;
    // An empty list gives false, and so no red dot.
    Bulb.SetValue(std::ranges::any_of(RewardInfoList, &ActivityBattleFieldSupplyRewardInfoModel::CanReward));
    RefreshModel.OnNext();
}

// ---- the event ----

bool BattleFieldSupplyActivity::CanShow() {
    // With 5 needed, a highest win at stage 4 is enough, since 4 + 1 reaches it.
    const int32_t needed = Tuning().Switch.ClientSwitches.TD7DaysSigninUnlockLevel;
    const Ptr<TDSystem> towers = Systems().TDSys();
    // What counts is the stage after his highest win, and not the present one: a defeat, which leads back a stage,
    // doesn't hide it again.
    return GameActivity::CanShow() && towers && towers->BattleDataManager->MaxStage() + 1 >= needed;
}

std::string BattleFieldSupplyActivity::GetTipStr() { return Lang::GetString("ID_7days_login_reward_desc"); }

// The answer to a claim may have been lost.
void BattleFieldSupplyActivity::OnRenewInfoData(const SFSObject& element, const SFSObject&) {
    // Takes the calendar alone and leaves the rest of Info untouched.
    Info.TakeCalendar(element);
}

// No waiting screen is needed: the list sends one claim after the other.
void BattleFieldSupplyActivity::SendActivitySignInRewardCommand(int32_t day) {
    const auto onClaimed = [this](const SFSObject& reply) {
        // The reply holds the calendar under another key than the event's data, so it goes
        // straight to ParseCalendar. A reply without it changes nothing.
        if (const SFSObject calendar = reply.GetSFSObject("signIn")) Info.ParseCalendar(calendar);
    };
    Request("activity.signIn.new").PutInt("day", day).Send(Rewarding("reward", {this, onClaimed}));
}

}  // namespace BattleFieldSupply
