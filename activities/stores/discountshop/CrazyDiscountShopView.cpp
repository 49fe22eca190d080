#include "activities/stores/discountshop/CrazyDiscountShopView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/discountshop/CrazyDiscountShopActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace DiscountShop {

namespace {

class CrazyDiscountShopCell : public UIItem {
public:
    CrazyDiscountShopCell() : mActivity(GetActivity<CrazyDiscountShopActivity>()) {}

    void Binding(const Ref<CrazyDiscountShopItemModel>& model) {
        constexpr float cardSide = 80;
        constexpr size_t mostCards = 6;
        mModel = model;
        // "You may still buy {0} of these."
        mCurProgressLb->SetText(Lang::GetString(166114, Format("<color=#FF0000>{0}</color>", model->Left())));
        const PackOffer offer{.PackId = model->ExchangeItemId, .ProductId = model->CurProductId, .Left = model->Left()};
        mBtnBuy->Show(offer);

        const bool canBeCheaper = !model->TargetProductId.empty();
        const std::string cheaper = canBeCheaper ? Lang::GetString(166109, TargetPrice()) : "";  // "Only {0}"
        mDiscountBtn->SetInteractable(canBeCheaper);
        mDiscountBtn->SetButtonText(canBeCheaper ? cheaper : Lang::GetString(166110));  // "Lowest price"
        mTipText->SetText(canBeCheaper ? Lang::GetString(Lang::Points, model->NeedPoint) : "");

        mRewardItemNode->OnMore = [offer] { GoldExchangeMoreListView::ShowNormalItemListInfo(offer.Contents()); };
        mRewardItemNode->SetRewards(offer.Contents(), cardSide, mostCards);
    }

private:
    void OnBind(Binder& node) override {
        node("mCurProgressLb", mCurProgressLb)("mRewardItemNode", mRewardItemNode)("NodeBottom/mTipText", mTipText);
        node("NodeBottom/mDiscountBtn", mDiscountBtn, &CrazyDiscountShopCell::OnClickDiscount);
        node("NodeBottom/mBtnBuy", mBtnBuy);
    }
    void OnInitializeComponent() override { mBtnBuy->SetUp(*mActivity); }

    std::string TargetPrice() const { return IAPDataProvider::GetDisplayPrice(mModel->TargetProductId); }

    void OnClickDiscount() {
        if (mActivity->Model.CurTotalPoint < mModel->NeedPoint) {
            if (mActivity->SecondsForPoints() < 1)  // purchases no longer help
                return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooLowAScore)));
            return void(UIManager::CreateConfirmAlert(Lang::GetString(166113),  // "You have too few points..."
                                                      [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); }));
        }
        const auto spend = [event = mActivity.Raw(), model = mModel] {
            event->SendCrazyDiscountShopDiscountCmd(*model);
        };
        // "Spend {0:N0} {0:point|points}, so that this pack costs only {1}?"
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString(166117, mModel->NeedPoint, TargetPrice()),
                                               {mActivity, spend});
    }

    const Ref<CrazyDiscountShopActivity> mActivity;
    Ref<CrazyDiscountShopItemModel> mModel;
    Ref<StyledText> mCurProgressLb, mTipText;
    Ref<StyledButton> mDiscountBtn;
    Ref<PackButton> mBtnBuy;
    Ref<RewardCardRow> mRewardItemNode;
};

}  // namespace

CrazyDiscountShopView::CrazyDiscountShopView() : mActivity(GetActivity<CrazyDiscountShopActivity>()) {}

void CrazyDiscountShopView::OnBind(Binder& node) {
    node("mNodeTime", mTimeNode)("NodeTop/mLabelTips", mLabelTips)("NodeTop/mGearLbl", mGearLbl);
    node("txtTips", mTxtTips)("TableView", mTableView);
}

void CrazyDiscountShopView::OnInitializeComponent() {
    mTimeNode->SetGameActivity(mActivity);
    mActivity->ModelChanged.Subscribe({this, &CrazyDiscountShopView::RefreshView}).AddTo(Disposables());
    // Each second, as the time in which purchases earn points may end before the event.
    mActivity->LeftSecondsTillNextState.Subscribe({this, &CrazyDiscountShopView::ShowPoints}).AddTo(Disposables());
    mActivity->GetCrazyDiscountShopPanelData();
}

void CrazyDiscountShopView::RefreshView() {
    RefList<CrazyDiscountShopItemModel> packs = mActivity->Model.CrazyDiscountShopItemModels;
    std::erase_if(packs, [](const auto& pack) { return pack->Left() < 1; });
    ShowPoints();
    mTxtTips->SetActive(packs.empty());
    ShowRows<CrazyDiscountShopCell>(mTableView, packs);
}

void CrazyDiscountShopView::ShowPoints() {
    if (!mActivity->Model.IsKnown) return;
    mLabelTips->SetText(Lang::GetString("Ganenhuikui_2", mActivity->Model.CurTotalPoint));  // "Score: {0}"
    // "Purchases bring no more points. Spend those that you have."
    if (mActivity->SecondsForPoints() < 1) return mGearLbl->SetText(Lang::GetString(166108));
    std::string lines;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& [product, points] : mActivity->Model.ProductAddPoints)
        lines += (lines.empty() ? "" : "\n") +
                 Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(product), points);
    mGearLbl->SetText(lines);
}

}  // namespace DiscountShop
