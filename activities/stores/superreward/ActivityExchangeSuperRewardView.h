#pragma once
// The page of the super rewards, and the question before an exchange.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class ItemCardWithNumber;
class ItemPriceButton;

namespace SuperReward {

class ThanksgivingRechargeActivity;
struct SuperRewardInfo;

class ActivityExchangeSuperRewardView : public UIItem {
public:
    ActivityExchangeSuperRewardView();
    ~ActivityExchangeSuperRewardView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetView();
    void OnClickGoBtn();

    const Ref<ThanksgivingRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UIHotImage> mSprPost, mSprTicket;
    Ref<StyledText> mLblNum;
    Ref<StyledButton> mBtnGo;
    Ref<TableView> mNodeList;
};

class ActivityExchangeItemDialog : public UIAlertBody {
public:
    ActivityExchangeItemDialog();
    ~ActivityExchangeItemDialog() override;
    static void Open(const SuperRewardInfo& row, Callback<> exchange);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> txt_Title, m_itemDesc, m_lblDesc;
    Ref<ItemCardWithNumber> mExchangeItem;
    Ref<ItemPriceButton> mBtnBuy;
    Callback<> mExchange;
};

}  // namespace SuperReward
