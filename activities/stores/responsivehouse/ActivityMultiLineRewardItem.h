#pragma once
// A pack of "House of Offers": sold for gold or vouchers, and made cheaper with the event's item.

#include "ui/core/UIObject.h"

class RewardCardRow;

namespace ResponsiveHouse {

class ResponsiveHouseActivity;
struct ResponsiveHouseRewardModel;

class ActivityMultiLineRewardItem : public UIItem {
public:
    ActivityMultiLineRewardItem();
    void Binding(const Ref<ResponsiveHouseRewardModel>& data, int dataIndex);

private:
    void OnBind(Binder& node) override;
    void OnClickDiscount();
    bool CheckCanPay() const;  // tells him why not
    void OnClickBuy();

    Ref<StyledText> mTitle, mPurchasesLeft;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mNoDiscountButton;
    Ref<IconNumberButton> mDiscountButton, mBuyButton;
    const Ref<ResponsiveHouseActivity> mActivity;
    Ref<ResponsiveHouseRewardModel> mModel;
};

}  // namespace ResponsiveHouse
