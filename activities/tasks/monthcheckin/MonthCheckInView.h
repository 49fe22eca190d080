/*
 * Declares the view that draws the month's days, boxes and poster from the activity's model and
 * sends the player's claims back to it.
 */
#pragma once
// The tab of the free sign-in.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class HeroPhotoItem;
class RewardBar;

namespace MonthCheckIn {

class MonthCheckInActivity;

class MonthCheckInView : public UIItem {
public:
    MonthCheckInView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void RefreshProgressBar();
    void ShowHero(int32_t specId);
    void OnClickBox(int32_t day);

    const Ref<MonthCheckInActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    // Loads the hero into mHeroPicture. Made in OnInitializeComponent and disposed of in
    // OnDestroy.
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<AdvancedImage> mHeroPicture;
    Ref<StyledText> mTip, mDaysSoFar;
    Ref<RewardBar> mBoxes;
    Ref<TableView> mDays;
};

}  // namespace MonthCheckIn
