/*
 * Draws one pack of the event and handles its two actions, buying it and lowering its price with
 * the event's item. Binding stores the model that the click handlers read later, so it must run
 * before a click. Both actions ask him to confirm, and only then does the activity send the
 * command.
 */
#include "activities/stores/responsivehouse/ActivityMultiLineRewardItem.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/responsivehouse/ResponsiveHouseActivity.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace ResponsiveHouse {

ActivityMultiLineRewardItem::ActivityMultiLineRewardItem() : mActivity(GetActivity<ResponsiveHouseActivity>()) {}

void ActivityMultiLineRewardItem::OnBind(Binder& node) {
    node("Top/mLblTitle", mTitle);
    node("Top/mLblCount", mPurchasesLeft);
    node("mRewards", mRewards);
    node("Bottom/mBtnNoDiscount", mNoDiscountButton);
    node("Bottom/mBtnDiscount", mDiscountButton, &ActivityMultiLineRewardItem::OnClickDiscount);
    node("Bottom/mBtnBuy", mBuyButton, &ActivityMultiLineRewardItem::OnClickBuy);
}

void ActivityMultiLineRewardItem::Binding(const Ref<ResponsiveHouseRewardModel>& data, int dataIndex) {
    constexpr float cardSide = 90;
    constexpr size_t maxCards = 10;
    mModel = data;
    // With 0 left of a limit of 3, both buttons are disabled. With 0 left and no limit, they stay
    // usable.
    const bool canBuy = data->LeftTime > 0 || data->MaxTime == 0;  // 0: the server names no limit
    // The index counts from 0, so the first pack is shown as number 1.
    mTitle->SetText(Format("{0} {1}", Lang::GetString("season_consum17"), dataIndex + 1));           // "Pack"
    mPurchasesLeft->SetText(Format("{0} {1}", Lang::GetString("season_consum16"), data->LeftTime));  // "Left:"
    mBuyButton->SetNumberText(std::to_string(data->Price));
    if (data->TypeEnum == ResponsiveHouseRewardModel::POINT) mBuyButton->SetSpriteName("VoucherCoins");
    if (data->TypeEnum == ResponsiveHouseRewardModel::GOLD) mBuyButton->SetSpriteName("ui_gold");
    mBuyButton->SetInteractable(canBuy);
    // Exactly one of the two nodes is active: a cost of 2 items shows the discount button, a cost
    // of 0 the other.
    mDiscountButton->SetActive(data->ItemCostCount >= 1);
    mNoDiscountButton->SetActive(data->ItemCostCount < 1);
    mDiscountButton->SetInteractable(canBuy);
    mDiscountButton->SetNumberText(std::to_string(data->ItemCostCount));
    mDiscountButton->SetIconItemId(mActivity->ItemId);
    mRewards->SetRewards(data->Rewards, cardSide, maxCards);
}

void ActivityMultiLineRewardItem::OnClickDiscount() {
    const int32_t itemId = mActivity->ItemId;  // tasks bring more of it
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    if (!item) return;
    // The callback holds the model itself rather than this row, which may show another pack by the
    // time he confirms. The items are counted on confirming, not on the click, and if there are
    // too few he is offered the way to the tasks tab.
    auto onConfirm = [activity = mActivity.Raw(), model = mModel, itemId, name = item->Name()] {
        if (Bag().IsEnoughItemCount(itemId, model->ItemCostCount)) return activity->SendRewardDiscountCmd(model->Id);
        UIManager::CreateConfirmAlert(
            Lang::GetString("new_troops_21", name),  // "You don't have enough of..."
            {activity, [activity] { activity->SelectViewTab(ResponsiveHouseActivity::TasksTab); }},
            Lang::GetString(Lang::GetSome, name));
    };
    // "Use {0:N0} {1}{0:|s} to take {2:N0} off the price? It will then cost {3:N0}."
    UIManager::CreateConfirmAlert(Lang::GetString("season_consum8", mModel->ItemCostCount, item->Name(),
                                                  mModel->DiscountPrice, mModel->FinalPrice),
                                  {mActivity, onConfirm});
}

// For gold, the purchase system both decides and shows the way to pay. Vouchers are compared here,
// and a balance equal to the price is enough: 500 pay for a pack of 500, 499 bring the toast.
bool ActivityMultiLineRewardItem::CheckCanPay() const {
    if (mModel->TypeEnum == ResponsiveHouseRewardModel::GOLD)
        return Systems().IAP()->ChecGoldAndShowGoToPay(mModel->Price);
    const bool lacksVouchers =
        mModel->TypeEnum == ResponsiveHouseRewardModel::POINT && Me().ToyPoints.Value() < mModel->Price;
    if (lacksVouchers) ToastOf(Lang::TooFewVouchers);
    return !lacksVouchers;
}

void ActivityMultiLineRewardItem::OnClickBuy() {
    // Checked before the question, so that he isn't asked to confirm a purchase he can't pay for.
    if (!CheckCanPay()) return;
    const std::string currency = mModel->TypeEnum == ResponsiveHouseRewardModel::POINT
                                     ? Lang::GetString("prerecharge_my_coin")
                                     : Lang::GetString(Lang::Gold);
    // Copies the id, so the purchase stays with the pack named in the question.
    const auto buy = [activity = mActivity.Raw(), id = mModel->Id] { activity->SendGetRewardCmd(id); };
    // "Buy this pack for {0:N0} {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString("season_consum21", mModel->Price, currency), {mActivity, buy},
                                  Lang::GetString("TradingLine_Buy"));
}

}  // namespace ResponsiveHouse
