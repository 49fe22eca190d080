#pragma once
// The page of "Path of Growth": a tab for each group, with a bar of boxes and the tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;
class RewardBar;

namespace CultivateDrag {

class ActivityCultivateDrag;
struct CultivateDragBigRwdModel;
struct CultivateDragModel;
struct CultivateDragTaskModel;

class ActivityCultivateDragView : public UIItem {
public:
    ActivityCultivateDragView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowGroup();
    void ShowBoxes(const CultivateDragModel& group);
    void ShowRwdView(const CultivateDragBigRwdModel& box);
    void OnClickFinalReward();
    void ClaimTask(const CultivateDragTaskModel& task);
    Ref<CultivateDragModel> Group() const;  // the selected one

    const Ref<ActivityCultivateDrag> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<RewardBar> mBar;
    Ref<AdvancedImage> mFinalReward;
    Ref<StyledText> mFinalTarget;
    Ref<Node> mContent;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace CultivateDrag
