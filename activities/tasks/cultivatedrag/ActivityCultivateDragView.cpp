/*
 * Shows one group at a time: its tasks in a list, its boxes along a bar, and the last box as a
 * large picture. GroupsChanged leads to RefreshView, which rebuilds the tabs and calls ShowGroup;
 * a change of tab calls ShowGroup directly. Claims go to the activity, and the page changes when
 * GroupsChanged comes back.
 */
#include "activities/tasks/cultivatedrag/ActivityCultivateDragView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/cultivatedrag/ActivityCultivateDrag.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace CultivateDrag {

ActivityCultivateDragView::ActivityCultivateDragView() : mActivity(GetActivity<ActivityCultivateDrag>()) {}

void ActivityCultivateDragView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Tab", mTabs)("mContent", mContent)("mContent/CCNode/exchange_pb", mBar);
    node("mContent/CCNode/BigRwd/BigRwdImg", mFinalReward, &ActivityCultivateDragView::OnClickFinalReward);
    node("mContent/CCNode/BigRwd/BigRwdLbl", mFinalTarget)("mContent/TableView", mTasks);
}

void ActivityCultivateDragView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->onTabChanged.AddListener({this, &ActivityCultivateDragView::ShowGroup});
    // The list is set up once with what its buttons do, and ShowGroup later gives it the tasks.
    mTasks->SetUp(*mActivity, ClaimOrGo<CultivateDragTaskModel>({this, &ActivityCultivateDragView::ClaimTask}));
    mActivity->GroupsChanged.Subscribe({this, &ActivityCultivateDragView::RefreshView}).AddTo(Disposables());
    // Content and tabs stay hidden until the reply, and the request goes out after the
    // subscription so that its answer is heard.
    mContent->SetActive(false);
    mTabs->SetActive(false);
    mActivity->GetViewData();
}

// Null before the first reply or if the selected tab has no group. A negative index becomes huge
// in the cast and fails the same comparison.
Ref<CultivateDragModel> ActivityCultivateDragView::Group() const {
    const auto index = static_cast<size_t>(mTabs->SelectedIndex());
    return index < mActivity->Groups.size() ? mActivity->Groups[index] : nullptr;
}

void ActivityCultivateDragView::RefreshView() {
    std::vector<std::string> titles;
    for (const Ref<CultivateDragModel>& group : mActivity->Groups) titles.push_back(Lang::GetString(group->Name));
    // Groups is already the new list here while the tabs are still the old ones. The selection is
    // kept if a group still exists at its index, and otherwise goes back to the first.
    mTabs->InitTabs(titles, Group() ? mTabs->SelectedIndex() : 0);
    mTabs->SetActive(titles.size() > 1);
    // Called directly, so that the page is redrawn even if the selected tab is the same as before.
    ShowGroup();
}

void ActivityCultivateDragView::ShowGroup() {
    const Ref<CultivateDragModel> group = Group();
    mContent->SetActive(group != nullptr);
    if (!group) return;
    // The selected tab has no red dot: he sees its rewards below.
    for (size_t i = 0; i < mActivity->Groups.size(); ++i)
        mTabs->SetRedPoint(static_cast<int32_t>(i),
                           mActivity->Groups[i] != group && mActivity->Groups[i]->HasRedPoint());
    // The order is worked out again at each redraw, because a claim changes which tasks are
    // claimable.
    mTasks->ShowTasks(ClaimableFirst(group->Tasks, &CultivateDragTaskModel::TaskId));
    ShowBoxes(*group);
}

void ActivityCultivateDragView::ShowBoxes(const CultivateDragModel& group) {
    // The pictures go by the Type of the group: for Type 2 the boxes on the bar use
    // "ActivityCultivateDragBox_2" and the large one adds "_Big".
    const std::string icon = Format("ActivityCultivateDragBox_{0}", group.Type);
    const Ref<CultivateDragBigRwdModel> finalBox = group.FinalRwd();
    std::vector<RewardBarMark> marks;
    // The last box is left out, as it has its own picture. It is at the end of the list, so the
    // number of marks made so far equals the index of the current box: the third gets
    // PlaceOfBox(2). Each callback holds its own Ref, which keeps the box alive even if a reply
    // replaces the groups.
    for (const Ref<CultivateDragBigRwdModel>& box : group.BigRwds)
        if (box != finalBox)
            marks.push_back({.Goal = box->Target,
                             .Icon = icon,
                             .IsClaimed = box->Received,
                             .OnClick = {this, [this, box] { ShowRwdView(*box); }},
                             .At = group.PlaceOfBox(marks.size())});
    mBar->ShowMarks(group.FinishedTaskCount, marks, group.Fill());

    // The parent holds both the picture and its number, so a group without boxes hides the two
    // together.
    mFinalReward->GetNode()->Parent()->SetActive(finalBox != nullptr);
    if (!finalBox) return;
    mFinalTarget->SetText(Format("{0:N0}", finalBox->Target));
    mFinalReward->SetSprite(SpriteCollectionManager::GetSprite(icon + "_Big"));
    ImageExtension::SetGrayForUI(mFinalReward, finalBox->Received);
}

void ActivityCultivateDragView::OnClickFinalReward() {
    // FinalRwd is null for a group without boxes, so it is checked before it is dereferenced.
    if (const Ref<CultivateDragModel> group = Group(); group && group->FinalRwd()) ShowRwdView(*group->FinalRwd());
}

void ActivityCultivateDragView::ShowRwdView(const CultivateDragBigRwdModel& box) {
    const Ref<CultivateDragModel> group = Group();
    if (!group) return;
    const bool isReached = group->FinishedTaskCount >= box.Target;
    // "Claim your reward"
    const auto view = ActivityCommonRewardView::OpenForCultivateDrag(
        isReached ? Lang::GetString(165793) : Lang::GetString("activity_event_rewards_title"), box.Rwd);
    // A box that isn't reached yet just shows its contents, and no claim is attached to the
    // window.
    if (!isReached) return;
    // Captures the activity and the two numbers instead of this view or the box, so the click
    // depends on neither of them.
    const auto claim = [event = mActivity, type = group->Type, num = box.Target] { event->GetTaskBigRwd(type, num); };
    view->ShowBottomBtn(box.Received ? Lang::GetString("L00005") : Lang::GetString(Lang::Claim), claim);  // "Claimed"
    // A box claimed before can still be opened to look inside, but its button is disabled and
    // can't claim again.
    view->SetButtonEnable(!box.Received);
}

void ActivityCultivateDragView::ClaimTask(const CultivateDragTaskModel& task) {
    // A task doesn't know its group, so the Type comes from the tab that is selected at the click.
    if (const Ref<CultivateDragModel> group = Group()) mActivity->GetTaskRwd(group->Type, task.TaskId);
}

}  // namespace CultivateDrag
