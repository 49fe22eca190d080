#pragma once
// The button for what he can do with a card now: buy it, use a free one, claim, or wait for the next day.

#include "ui/core/UIObject.h"

class ItemInfo;
class PackButton;
class UIRedPointDigital;
struct IAPCardInfo;

namespace Cards {

class CardActivity;

class CardButton : public UIItem {
public:
    void Show(const Ref<CardActivity>& activity, const Ref<IAPCardInfo>& card);  // keeps following the card
    void EndBinding() override;

private:
    void OnBind(Binder& node) override;
    void Refresh();
    void ShowUseButton(bool runs);
    void ShowTimeToNextReward(bool runs);
    void OnClickButton();

    Ref<CardActivity> mActivity;
    Ref<IAPCardInfo> mCard;
    Ref<ItemInfo> mFreeCard;
    Ref<PackButton> mBuyButton;
    Ref<StyledButton> mUseButton;
    Ref<UIRedPointDigital> mRedDot;
    Ref<StyledText> mNextRewardTimeLeft;
    DisposableGroup mWatching;
    SerialDisposable mWatchingFreeCard;
};

}  // namespace Cards
