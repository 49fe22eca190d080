/*
 * Requests the panel and the rewards of a pull-pay event and keeps the latest panel as Model. The
 * event types share this class: ActivityType() goes along with both requests and picks the push to
 * listen to. A panel reply ends in OnData, and a claim leads back to a new panel request.
 */
#include "activities/payments/pullpay/PullPayActivity.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/payments/pullpay/ActivityPullPayView.h"

namespace PullPay {

ACTIVITY_MAKER(PullPayActivity)

namespace {

struct PullPayPush {
    EnumActivityEventType type;
    const char* name;  // of the push for a completed task
};

// clang-format off
constexpr PullPayPush pullPayPushes[] = {
    {EnumActivityEventType::kEventTypePullPayTroopDesign, "push.pull.pay.force.reward"},
    {EnumActivityEventType::kEventTypePullPayVipProgress, "push.pull.pay.vip.reward"},
    {EnumActivityEventType::kEventTypePullPayGem,         "push.pull.pay.gem.reward"},
    {EnumActivityEventType::kEventTypePullPayProfession,  "push.pull.pay.profession.reward"},
    {EnumActivityEventType::kEventTypePullPayCommand,     "push.pull.pay.command.reward"},
    {EnumActivityEventType::kEventTypePullPaySkillBook,   "push.pull.pay.skillbook.reward"},
};
// clang-format on

}  // namespace

void ActivityPullPayModel::ParseFrom(const SFSObject& data) {
    data.Take("ns", CurStage).Take("ms", MaxStage).Take("task", PullPayRewardItem);
}

// False for an empty list, so an event without tasks shows no dot.
bool ActivityPullPayModel::HasReward() const {
    return std::ranges::any_of(PullPayRewardItem, &ActivityPullPayRewardItemData::CanReceive);
}

Ref<UIItem> PullPayActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    const auto page = Make<ActivityPullPayView>(this);
    container.AddSubItemInstanceToNode(page, parent);
    return page;
}

void PullPayActivity::OnAddPushCommandHandler() {
    // Only the row of the event's own type registers its push; a type without a row gets no
    // handler.
    for (const PullPayPush& push : pullPayPushes)
        if (push.type == ActivityType()) AddNewsHandler(push.name);
}

void PullPayActivity::GetPullPayActPanelDataByActType() {
    Request("pull.pay.panel")
        .PutInt("type", static_cast<int32_t>(ActivityType()))
        .Loading()
        .Send({this, &PullPayActivity::OnData});
}

// The reply to a claim isn't read as a panel. The callback requests the whole panel again, so the
// claimed task, the stage and the dot are brought up to date together.
void PullPayActivity::GetPullPayActReward(const ActivityPullPayRewardItemData& task) {
    Request("pull.pay.task.reward")
        .PutInt("type", static_cast<int32_t>(ActivityType()))
        .PutInt("id", task.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &PullPayActivity::GetPullPayActPanelDataByActType},
                        EnumRewardAlertType::ShowRewardList));
}

void PullPayActivity::OnData(const SFSObject& reply) {
    // A fresh model starts from the defaults, so nothing of the previous reply remains. It has to
    // be in place before RefreshModel fires, as the page reads it without a null check.
    Model = Make<ActivityPullPayModel>();
    Model->ParseFrom(reply);
    BoolNotify().SetValue(Model->HasReward());
    RefreshModel.OnNext();
}

}  // namespace PullPay
