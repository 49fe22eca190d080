#pragma once
// The page of the server merge, laid out for its stage.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace MergeEvent {

class MergeEventActivity;
enum class EnumMergeEventStage : int32_t;
enum class EnumMergeEventTrend : int32_t;
struct MergeEventTrendModel;

class MergeEventView : public UIItem {
public:
    MergeEventView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTimer();
    void ShowStage();
    void ShowChoice();
    void ShowScore(const MergeEventTrendModel* trend, Ptr<StyledText> label);
    void Select(int index);
    void ConfirmSelect();
    void ShowTask();
    void ConfirmRefresh();

    const Ref<MergeEventActivity> mActivity;
    EnumMergeEventTrend mSelected{};  // at first Trend1
    Ref<ActivityCommonTimeNode> mTimeNode;
    Ref<StyledText> mStage, mTime, mChoicePoints, mTrendDes, mOwnPoints, mSelfScore, mStageDes, mSelfServer,
        mEnemyServer;
    Ref<UIHotImage> mPoster;
    Ref<Node> mChoiceContent, mChoosing, mWorking, mWaiting, mMergeContent;
    std::vector<Ref<Node>> mSelects, mSelectImages;
    Ref<ActivityTaskList> mTask;
    Ref<IconNumberButton> mRefreshBtn;
    Ref<TableView> mRules;
    SerialDisposable mScore;
};

}  // namespace MergeEvent
