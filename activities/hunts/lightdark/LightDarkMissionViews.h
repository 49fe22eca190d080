/*
 * Declares two views that never call each other: they share ActivityLightDark, and its
 * MissionsChanged is the signal to go from the first to the second. The owner decides which is
 * visible, makes it active and then calls RefreshView or ShowMissionView to fill it.
 */
#pragma once
// Two pages of the event: one lists the player's items of light and dark, from which he activates one; the other shows
// the mission of the active item, with its rewards.

#include "ui/core/UIObject.h"

class RewardCardRow;

namespace LightDark {

class ActivityLightDark;
// These enums are declared without their values, which is enough to hold and pass them. The
// underlying type must stay the same as in ActivityLightDark.h, or the code won't compile.
enum class LightDarkClaim : int32_t;
enum class LightDarkStoreType : int32_t;
struct LightDarkItemInfoModel;

class LightDarkMissionView : public UIItem {
public:
    LightDarkMissionView();
    void RefreshView();  // also resets the choice

private:
    void OnBind(Binder& node) override;
    void Select(const Ref<LightDarkItemInfoModel>& item);
    void OnClickItem(const Ref<LightDarkItemInfoModel>& item);
    void OnClickOperation();
    void ActivateSelected();
    void AskToGetItems();
    void OnActivated();
    void OnOpened();

    const Ref<ActivityLightDark> mActivity;
    // Null while nothing is chosen; the button then works only if the list is empty.
    Ref<LightDarkItemInfoModel> mSelectedItem;
    Ref<TableView> mItems;
    Ref<StyledButton> mButton;
    Ref<Node> mOpening;
    Ref<AdvancedImage> mOpeningPicture;
};

class LightDarkMissionDetailView : public UIItem {
public:
    LightDarkMissionDetailView();
    // Does nothing if there is no active item or the view is hidden, so make it visible first.
    void ShowMissionView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnHide() override;
    void ShowMissionDetail(const LightDarkItemInfoModel& item);
    void ShowMissionComplete(const LightDarkItemInfoModel& item);
    void ShowSide(LightDarkStoreType side, const LightDarkItemInfoModel& item);
    void SelectReward(LightDarkClaim choice);
    void OnClickOperation();
    void GoToMission();

    const Ref<ActivityLightDark> mActivity;
    // Sent only after SelectReward has set it, as the button is disabled before that.
    LightDarkClaim mChoice{};

    Ref<Node> mRunningPart, mMissionTimePart, mCompletedPart, mNextPart, mNextChosenMark, mRewardChosenMark,
        mFinishPart;
    Ref<StyledText> mTitle, mNextName, mRewardTip, mFinishesLeft;
    Ref<UIRichText> mDescription;
    Ref<CountdownLabel> mTimeLeft, mMissionTimeLeft;
    Ref<Slider> mTimeProgress, mMissionTimeProgress;
    Ref<Slider> mDarkProgress, mLightProgress;
    Ref<StyledText> mDarkScore, mLightScore;
    Ref<AdvancedImage> mNextPicture;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mButton, mFinishButton;
};

}  // namespace LightDark
