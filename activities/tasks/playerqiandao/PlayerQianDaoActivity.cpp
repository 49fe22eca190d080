/*
 * Keeps the new player's run of daily gifts and tells the page and the red dot about it. Data from
 * the server, whether sent on its own or within a claim's reply, goes through
 * ParseNewPlayerRewardInfo into the model, which hands its two counters on to each day.
 * TellChanged then sets the dot and lets the page redraw.
 */
#include "activities/tasks/playerqiandao/PlayerQianDaoActivity.h"

#include "activities/tasks/playerqiandao/ActivityPlayerQianDaoView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace PlayerQianDao {

ACTIVITY_MAKER(PlayerQianDaoActivity, ActivityPlayerQianDaoView)

// ---- models ----

void ActivityPlayerQianDaoRewardInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("day", Day);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

std::string ActivityPlayerQianDaoRewardInfoModel::AdapterProgressValue() const {
    return Lang::GetString(Lang::Day, Day);
}

std::string ActivityPlayerQianDaoRewardInfoModel::AdapterButtonName() const {
    if (AdapterStatusType() != EnumActivityRewardItemStatusType::EnableType)
        return IActivityRewardItemDataAdapter::AdapterButtonName();
    // After two gifts, the third is tomorrow's if today's has been taken. If not, the third can be
    // claimed now and the fourth is tomorrow's. Later days read "Locked".
    const int32_t nextGift = HasGotTotalDays + 1, tomorrowsGift = TodayHasGot ? nextGift : nextGift + 1;
    return Lang::GetString(Day == tomorrowsGift ? 163213 : Lang::Locked);  // "Tomorrow"
}

EnumActivityRewardItemStatusType ActivityPlayerQianDaoRewardInfoModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Gifts go strictly in order: with two claimed, days 1 and 2 are done and only day 3 can be
    // due, provided that today's claim is still open.
    if (Day <= HasGotTotalDays) return HasGetType;
    return !TodayHasGot && Day == HasGotTotalDays + 1 ? GetType : EnableType;
}

void ActivityPlayerQianDaoModel::ParseFrom(const SFSObject& data) {
    data.Take("rewardInfo", RewardInfoList).Take("signIn", TodayHasGot).Take("day", HasGotTotalDays);
    UpdateRewards();
}

void ActivityPlayerQianDaoModel::BeginDay() {
    TodayHasGot = false;
    UpdateRewards();
}

// Each day works out its status from its own copies of the counters, so this must run after either
// of them changes, or the rows show an old state.
void ActivityPlayerQianDaoModel::UpdateRewards() {
    for (const auto& day : RewardInfoList) {
        day->TodayHasGot = TodayHasGot;
        day->HasGotTotalDays = HasGotTotalDays;
    }
}

bool ActivityPlayerQianDaoModel::IsOver() const {
    constexpr int32_t days = 7;
    // An empty list counts as over, too, so the event stays closed until the server has sent its
    // gifts.
    return RewardInfoList.empty() || HasGotTotalDays >= days;
}

// ---- the event ----

// The server itself says only at the next login that another gift waits.
void PlayerQianDaoActivity::OnNewDay() {
    // Only the day's flag is reset here; the count of gifts stays, so the next one becomes due.
    Model.BeginDay();
    TellChanged();
}

EnumActivityState PlayerQianDaoActivity::GetCustomizedState() {
    return Model.IsOver() ? EnumActivityState::End : EnumActivityState::Open;
}

std::string PlayerQianDaoActivity::GetTipStr() { return Lang::GetString("new_player_sign_in_help"); }

void PlayerQianDaoActivity::ParseNewPlayerRewardInfo(const SFSObject& data) {
    Model.ParseFrom(data);
    TellChanged();
}

void PlayerQianDaoActivity::TellChanged() {
    BoolNotify().SetValue(Model.CanClaim());
    RefreshModel.OnNext();
}

// No waiting screen is needed: the list sends one claim after the other.
void PlayerQianDaoActivity::SendNewPlayerRewardCommand() {
    const auto onClaimed = [this](const SFSObject& reply) {
        // The panel in the reply brings the new count and flag. Without it the model stays as it
        // was.
        if (const SFSObject panel = reply.GetSFSObject("signIn")) ParseNewPlayerRewardInfo(panel);
    };
    Request("fresh.signIn").Send(Rewarding("reward", {this, onClaimed}));
}

}  // namespace PlayerQianDao
