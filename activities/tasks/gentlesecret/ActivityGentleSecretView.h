#pragma once
// The page of the secret track: his level, the rewards of all levels, and the tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;
class Image;
class LevelScoreBar;

namespace GentleSecret {

class ActivityGentleSecretActivity;

class ActivityGentleSecretView : public UIItem {
public:
    explicit ActivityGentleSecretView(const Ref<ActivityGentleSecretActivity>& activity);

private:
    enum Tab { Levels, Tasks };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();
    void RefreshTop();
    void RefreshTasks();
    void ShowLevels();
    void OnClickBuy();
    void OfferPoints();
    void OnClickChangeTasks();

    const Ref<ActivityGentleSecretActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<Image> mStageIcon;
    Ref<LevelScoreBar> mLevelBar;
    Ref<StyledText> mTrackName, mTaskCount, mFirstColumnTitle, mSecondColumnTitle, mChangesLeft;
    Ref<StyledButton> mBuyButton, mFreeChangeButton;
    Ref<IconNumberButton> mChangeButton;
    Ref<StyledTabView> mTabs;
    Ref<Node> mLevelTab, mTaskTab;
    Ref<TableView> mLevels;
    Ref<ActivityTaskList> mTasks;
    int32_t mScrolledLevel = -1;  // the level to which the list was last scrolled
};

}  // namespace GentleSecret
