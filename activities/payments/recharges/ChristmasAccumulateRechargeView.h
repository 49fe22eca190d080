/*
 * Declares a page that holds one activity for its lifetime and redraws from it in RefreshView; a
 * click on a box ends in OnClickBox with the tier concerned.
 */
#pragma once
// The page of "Recharge Points": the boxes, and the ranking.

#include "ui/core/UIObject.h"

// Forward declarations are enough here, as the header uses these types just through Ref and
// references.
class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class RewardBar;

namespace AccumulateRecharge {

class ChristmasAccumulateRecharge;
struct ChristmasAccumulateRechargeModel;

class ChristmasAccumlateRecargeView : public UIItem {
public:
    ChristmasAccumlateRecargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickBox(const ChristmasAccumulateRechargeModel& tier);

    const Ref<ChristmasAccumulateRecharge> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mPoints;
    Ref<RewardBar> mBar;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace AccumulateRecharge
