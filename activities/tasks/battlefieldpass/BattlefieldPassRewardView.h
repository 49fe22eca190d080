#pragma once
// The rewards of all levels, with a preview of the next tenth level.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

namespace BattlefieldPass {

class BattlefieldPassActivity;

class BattlefieldPassRewardView : public UIItem {
public:
    BattlefieldPassRewardView();

    void RefreshView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnScroll();
    void ShowNextReward(int32_t level);
    void ShowRewardsOnly(Ptr<Node> holder, const ItemPresenterInfoList& rewards);
    void OnClickGetReward();

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<AdvancedImage> mOrdinaryBadge, mAdvancedBadge;
    Ref<StyledText> mOrdinaryTitle, mAdvancedTitle, mNextRewardLevel;
    Ref<TableView> mLevels;
    Ref<Node> mNextRewardPart, mOrdinaryReward, mAdvancedReward, mRedDot;
    Ref<StyledButton> mClaimButton, mBuyPassButton;
    bool mScrollsToClaimed = true;
    int32_t mShownLevel = -1;  // 0: none; -1 before the first refresh
};

}  // namespace BattlefieldPass
