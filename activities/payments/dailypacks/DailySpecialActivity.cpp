#include "activities/payments/dailypacks/DailySpecialActivity.h"

#include "activities/payments/dailypacks/DailyPackViews.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/alerts/ToastOf.h"

namespace DailyPacks {

ACTIVITY_MAKER(DailySpecialActivity)

void ActivityDailySpecialRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("eid", ExchangeId).Take("ct", TotalCount).Take("t", CurrentCount);
}

void ActivityDailySpecialModel::ParseFrom(const SFSObject& data) {
    data.Take("einfo", RewardInfoList).Take("is_r", HasGetReward);
}

Ref<UIItem> DailySpecialActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    return container.AddSubitemToNode<ActivityDailySpecialView>(parent);
}

void DailySpecialActivity::SendUserDailySpecialOpenCommand() {
    Request("user.daily.special.open").Loading().Send({this, &DailySpecialActivity::OnLoginRequestReply});
}

void DailySpecialActivity::SendUserDailySpecialRewardCommand() {
    const auto onOpened = [this] {
        ToastOf(161973);  // "You have opened today's free box."
        SendUserDailySpecialOpenCommand();
    };
    Request("user.daily.special.reward").Waiting().Send(Rewarding("reward", {this, onOpened}));
}

void DailySpecialActivity::OnLoginRequestReply(const SFSObject& reply) {
    Model = Make<ActivityDailySpecialModel>();
    Model->ParseFrom(reply);
    // Without the key it isn't known whether the box waits: the dot stays as it is.
    if (reply.ContainsKey("is_r")) BoolNotify().SetValue(!Model->HasGetReward);
    ModelChanged.OnNext();
}

void DailySpecialActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Model &&
        std::ranges::any_of(Model->RewardInfoList, [&](const auto& each) { return each->ExchangeId == pack.Id; }))
        SendUserDailySpecialOpenCommand();
}

}  // namespace DailyPacks
