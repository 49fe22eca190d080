/*
 * Holds the state of an event in which purchases bring points and points open boxes. GetViewInfo
 * asks for the whole panel and GetRwd opens one box; both replies end in OnData, which refills the
 * score and the lists, sets the notification and fires ModelChanged. The fields are current only
 * after that signal, not right after a request.
 */
#include "activities/stores/exchangegift/ActivityExchangeGift.h"

#include "activities/stores/exchangegift/ActivityExchangeGiftView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"

namespace ExchangeGift {

ACTIVITY_MAKER(ActivityExchangeGift, ActivityExchangeGiftView)

void ActivityExchangeGiftInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    // IsRewardTime compares this with a clock in seconds, so 5999 becomes 5.
    RewardTime = data.EnsureGetLong("rewardStartTime") / 1000;
}

void ActivityExchangeGiftModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("level", Level).Take("need_point", NeedPoint).Take("price", Price);
    data.Read("limit_times", Limit).Take("a_t", CurNum);  // a missing limit is 0: sold out
    RwdList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

// "Until the reward time begins, your purchases bring points..."
std::string ActivityExchangeGift::GetTipStr() { return Lang::GetString("Ganenhuikui_6"); }

bool ActivityExchangeGift::IsRewardTime() const { return TimeHelper::GetWorldTimestampInSec() >= Info.RewardTime; }

void ActivityExchangeGift::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    // "Ends in {0}", "Earn points for {0}"
    format = Lang::GetString(IsRewardTime() ? "time_space_door_cd3" : "Ganenhuikui_7");
    // Once the reward time has begun, the countdown keeps the seconds that the caller passed in.
    if (!IsRewardTime()) seconds = Info.RewardTime - TimeHelper::GetWorldTimestampInSec();
}

void ActivityExchangeGift::OnAddPushCommandHandler() { AddNewsHandler("push.top.up.gift.reward.notice"); }

void ActivityExchangeGift::OnExitState(EnumActivityState state) {
    if (state != EnumActivityState::Open) return;
    ExchangeList.clear();  // the page stays open, but no box can be claimed any more
    ModelChanged.OnNext();
}

void ActivityExchangeGift::GetViewInfo() {
    Request("top.up.gift.panel.get").Loading().Send({this, &ActivityExchangeGift::OnData});
}

void ActivityExchangeGift::GetRwd(int32_t id) {
    Request("top.up.gift.reward")
        .PutInt("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityExchangeGift::OnData}, EnumRewardAlertType::ShowRewardList));
}

void ActivityExchangeGift::OnData(const SFSObject& reply) {
    reply.Read("score", CurPoint).Read("goods", ExchangeList).Read("p_s", GradeList);
    // The reply may have been asked for before OnExitState emptied the list, and would bring the
    // boxes back.
    if (State() == EnumActivityState::End) ExchangeList.clear();  // a late reply
    // The negated level puts High (-3) before Low (-1); within a level the lower id comes first.
    SortByKey(ExchangeList, [](const auto& box) { return std::pair(-static_cast<int32_t>(box->Level), box->Id); });
    BoolNotify().SetValue(std::ranges::any_of(ExchangeList, [this](const auto& box) { return box->CanBuy(CurPoint); }));
    ModelChanged.OnNext();
}

}  // namespace ExchangeGift
