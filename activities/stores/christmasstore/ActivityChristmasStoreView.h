#pragma once
// The page of the Christmas store: the effects of the pass, and the two lists of goods.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PackButton;

namespace ChristmasStore {

class ActivityChristmasStore;

class ActivityChristmasStoreView : public UIItem {
public:
    ActivityChristmasStoreView();

private:
    enum Tab : int32_t { Store, PassStore, Pass };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTop();
    void ShowCoin();
    void ShowTab(int32_t index);
    bool PreToggleOnCheck(int32_t index);
    void ShowPassBenefits();
    void OnClickBuyVipGift();
    void OfferPass();

    const Ref<ActivityChristmasStore> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mPost, mCoinIcon;
    Ref<StyledText> mVipDesc, mVipBuffActive, mCoinCount, mVipGiftDesc;
    Ref<AdvancedImage> mDailyWelfare;
    Ref<Node> mNoVip, mWelfare, mRedPoint, mCoinNode, mPassPage, mBuffDesc;
    Ref<PackButton> mBuyVipBtn;
    Ref<StyledButton> mVipGiftBtn;
    Ref<TableView> mNormalStore;
    SerialDisposable mCoins;
    Ref<UIEffectProperty> mEffect;
};

}  // namespace ChristmasStore
