/*
 * Declares a page with two tabs that holds its activity for its whole life: the reference is
 * const, so the constructor has to obtain it. Score, rewards and task rows live in that activity,
 * while the page keeps its nodes, the running tween and the value in mPrintsTo.
 */
#pragma once
// The page of the printer: the printer with its score, and the tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;
class RewardCardRow;
class Tween;

namespace KelPrinter {

class ActivityKelPrinter;

class ActivityKELPrinterView : public UIItem {
public:
    ActivityKELPrinterView();

private:
    // Unscoped, so that the values compare directly with the plain index that ShowTab gets:
    // Printer is 0, Tasks is 1.
    enum Tab { Printer, Tasks };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();
    void UpdatePrinterAnimation();
    void ShowBar(double progress);

    const Ref<ActivityKelPrinter> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTopTab;
    Ref<Node> mPrinterPart, mTaskPart, mSliderHandle;
    Ref<Slider> mPrinterSlider;
    Ref<StyledText> mPrinterScore, mDescription;
    Ref<RewardCardRow> mFinalRewards;
    Ref<StyledButton> mClaimButton;
    Ref<ActivityTaskList> mTasks;
    Ref<Tween> mPrinting;
    double mPrintsTo = 0;
};

}  // namespace KelPrinter
