/*
 * Declares a full-screen window and an alert that both draw on the same kind of activity object.
 * In each, OnBind fills the node references and OnInitializeComponent uses them, so the references
 * are empty until binding has run. The window's other private methods are reached from there, or
 * later through events of the activity and ticks of the countdown label.
 */
#pragma once
// The milestones of a day, and the question whether he takes the cargo.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class ActivityTaskList;
class ItemCardWithNumber;

namespace TimeRwd {

class TimeRwdOperation;

class TimeRwdView : public UIActionBarBaseView {
public:
    TimeRwdView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPanel();
    void ShowDayEnd();
    void AskAnew();
    void OnTimer();
    void ShowChest();

    // Fetched once in the constructor; being const, it stays the same object for the view's whole
    // life.
    const Ref<TimeRwdOperation> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mOnlineTime, mChestTime, mChestState;
    Ref<Node> mTreasure, mClosedChest, mOpenChest, mMagnifier, mEmptyHint;
    Ref<ActivityTaskList> mMilestones;
    int64_t mAskAt = 0;  // world seconds: when to update the milestones; 0: never
};

class TimeRwdShowView : public UIAlertBody {
public:
    TimeRwdShowView();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<TimeRwdOperation> mActivity;
    Ref<ItemCardWithNumber> mCard;
    Ref<StyledText> mName, mDescription;
};

}  // namespace TimeRwd
