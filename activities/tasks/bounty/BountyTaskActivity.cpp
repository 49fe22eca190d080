#include "activities/tasks/bounty/BountyTaskActivity.h"

#include "activities/tasks/bounty/BountyTaskView.h"
#include "app/localization/Lang.h"
#include "effects/GameEffectGeneralProvider.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "player/models/PlayerModel.h"

namespace Bounty {

ACTIVITY_MAKER(BountyTaskActivity, BountyTaskView)

std::string BountyTaskActivity::GetTipStr() { return Lang::GetString("consume_rule"); }

void BountyTaskActivity::OnAddPushCommandHandler() { AddNewsHandler("push.consume.task.complete"); }

// ---- requests ----

// A page that opens starts empty. One that is open keeps its tasks until the reply: for that there is RefreshPage.
void BountyTaskActivity::SendGetData() {
    Model = nullptr;
    Ranking = nullptr;
    RefreshPage();
}

void BountyTaskActivity::RefreshPage() {
    Request("consume.act.info.get").Loading().Send({this, &BountyTaskActivity::OnData});
}

void BountyTaskActivity::SendGetRank() {
    Request("consume.act.self.rank").Loading().Send({this, &BountyTaskActivity::OnRank});
}

void BountyTaskActivity::SendRefresh() {
    if (Model)
        Request("consume.act.task.refresh")
            .PutInt("ug", Model->Gn)  // the price that he has seen
            .Waiting()
            .Send({this, &BountyTaskActivity::OnRefreshed});
}

// No waiting screen is needed: the box takes no press while a request is under way.
void BountyTaskActivity::SendGetExtraReward() {
    Request("consume.act.collect.reward.get").Send(Rewarding("rwd", {this, &BountyTaskActivity::OnBoxOpened}));
}

void BountyTaskActivity::SendGetReward(const BountyTaskTaskModel& task) {
    auto onClaimed = [this, taskId = task.Id](const SFSObject& reply) { OnClaimed(taskId, reply); };
    Request("consume.act.task.reward.get")
        .PutUtfString("id", task.Id)
        .Waiting()
        .Send(Rewarding("rwd", {this, onClaimed}));
}

// ---- replies ----

void BountyTaskActivity::OnData(const SFSObject& reply) {
    Model = Make<BountyTaskInfoModel>();
    Model->ParseFrom(reply);
    TellChanged();
}

void BountyTaskActivity::OnRank(const SFSObject& reply) {
    const auto ranking = Make<BountyTaskRankModel>();
    ranking->ParseFrom(reply);
    Ranking = ranking;
    RankingChanged.OnNext();
}

void BountyTaskActivity::OnRefreshed(const SFSObject& reply) {
    Me().UpdateGold(reply);
    if (!Model) return;
    Model->ParseFrom(reply);
    TellChanged();
}

void BountyTaskActivity::OnBoxOpened(const SFSObject& reply) {
    if (!Model) return;
    Model->Reset();  // the reply may lack what is 0 for the next box
    Model->ParseFrom(reply);
    TellChanged();
}

void BountyTaskActivity::OnClaimed(const std::string& taskId, const SFSObject& reply) {
    const SFSArray buffs = reply.GetSFSArray("status");
    for (const SFSObject& each : buffs.Objects()) UpdateBuffData(each);
    if (buffs.Size() > 0) BuffGained.OnNext();

    Ranking = nullptr;
    if (!Model) return;
    RefList<BountyTaskTaskModel>& tasks = Model->Tasks;
    if (const auto claimed = std::ranges::find(tasks, taskId, &BountyTaskTaskModel::Id); claimed != tasks.end())
        tasks.erase(claimed);
    if (const SFSObject next = reply.GetSFSObject("task"))
        tasks.emplace_back(Make<BountyTaskTaskModel>())->ParseFrom(next);
    if (!Model->IsBoxFull()) ++Model->Co;
    TellChanged();
}

void BountyTaskActivity::UpdateBuffData(const SFSObject& change) {
    GameEffectGeneralProvider& effects = GameEffects();
    if (SFSValue old = change.GetData("oldStatus")) effects.FinishStatus(old.ToInt());
    // The data have the end of each status under its id. Only "startTime" isn't one of them.
    for (const SFSValue& end : change.GetSFSObject("effectState"))
        if (end.Key() != "startTime") effects.AddOrUpdateStatus(TypeExtension::ToInt(end.Key()), end.ToLong() / 1000);
    for (const SFSObject& state : change.GetSFSArray("status").Objects()) effects.AddEffectState(state);
}

// Once he has seen the page, a free refresh no longer switches the event's red dot on.
void BountyTaskActivity::TellChanged() {
    Info.SetRefreshBulb(Model->IsRefreshFree());
    Info.Bulb.SetValue(Model->HasReward());
    ModelChanged.OnNext();
}

}  // namespace Bounty
