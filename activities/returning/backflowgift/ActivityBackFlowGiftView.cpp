#include "activities/returning/backflowgift/ActivityBackFlowGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/backflowgift/BackFlowGiftActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace BackFlowGift {

namespace {

class ActivityBackFlowGiftCell : public UIItem {
public:
    void Binding(const Ref<ActivityBackFlowGiftModel>& gift) {
        constexpr float cardSide = 90;
        constexpr size_t mostCards = 4;
        const PackOffer offer{.PackId = std::to_string(gift->Id), .Left = gift->Left()};
        const Ref<GoldExchangeItem> pack = offer.Pack();
        const std::string discount = pack ? pack->Discount : "";
        mLblName->SetText(pack ? pack->IapName.Name : "");
        // "Bought {0} of {1}"
        mLblLimit->SetText(gift->LimitTimes > 0 ? Lang::GetString(165734, gift->HadBoughtTimes, gift->LimitTimes) : "");
        mNodeSale->SetActive(!discount.empty());
        mDiscount->SetText(discount.empty() ? "" : GoldExchangeAdvancedCellHelper::GetDiscountInfoText(discount));
        mNodeRwd->OnMore = [offer] { GoldExchangeMoreListView::ShowNormalItemListInfo(offer.Contents()); };
        mNodeRwd->SetRewards(offer.Contents(), cardSide, mostCards);
        mBtnGet->Show(offer);
        Tint(gift->Level);
    }

private:
    void OnBind(Binder& node) override {
        node("BG", mBG)("Top/mLblName", mLblName)("Top/mLblLimit", mLblLimit);
        node("Top/m_nodeSale", mNodeSale)("Top/m_nodeSale/m_saleText2", mDiscount);
        node("Bottom/mNodeRwd", mNodeRwd)("Bottom/mBtnGet", mBtnGet);
    }
    void OnInitializeComponent() override { mBtnGet->SetUp(*GetActivity<BackFlowGiftActivity>()); }

    void Tint(int32_t level) {
        const Color32 grades[] = {{59, 63, 93, 255}, {111, 52, 58, 255}, {168, 121, 33, 255}};
        if (level >= 1 && level <= std::ssize(grades)) mBG->SetColor(grades[level - 1]);
    }

    Ref<AdvancedImage> mBG;
    Ref<StyledText> mLblName, mLblLimit, mDiscount;
    Ref<Node> mNodeSale;
    Ref<RewardCardRow> mNodeRwd;
    Ref<PackButton> mBtnGet;
};

}  // namespace

ActivityBackFlowGiftView::ActivityBackFlowGiftView() : mActivity(GetActivity<BackFlowGiftActivity>()) {}

void ActivityBackFlowGiftView::OnBind(Binder& node) {
    node("mTimeNode", mTimeNode)("m_tableNode", mTableNode)("mLblNoGift", mLblNoGift);
}

void ActivityBackFlowGiftView::OnInitializeComponent() {
    mTimeNode->SetGameActivity(mActivity);
    mActivity->ModelsChanged.Subscribe({this, &ActivityBackFlowGiftView::RefreshView}).AddTo(Disposables());
    mActivity->GetBackFlowGiftPanelCommand();
}

void ActivityBackFlowGiftView::RefreshView() {
    mLblNoGift->SetActive(mActivity->BackFlowGiftModelList.empty());
    ShowRows<ActivityBackFlowGiftCell>(mTableNode, mActivity->BackFlowGiftModelList);
}

}  // namespace BackFlowGift
