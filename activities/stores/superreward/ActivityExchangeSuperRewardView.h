#pragma once
// The page of the super rewards, and the question before an exchange.

#include "city/items/views/ItemPriceButton.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ItemCardWithNumber;

namespace SuperReward {

class ThanksgivingRechargeActivity;

class ActivityExchangeSuperRewardView : public UIItem {
public:
    ActivityExchangeSuperRewardView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowHeldCards();
    void RefreshView();
    void OnClickGo();

    const Ref<ThanksgivingRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster, mTicketIcon;
    Ref<StyledText> mTickets;
    Ref<StyledButton> mGoButton;
    Ref<TableView> mOffers;
};

struct ActivityExchangeItemDialogModel {
    ActivityExchangeItemDialogModel() = default;
    ActivityExchangeItemDialogModel(const Ref<ItemPresenterInfo>& target, const ItemPresenterInfo& material,
                                    int64_t needCount);

    std::string Title;
    Ref<ItemPresenterInfo> ItemInfo;  // what he gets
    std::string ItemDesc;             // may be empty
    std::string ExchangeDesc;         // what it costs, in words
    ItemPrice Price;                  // the same, on the button
};

// For any exchange of an item:
//
//   OpenAlert<ActivityExchangeItemDialog>()->SetDialog({reward, *card, 5}, {this, &MyView::SendExchange});
class ActivityExchangeItemDialog : public UIAlertBody {
public:
    void SetDialog(const ActivityExchangeItemDialogModel& model, Callback<> callback);

private:
    void OnBind(Binder& node) override;
    void OnClickBuy();

    Ref<StyledText> mTitle, mItemDescription, mDescription;
    Ref<ItemCardWithNumber> mExchangeItem;
    Ref<ItemPriceButton> mBuyButton;
    Callback<> mOnBuy;
};

}  // namespace SuperReward
