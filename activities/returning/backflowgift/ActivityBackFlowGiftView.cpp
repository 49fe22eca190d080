/*
 * Shows the gift packs as rows, each with its name, limit, discount, contents and buy button. The
 * page subscribes to the activity's ModelsChanged and then requests the list; each reply comes
 * back through RefreshView, which hands the models to the cells. A cell turns its model into a
 * PackOffer, from which the card row and the button both work, so they agree on the pack and on
 * how many are left.
 */
#include "activities/returning/backflowgift/ActivityBackFlowGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/backflowgift/BackFlowGiftActivity.h"
#include "app/specs/SmallSpecs.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace BackFlowGift {

namespace {

class ActivityBackFlowGiftCell : public UIItem {
public:
    void Binding(const Ref<ActivityBackFlowGiftModel>& gift) {
        constexpr float cardSide = 90;
        constexpr size_t maxCards = 4;
        // Left tells the button how many he may still buy: a limit of 2 with 1 bought gives 1, and
        // no limit gives the largest int64.
        const PackOffer offer{.PackId = std::to_string(gift->Id), .Left = gift->PurchasesLeft()};
        // Can be null, so the name and the discount fall back to empty text, and the empty
        // discount hides the badge.
        const Ref<GoldExchangeItem> pack = offer.Pack();
        const std::string discount = pack ? pack->Discount : "";
        mName->SetText(pack ? pack->IapName.Name : "");
        // "Bought {0} of {1}"
        mLimit->SetText(gift->LimitTimes > 0 ? Lang::GetString(165734, gift->HadBoughtTimes, gift->LimitTimes) : "");
        mDiscountBadge->SetActive(!discount.empty());
        mDiscount->SetText(discount.empty() ? "" : GoldExchangeAdvancedCellHelper::GetDiscountInfoText(discount));
        // Captures the offer by value, because the click comes long after this local variable is
        // gone.
        mRewards->OnMore = [offer] { GoldExchangeMoreListView::ShowNormalItemListInfo(offer.Contents()); };
        mRewards->SetRewards(offer.Contents(), cardSide, maxCards);
        mBuyButton->Show(offer);
        GiftLevelSpec::Paint(mBackground, gift->Level);
    }

private:
    void OnBind(Binder& node) override {
        node("BG", mBackground)("Top/mLblName", mName)("Top/mLblLimit", mLimit);
        node("Top/m_nodeSale", mDiscountBadge)("Top/m_nodeSale/m_saleText2", mDiscount);
        node("Bottom/mNodeRwd", mRewards)("Bottom/mBtnGet", mBuyButton);
    }
    void OnInitializeComponent() override { mBuyButton->SetUp(*GetActivity<BackFlowGiftActivity>()); }

    Ref<AdvancedImage> mBackground;
    Ref<StyledText> mName, mLimit, mDiscount;
    Ref<Node> mDiscountBadge;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBuyButton;
};

}  // namespace

ActivityBackFlowGiftView::ActivityBackFlowGiftView() : mActivity(GetActivity<BackFlowGiftActivity>()) {}

void ActivityBackFlowGiftView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("m_tableNode", mGifts)("mLblNoGift", mEmptyHint);
}

// Subscribes before it sends the request, so that the reply can't be missed. The subscription ends
// with the page's Disposables.
void ActivityBackFlowGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->ModelsChanged.Subscribe({this, &ActivityBackFlowGiftView::RefreshView}).AddTo(Disposables());
    mActivity->GetBackFlowGiftPanelCommand();
}

void ActivityBackFlowGiftView::RefreshView() {
    // Until the first reply neither the hint nor the rows are set here, so an empty list is
    // announced only once the activity has reported one.
    mEmptyHint->SetActive(mActivity->BackFlowGiftModelList.empty());
    ShowRows<ActivityBackFlowGiftCell>(mGifts, mActivity->BackFlowGiftModelList);
}

}  // namespace BackFlowGift
