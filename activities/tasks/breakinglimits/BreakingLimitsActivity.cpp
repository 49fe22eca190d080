/*
 * Loads the tabs of goals, picks the goal to show first and claims rewards. A panel reply fills
 * TabList, and the callback of a claim marks the task in that list. Both end in TellChanged, so
 * whoever listens to TabsChanged can redraw from TabList without asking the server again.
 */
#include "activities/tasks/breakinglimits/BreakingLimitsActivity.h"

#include "activities/tasks/breakinglimits/BreakingLimitsView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace BreakingLimits {

ACTIVITY_MAKER(BreakingLimitsActivity, BreakingLimitsView)

// ---- the goals ----

void BreakingLimitsCellModel::ParseFrom(const SFSObject& data) {
    GoalTaskModel::ParseFrom(data);
    data.Take("icon", Icon);
}

ItemPresenterInfoList BreakingLimitsCellModel::RewardsIn(const SFSObject& data) const {
    return RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

void BreakingLimitsTabModel::ParseFrom(const SFSObject& data) {
    data.Take("des", Des).Take("poster", Poster).Take("task", CellList);
}

bool BreakingLimitsTabModel::HasCompleteTask() const {
    return std::ranges::any_of(CellList, &BreakingLimitsCellModel::CanReceiveReward);
}

// Setting this flag is enough: CanReceiveReward and IsClaimed are worked out from it. An id that
// isn't in this tab changes nothing.
void BreakingLimitsTabModel::OnClaimed(int32_t taskId) {
    for (const Ref<BreakingLimitsCellModel>& task : CellList)
        if (task->Id == taskId) task->GetReward = true;
}

// Claimed, in progress, claimable gives 2; claimed, in progress gives 1. If all are claimed or the
// list is empty, both searches give -1 and the result is 0, so the caller must still check that
// there is a task.
int32_t BreakingLimitsTabModel::GetAutoSelectTaskIndex() const {
    const auto indexOf = [this](auto matches) {
        const auto found = std::ranges::find_if(CellList, matches);
        return found == CellList.end() ? -1 : static_cast<int32_t>(found - CellList.begin());
    };
    const int32_t claimable = indexOf([](const auto& task) { return task->CanReceiveReward(); });
    return claimable >= 0 ? claimable : std::max(indexOf([](const auto& task) { return !task->Complete(); }), 0);
}

// ---- the event ----

std::string BreakingLimitsActivity::GetTipStr() { return Lang::GetString("breaking_limits_tips"); }

void BreakingLimitsActivity::OnAddPushCommandHandler() { AddNewsHandler("push.break.limits.reward"); }

void BreakingLimitsActivity::SendGetData() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Read("tab", TabList);
        TellChanged();
    };
    Request("break.limits.panel").Loading().Send({this, onPanel});
}

void BreakingLimitsActivity::SendGetReward(const Ref<BreakingLimitsCellModel>& task) {
    // A reply on its way may have replaced the tasks meanwhile.
    const auto onClaimed = [this, id = task->Id] {
        // The claim doesn't remember its tab, so each one is searched for the id.
        for (const Ref<BreakingLimitsTabModel>& tab : TabList) tab->OnClaimed(id);
        TellChanged();
    };
    Request("break.limits.reward").PutInt("id", task->Id).Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

void BreakingLimitsActivity::TellChanged() {
    // The bulb is set before the notice, so listeners find it up to date.
    Info.Bulb.SetValue(std::ranges::any_of(TabList, &BreakingLimitsTabModel::HasCompleteTask));
    TabsChanged.OnNext();
}

}  // namespace BreakingLimits
