#include "activities/tasks/monthcheckin/MonthCheckInActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/monthcheckin/ActivityMonthCheckInMainView.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "login/session/SessionSystem.h"

namespace MonthCheckIn {

ACTIVITY_MAKER(MonthCheckInActivity)

namespace {

// Used if the session has no end of the month: the first of the next month.
int64_t EndOfTheMonth(int64_t now) {
    const DateTime today = TimeHelper::GetNowTime();
    int year = today.GetYear(), month = today.GetMonth();
    int64_t end = 0;
    while (end <= now) {
        year += month / 12;
        month = month % 12 + 1;
        end = static_cast<int64_t>(DateTime::Of(year, month, 1).Seconds());
    }
    return end;
}

}  // namespace

// ---- the board ----

void MonthCheckInInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("doubleTimes", DoubleTimes).Take("isValid", IsValid).Take("isVipValid", IsVipValid);
    DictLoginReward.Clear();
    for (const SFSObject& day : data.GetSFSArray("loginReward").Objects()) {
        const ItemPresenterInfoList rewards = RewardItemFactory::CreateRewardItems(day.GetSFSArray("reward"));
        if (rewards.empty()) continue;
        DictLoginReward[day.EnsureGetInt("day")] = rewards[0];
        if (HeroSpecId == 0 && rewards[0]->Category == EnumItemPresenterCategory::HeroPiece)
            HeroSpecId = HeroSpec::GetHeroSpecIdByPieceId(rewards[0]->Id);
    }
    DictExtraReward.Clear();
    for (const SFSObject& box : data.GetSFSArray("extra_reward_info").Objects())
        if (const SFSArray rewards = box.GetSFSArray("ra"))
            DictExtraReward[box.EnsureGetInt("Day")] = RewardItemFactory::CreateRewardItems(rewards);
    ParseExtraRewardLog(data);
    data.Take("currentDay", CurrentDay);
}

void MonthCheckInInfoModel::ParseExtraRewardLog(const SFSObject& data) {
    ListExtraRewardLog.clear();
    for (const SFSValue& day : data.GetData("extra_reward_log").Elements()) ListExtraRewardLog.push_back(day.ToInt());
}

bool MonthCheckInInfoModel::IsGotExtraReward(int32_t day) const {
    return std::ranges::count(ListExtraRewardLog, day) > 0;
}

bool MonthCheckInInfoModel::CanSign(int32_t day) const {
    return CanSignToday() && day == (IsVipValid == 1 ? CurrentDay : CurrentDay + 1);
}

void MonthCheckInInfoModel::Reset() {
    IsValid = CurrentDay = 0;
    DictLoginReward.Clear();
    DictExtraReward.Clear();
    ListExtraRewardLog.clear();
}

// ---- the month ----

void MonthCheckInActivityInfo::ParseFrom(const SFSObject& data) {
    const int64_t monthsEnd = EndTime;
    ActivityInfo::ParseFrom(data);
    EndTime = monthsEnd;
}

// At the end of a month the event goes on with the next one, so the new end must be known before the state.
EnumActivityState MonthCheckInActivity::GetCustomizedState() {
    BeginMonthIfOver(TimeHelper::GetWorldTimestampInSec());
    return GameActivity::GetCustomizedState();
}

namespace {

int64_t NextEndOfAMonth(int64_t now) {
    const UserSession& user = User();
    if (now < user.MonthEndTime) return user.MonthEndTime;
    return now < user.NextMonthEndTime ? user.NextMonthEndTime : EndOfTheMonth(now);
}

}  // namespace

// At the first call only the end is set: the board may already be there if the event unlocks late.
void MonthCheckInActivity::BeginMonthIfOver(int64_t now) {
    if (Info.EndTime > now) return;
    const bool isChange = Info.EndTime > 0;
    Info.EndTime = NextEndOfAMonth(now);
    if (!isChange) return;
    Model->Reset();
    ModelChanged.OnNext();
    if (Page()) SendMonthSignInInfoCommand();
}

// ---- the event ----

std::string MonthCheckInActivity::GetTipStr() {
    // "Sign in once a day and take the...", "Days that you miss are not lost...", "Each box opens after as many..."
    return Lang::GetString(111059) + "\n" + Lang::GetString(111060) + "\n" + Lang::GetString(111061);
}

Ref<UIItem> MonthCheckInActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    mIsUnseenToday = false;
    return container.AddSubitemToNode<ActivityMonthCheckInMainView>(parent);
}

void MonthCheckInActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    AddSecondTickJob({this, &MonthCheckInActivity::OnSecond});
}

void MonthCheckInActivity::OnSecond(int64_t) {
    BoolNotify().SetValue((CanGetReward() && mIsUnseenToday) || DeluxeCheckInActivity::ShowsRedTip());
}

// He can sign in again.
void MonthCheckInActivity::OnNewDay() {
    Model->IsValid = 0;
    mIsUnseenToday = mIsOutdated = true;
}

// Before the first reply nothing is known. In a new month the board is empty, too, but he can sign in.
bool MonthCheckInActivity::CanGetReward() {
    const bool isKnown = !Model->DictLoginReward.IsEmpty() || mIsOutdated;
    if (BaseLevel() < Info.UnlockMainCityLv || !isKnown) return false;
    return Model->CanSignToday() || std::ranges::any_of(Model->DictExtraReward, [this](const auto& box) {
               return box.first <= Model->CurrentDay && !Model->IsGotExtraReward(box.first);
           });
}

void MonthCheckInActivity::OnLoginRequestReply(const SFSObject& reply) {
    Model->ParseFrom(reply);
    mIsOutdated = false;
    ModelChanged.OnNext();
}

void MonthCheckInActivity::SendMonthSignInInfoCommand() {
    Request("signIn.info").Loading().Send({this, &MonthCheckInActivity::OnLoginRequestReply});
}

void MonthCheckInActivity::SendMonthSignInRewardCommand() {
    const auto onSigned = [this](const SFSObject& reply) {
        Model->IsValid = 1;
        reply.Take("doubleTimes", Model->DoubleTimes).Take("day", Model->CurrentDay);
        ModelChanged.OnNext();
        if (!reply.ContainsKey("day")) SendMonthSignInInfoCommand();
    };
    mIsOutdated = true;  // the answer may be lost: then the page asks when it opens
    // The server expects these numbers, but they are always 0.
    Request("signIn.reward")
        .PutInt("vip", 0)
        .PutInt("num", 0)
        .PutInt("newNum", 0)
        .PutInt("oldNum", 0)
        .Waiting()
        .Send(Rewarding("reward", {this, onSigned}));
}

void MonthCheckInActivity::SendMonthSignInExtraRewardCommand(int32_t day) {
    const auto onOpened = [this](const SFSObject& reply) {
        Model->ParseExtraRewardLog(reply);
        ModelChanged.OnNext();
    };
    mIsOutdated = true;
    Request("sign.in.montly.extra.reward").PutInt("day", day).Waiting().Send(Rewarding("ra", {this, onOpened}));
}

}  // namespace MonthCheckIn
