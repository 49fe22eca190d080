/*
 * Keeps one activity object for the page's whole life, as the Ref is const and set at
 * construction. Beside the widgets, the page has one piece of state of its own, the chosen trend.
 */
#pragma once
// The page of the server merge, laid out for its stage.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace MergeEvent {

class MergeEventActivity;
// The fixed underlying type makes the enum complete here, so mChosenTrend can be held by value.
// The definition has to name int32_t as well.
enum class EnumMergeEventStage : int32_t;
enum class EnumMergeEventTrend : int32_t;
struct MergeEventTrendModel;

class MergeEventView : public UIItem {
public:
    MergeEventView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowStageTime();
    void ShowStage();
    void ShowChoice();
    void ShowWork();
    void ShowWinner();
    void ShowPairing();
    void ShowScore(const MergeEventTrendModel* trend, Ptr<StyledText> label);
    void Select(int index);
    void ConfirmSelect();
    void ShowTask();
    void ConfirmRefresh();

    const Ref<MergeEventActivity> mActivity;
    EnumMergeEventTrend mChosenTrend{};  // at first Trend1
    Ref<ActivityCommonTimeNode> mEventTime;
    Ref<StyledText> mStage, mTime, mChoicePoints, mTrendDescription, mOwnPoints, mOwnScore, mStageDescription,
        mOwnServer, mEnemyServer;
    Ref<UIHotImage> mPoster;
    Ref<Node> mChoiceContent, mChoosing, mWorking, mWaiting, mMergeContent;
    std::vector<Ref<Node>> mTrendButtons, mChosenMarks;
    Ref<ActivityTaskList> mTasks;
    Ref<IconNumberButton> mRefreshButton;
    Ref<TableView> mRules;
    // Each holds one subscription at a time: a new one disposes the former.
    SerialDisposable mScore, mAskAgain;
};

}  // namespace MergeEvent
