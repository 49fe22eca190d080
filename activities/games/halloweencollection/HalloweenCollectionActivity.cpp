/*
 * Holds the collection's data and sends its two requests. A panel reply replaces TabList, is
 * corrected for pieces the player hasn't been shown, updates the red dot and only then raises
 * PanelChanged, so listeners see finished data. A claim marks the reward locally, recomputes the
 * dot and raises RewardTaken without asking for the panel again. mUnseenPieces lives as long as
 * the event, not the page, and so bridges several visits.
 */
#include "activities/games/halloweencollection/HalloweenCollectionActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace HalloweenCollection {

ACTIVITY_MAKER(HalloweenCollectionActivity)

// ---- models ----

void HalloweenCollectionTaskModel::ParseFrom(const SFSObject& data) {
    GoalTaskModel::ParseFrom(data);
    data.Take("i", Pos).Take("score", Score);
}

void HalloweenCollectionRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("t_s", Id).Take("n_s", NeedScore).Take("r", GetReward);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

void HalloweenCollectionTabModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("score", Score).Take("tasks", TaskList).Take("item_score", RewardList);
    TabDes = Lang::GetString(data.EnsureGetUtfString("tab_des"));
    Des = Lang::GetString(data.EnsureGetUtfString("des"));
    // The view takes the last reward for the great one and fills its bar in list order, so the
    // order must not depend on how the server sent them.
    SortByKey(RewardList, [](const Ref<HalloweenCollectionRewardModel>& reward) { return reward->Id; });
}

// For a piece, GetReward means that it has been shown. The result is the first such piece in
// TaskList's order, and null when there is none.
Ptr<HalloweenCollectionTaskModel> HalloweenCollectionTabModel::FirstNewPiece() const {
    const auto piece =
        std::ranges::find_if(TaskList, [](const auto& task) { return task->Complete() && !task->GetReward; });
    return piece == TaskList.end() ? nullptr : piece->Raw();
}

void HalloweenCollectionActivityData::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    data.Take("display", DisplayBubble);
}

// ---- the event ----

Ptr<HalloweenCollectionTabModel> HalloweenCollectionActivity::GetTab(int32_t index) const {
    // Callers pass indexes of the tab control, which may exist before any panel has arrived; those
    // get null.
    return index >= 0 && index < std::ssize(TabList) ? TabList[index].Raw() : nullptr;
}

void HalloweenCollectionActivity::SendHalloweenCollectionPanelCmd() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("tabs", TabList);
        // This must run before PanelChanged, whose listeners look for the first new piece right
        // away.
        for (const Ref<HalloweenCollectionTabModel>& tab : TabList) KeepUnseenPiecesNew(*tab);
        // Only the dot is recomputed here; DisplayBubble keeps its value.
        Info.Bulb.SetValue(HasRewardToTake());
        PanelChanged.OnNext();
    };
    Request("halloween.collection.panel").Loading().Send({this, onPanel});
}

// Say A and B are both complete. The first visit notes A, but he doesn't open the tab. On the
// second, the server reports A as seen and B as new: B is noted, then the loop makes A new again,
// and A is shown first. With the loop first, A would be found once more and B would never be
// noted, though the server counts it as seen.
void HalloweenCollectionActivity::KeepUnseenPiecesNew(const HalloweenCollectionTabModel& tab) {
    // From now on the server counts this piece as seen. It must be found before the loop, which makes those new again
    // that he didn't get to see.
    if (const Ptr<HalloweenCollectionTaskModel> piece = tab.FirstNewPiece()) mUnseenPieces.insert(piece->Id);
    for (const Ref<HalloweenCollectionTaskModel>& piece : tab.TaskList)
        if (mUnseenPieces.contains(piece->Id)) piece->GetReward = false;
}

void HalloweenCollectionActivity::SendHalloweenCollectionScoreRewardCmd(int32_t tab, int32_t id) {
    const auto onTaken = [this, tab, id] {
        // The tab is looked up again by index, as a panel reply may have replaced the list while
        // this request was under way.
        if (const Ptr<HalloweenCollectionTabModel> model = GetTab(tab))
            for (const Ref<HalloweenCollectionRewardModel>& reward : model->RewardList)
                if (reward->Id == id) reward->GetReward = true;
        // All tabs are checked, so a reward left in another tab keeps both the bubble and the dot.
        Info.DisplayBubble = HasRewardToTake();
        Info.Bulb.SetValue(Info.DisplayBubble);
        RewardTaken.OnNext();
    };
    Request("halloween.collection.score.reward")
        .PutInt("tab_id", tab + 1)  // its place, from 1, and not its Id
        .PutInt("task_id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, onTaken}));
}

// New pieces don't count here, only rewards that are reached and not taken.
bool HalloweenCollectionActivity::HasRewardToTake() const {
    return std::ranges::any_of(TabList, [](const Ref<HalloweenCollectionTabModel>& tab) {
        return std::ranges::any_of(tab->RewardList,
                                   [&tab](const auto& reward) { return reward->CanGetReward(tab->Score); });
    });
}

// Either flag is enough, since a panel reply changes only the dot. Without the event there is no
// bubble.
bool DisplayBubble() {
    const Ptr<HalloweenCollectionActivity> event = GetActivity<HalloweenCollectionActivity>();
    return event && (event->Info.DisplayBubble || event->Info.Bulb.Value());
}

}  // namespace HalloweenCollection
