/*
 * Shows the player's points and the packs, and lets him spend points to make a pack cheaper. The
 * view redraws its rows from the activity's Model when ModelChanged fires, and rewrites the texts
 * about points each second as well. A cell doesn't change a price itself: it sends the request,
 * and the reply brings a new Model and with it new rows. Binding has to give a cell its pack
 * before a click can be handled, as the handlers read mPack.
 */
#include "activities/stores/discountshop/CrazyDiscountShopView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/discountshop/CrazyDiscountShopActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace DiscountShop {

namespace {

// One pack of the list. Binding sets all that depends on the pack, also the texts for a pack
// without a further step, so a cell that's bound again keeps nothing of the pack before.
class CrazyDiscountShopCell : public UIItem {
public:
    CrazyDiscountShopCell() : mActivity(GetActivity<CrazyDiscountShopActivity>()) {}

    void Binding(const Ref<CrazyDiscountShopItemModel>& pack) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 6;
        // Stored before ShowDiscount is called, which reads it.
        mPack = pack;
        // "You may still buy {0} of these."
        mPurchasesLeft->SetText(Lang::GetString(166114, Format("<color=#FF0000>{0}</color>", pack->Left())));
        const PackOffer offer{.PackId = pack->ExchangeItemId,
                              .ProductId = pack->CurProductId,
                              .Left = pack->Left(),
                              .GoneText = 166111};  // "Not on sale": what he has bought up isn't listed
        mBuyButton->Show(offer);
        ShowDiscount();
        // The callback outlives this call, so it holds its own copy of the offer.
        mRewards->OnMore = [offer] { GoldExchangeMoreListView::ShowNormalItemListInfo(offer.Contents()); };
        mRewards->SetRewards(offer.Contents(), cardSide, maxCards);
    }

private:
    void OnBind(Binder& node) override {
        node("mCurProgressLb", mPurchasesLeft)("mRewardItemNode", mRewards)("NodeBottom/mTipText", mDiscountCost);
        node("NodeBottom/mDiscountBtn", mDiscountButton, &CrazyDiscountShopCell::OnClickDiscount);
        node("NodeBottom/mBtnBuy", mBuyButton);
    }
    void OnInitializeComponent() override { mBuyButton->SetUp(*mActivity); }

    // Makes sense just while there's a next step. ShowDiscount leaves before asking for the price
    // when TargetProductId is empty, and disables the button that leads to the other use.
    std::string TargetPrice() const { return IAPDataProvider::GetDisplayPrice(mPack->TargetProductId); }

    void ShowDiscount() {
        const bool canBeCheaper = !mPack->TargetProductId.empty();
        mDiscountButton->SetInteractable(canBeCheaper);
        mDiscountCost->SetText(canBeCheaper ? Lang::GetString(Lang::Points, mPack->NeedPoint) : "");
        if (!canBeCheaper) return mDiscountButton->SetButtonText(Lang::GetString(166110));  // "Lowest price"
        mDiscountButton->SetButtonText(Lang::GetString(166109, TargetPrice()));             // "Only {0}"
    }

    void TellTooFewPoints() {
        // The same limit as in ShowPoints, so this alert and the rules on the page change at the
        // same second.
        if (mActivity->SecondsForPoints() < 1)  // purchases no longer help
            return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooLowAScore)));
        UIManager::CreateConfirmAlert(Lang::GetString(166113),  // "You have too few points..."
                                      [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); });
    }

    void OnClickDiscount() {
        // The score is read at the click, as it may have changed since the cell was bound. Exactly
        // enough will do: for a step of 50 points, 49 are refused and 50 lead to the question.
        if (mActivity->Model.CurTotalPoint < mPack->NeedPoint) return TellTooFewPoints();
        // Captures the pack and not the cell, as a new reply may give the cell another pack while
        // the question is open. The request then still names the pack that was asked about.
        const auto spend = [event = mActivity.Raw(), pack = mPack] { event->SendCrazyDiscountShopDiscountCmd(*pack); };
        // "Spend {0:N0} {0:point|points}, so that this pack costs only {1}?"
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString(166117, mPack->NeedPoint, TargetPrice()),
                                               {mActivity, spend});
    }

    const Ref<CrazyDiscountShopActivity> mActivity;
    Ref<CrazyDiscountShopItemModel> mPack;
    Ref<StyledText> mPurchasesLeft, mDiscountCost;
    Ref<StyledButton> mDiscountButton;
    Ref<PackButton> mBuyButton;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

CrazyDiscountShopView::CrazyDiscountShopView() : mActivity(GetActivity<CrazyDiscountShopActivity>()) {}

void CrazyDiscountShopView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("NodeTop/mLabelTips", mScore)("NodeTop/mGearLbl", mPointRules);
    node("txtTips", mEmptyHint)("TableView", mPacks);
}

void CrazyDiscountShopView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->ModelChanged.Subscribe({this, &CrazyDiscountShopView::RefreshView}).AddTo(Disposables());
    // Each second, as the time in which purchases earn points may end before the event.
    mActivity->LeftSecondsTillNextState.Subscribe({this, &CrazyDiscountShopView::ShowPoints}).AddTo(Disposables());
    // Comes last, so that the subscription to ModelChanged already stands when the reply arrives.
    mActivity->GetCrazyDiscountShopPanelData();
}

void CrazyDiscountShopView::RefreshView() {
    // A copy, so that packs without purchases left vanish from the list but stay in Model. With 2
    // allowed and 2 made, Left() is 0 and the pack is erased.
    RefList<CrazyDiscountShopItemModel> packs = mActivity->Model.CrazyDiscountShopItemModels;
    std::erase_if(packs, [](const auto& pack) { return pack->Left() < 1; });
    // Called here too, so that a new score appears together with the new prices and not at the
    // next second's tick.
    ShowPoints();
    mEmptyHint->SetActive(packs.empty());
    ShowRows<CrazyDiscountShopCell>(mPacks, packs);
}

void CrazyDiscountShopView::ShowPoints() {
    // The ticks may start before the first reply. Without this the page would show a score of 0
    // and say that purchases bring no more points.
    if (!mActivity->Model.IsKnown) return;
    mScore->SetText(Lang::GetString("Ganenhuikui_2", mActivity->Model.CurTotalPoint));  // "Score: {0:N0}"
    // "Purchases bring no more points. Spend those that you have."
    if (mActivity->SecondsForPoints() < 1) return mPointRules->SetText(Lang::GetString(166108));
    // One line for each product. The break goes in front of each line but the first, so the text
    // has no empty line at its end.
    std::string lines;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& [product, points] : mActivity->Model.ProductAddPoints)
        lines += (lines.empty() ? "" : "\n") +
                 Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(product), points);
    mPointRules->SetText(lines);
}

}  // namespace DiscountShop
