/*
 * Each part of the page has its own Show method, which reads the activity's panel. RefreshView
 * runs them after each change, and ShowTab picks between a list of goods and the benefits of the
 * pass.
 */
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
    // The values are places in the tab bar, so their order must match the captions given to
    // InitTabs: 0, 1 and 2 from left to right.
    enum Tab : int32_t { Store, PassStore, Pass };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTop();
    void ShowDailyGift();
    void ShowCoin();
    void ShowTab(int32_t index);
    bool PreToggleOnCheck(int32_t index);
    void ShowPassBenefits();
    void OnClickDailyGift();
    void OnClickBuyVipGift();
    void OfferPass();

    const Ref<ActivityChristmasStore> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mPoster, mCoinIcon;
    Ref<StyledText> mPassText, mPassRunsHint, mCoinCount, mPassGift;
    Ref<AdvancedImage> mWelfareIcon;
    Ref<Node> mNoPassPart, mWelfare, mRedPoint, mCoinPart, mPassPage, mPassEffects;
    Ref<PackButton> mBuyPassButton;
    Ref<StyledButton> mPassGiftButton;
    Ref<TableView> mGoods;
    SerialDisposable mCoins;
    Ref<UIEffectProperty> mEffect;
};

}  // namespace ChristmasStore
