/*
 * Talks to the server about the event's packs and tasks, and keeps the lists that its page shows.
 * A command's reply ends in one of four handlers: OnPacks and OnTasks take in whole lists, while
 * OnPack and OnTask parse a single entry again, found by its id. All four finish by raising
 * ModelChanged, and the task handlers set the red point first, so packs have no effect on it.
 * Payments and rewards are booked before the page is told.
 */
#include "activities/stores/responsivehouse/ResponsiveHouseActivity.h"

#include <unordered_set>

#include "activities/stores/responsivehouse/ResponsiveHouseView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Log.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/core/UIManager.h"

namespace ResponsiveHouse {

ACTIVITY_MAKER(ResponsiveHouseActivity, ResponsiveHouseView)

using enum ActivitySevendayTrainGotoType;

// ---- models ----

void ResponsiveHouseRewardModel::ParseFrom(const SFSObject& data) {
    // Runs for each entry of a list, and again on a pack already in the list when a discount reply
    // arrives.
    data.Take("p_id", Id).Take("i", TypeEnum).Take("p_c", Price).Take("n_i_c", DiscountPrice);
    data.Take("f_i_c", FinalPrice).Take("i_c", ItemCostCount).Take("l_t", LeftTime).Take("m_t", MaxTime);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
}

void ResponsiveHouseTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("type", Type).Take("c_n", CurNum).Take("m_n", TargetNum).Take("is_r", GetReward);
    RewardList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("t_rwd"));
}

void ResponsiveHouseTaskModel::Go() const {
    // Looked up before the windows are closed, so that he stays where he is when there is no way
    // to go.
    const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(Type);
    if (!jump) return Log::Info("There is no way to the task's place now: {0}", static_cast<int32_t>(Type));
    UIManager::BackToUIMain();
    jump->Goto();
}

std::string ResponsiveHouseTaskModel::AdapterTips() const {
    // The types without a text here yield an empty line.
    switch (Type) {
        // "Recruiting of Honour: draw {0} {0:time|times}"
        case HONOR_RECRUIT: return Lang::GetString("season_consum10", TargetNum);
        // "Confidential Recruiting: draw {0} {0:time|times}"
        case CONFIDENTIAL_RECRUIT: return Lang::GetString("season_consum9", TargetNum);
        // "Buy from the trader {0} {0:time|times}"
        case BUY_ROAM_ITEM: return Lang::GetString("season_consum12", TargetNum);
        case RECHARGE_GOLD: return Lang::GetString("season_consum13", TargetNum);  // "Buy {0} {0:pack|packs} in the..."
        case LOGIN_TIMES: return Lang::GetString("season_consum11");               // "Log in today"
        default: return "";
    }
}

std::string ResponsiveHouseTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", CurNum, TargetNum); }

// A task that counts logins has no place to go to.
EnumActivityRewardItemStatusType ResponsiveHouseTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // At 1 of 3 a task is EnableType, but an unfinished login task is DisableType. At 3 of 3 it is
    // GetType until the reward is claimed, then HasGetType.
    if (CurNum < TargetNum) return Type == LOGIN_TIMES ? DisableType : EnableType;
    return GetReward ? HasGetType : GetType;
}

// ---- the event ----

// "Buy the packs of this house for gold or vouchers, each a..."
std::string ResponsiveHouseActivity::GetTipStr() { return Lang::GetString("season_consum20"); }

void ResponsiveHouseActivity::SelectViewTab(int32_t index) {
    // The cast yields null when no page is open, and then nothing happens.
    if (const Ptr<ResponsiveHouseView> page = Cast<ResponsiveHouseView>(Page())) page->SelectTabBtn(index);
}

void ResponsiveHouseActivity::OnAddPushCommandHandler() { AddNewsHandler("push.responsive.house.point"); }

void ResponsiveHouseActivity::SendRewardPanelCmd() {
    Request("requirent.house.panel.get").Loading().Send({this, &ResponsiveHouseActivity::OnPacks});
}

void ResponsiveHouseActivity::SendTaskPanelCmd() {
    Request("requirent.house.task.panel.get").Loading().Send({this, &ResponsiveHouseActivity::OnTasks});
}

// The reply describes this one pack, so it goes to OnPack and the other packs stay as they are.
void ResponsiveHouseActivity::SendRewardDiscountCmd(const std::string& id) {
    Request("requirent.house.discount.handle")
        .PutUtfString("p_id", id)
        .Waiting()
        .Send({this, &ResponsiveHouseActivity::OnPack});
}

void ResponsiveHouseActivity::SendRefreshRewardPanelCmd() {
    Request("requirent.house.refresh.handle").Waiting().Send({this, &ResponsiveHouseActivity::OnPacks});
}

void ResponsiveHouseActivity::SendGetRewardCmd(const std::string& id) {
    // Rewards are booked first because OnPacks ends by telling the page, which should then find
    // them handed over. OnPacks books the payment itself.
    const auto onBought = [this](const SFSObject& reply) {
        BookRewards(reply);
        OnPacks(reply);
    };
    Request("requirent.house.rwd.get").PutUtfString("p_id", id).Waiting().Send({this, onBought});
}

void ResponsiveHouseActivity::SendGetTaskCmd(const ResponsiveHouseTaskModel& task) {
    // The reply also holds the task's new state, from which OnTask updates the list and the red
    // point.
    const auto onClaimed = [this](const SFSObject& reply) {
        BookRewards(reply);
        OnTask(reply);
    };
    Request("requirent.house.task.rwd.get").PutUtfString("t_id", task.Id).Waiting().Send({this, onClaimed});
}

// ---- replies ----

namespace {

// If an id comes twice, the first one stays.
template <class MODEL>
void DropRepeated(RefList<MODEL>& models) {
    std::unordered_set<std::string> ids;
    // insert() reports false for an id already in the set, and that model is erased: a, b, a
    // becomes a, b.
    std::erase_if(models, [&ids](const Ref<MODEL>& model) { return !ids.insert(model->Id).second; });
}

}  // namespace

void ResponsiveHouseActivity::BookPayment(const SFSObject& reply) {
    // Replies without "p_info" change nothing in the bag.
    if (const SFSObject paid = reply.GetSFSObject("p_info")) Bag().HandleUpdateResAndItem(paid);
}

// Live servers may use either key for both packs and tasks.
void ResponsiveHouseActivity::BookRewards(const SFSObject& reply) {
    // "t_rwd" wins if both keys are there. Rewarding() returns a handler, which is called at once
    // with the whole reply.
    Rewarding(reply.ContainsKey("t_rwd") ? "t_rwd" : "p_rwd")(reply);
}

void ResponsiveHouseActivity::OnPacks(const SFSObject& reply) {
    // Booked before ModelChanged, so that whoever listens sees the balance after the payment.
    BookPayment(reply);
    reply.Take("item_id", ItemId).Take("item_p", RewardModels);
    DropRepeated(RewardModels);
    // "r" counts only beside the packs that would be replaced.
    if (const SFSObject redraw = reply.GetSFSObject("r"); redraw && reply.ContainsKey("item_p"))
        redraw.Take("c", RefreshGold).Take("l_t", RefreshNum);
    ModelChanged.OnNext();
}

void ResponsiveHouseActivity::OnPack(const SFSObject& reply) {
    BookPayment(reply);
    // The pack is changed in place, so a row that holds this model sees the new price too. If no
    // id matches, the payment is still booked and the page still told.
    for (const auto& pack : RewardModels)
        if (pack->Id == reply.EnsureGetUtfString("p_id")) pack->ParseFrom(reply);
    ModelChanged.OnNext();
}

void ResponsiveHouseActivity::OnTasks(const SFSObject& reply) {
    reply.Take("t", TaskModels);
    // Repeats go before the red point is worked out from the list.
    DropRepeated(TaskModels);
    OnTasksChanged();
}

void ResponsiveHouseActivity::OnTask(const SFSObject& reply) {
    // The reply names the task "id", though the request calls it "t_id".
    for (const auto& task : TaskModels)
        if (task->Id == reply.EnsureGetUtfString("id")) task->ParseFrom(reply);
    OnTasksChanged();
}

void ResponsiveHouseActivity::OnTasksChanged() {
    // One task with a reward to collect is enough to light the point, and an empty list puts it
    // out. It is set before ModelChanged, so that listeners find it up to date.
    BoolNotify().SetValue(std::ranges::any_of(TaskModels, &ResponsiveHouseTaskModel::CanReceive));
    ModelChanged.OnNext();
}

}  // namespace ResponsiveHouse
