#include "activities/stores/mysterystore/MysteryStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/mysterystore/ActivityMysteryStore.h"
#include "app/localization/LocalizationService.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace MysteryStore {

namespace {

class MysteryStoreItem : public UIItem {
public:
    void Binding(const MysteryStoreDiscountModel& step, bool isCurrent, bool isLast) {
        // Chinese texts name the tenths to pay, others the percentage saved.
        mLblDiscount->SetText(LocalizationService::Instance().IsChinese()
                                  ? Lang::GetString(Lang::PercentOff, NumberText(step.Discount / 10.0, "N1"))
                                  : Lang::GetString(163164, Format("{0}%", 100 - step.Discount)));  // "{0} off"
        mSprDot->SetActive(step.LeftTimes < 1);
        mHighLight->SetActive(isCurrent);
        // "{0} more at this price", "{0} more, then cheaper"
        const char* untilNextStep = step.Type == EnumMysteryStoreType::UP ? "166041" : "166040";
        const std::string tip = Lang::GetString(isLast ? "buy_limit_count" : untilNextStep);  // "You may buy {0} more."
        mLblLeft->SetText(isCurrent ? Format(tip, step.LeftTimes) : "");
    }

private:
    void OnBind(Binder& node) override {
        node("mLblDesc1", mLblDiscount)("mLblTip1", mLblLeft)("mHighLight1", mHighLight)("mSprDot", mSprDot);
    }

    Ref<StyledText> mLblDiscount, mLblLeft;
    Ref<Node> mHighLight, mSprDot;
};

class MysteryStoreCell : public UIItem {
public:
    void Binding(const Ref<MysteryStoreModel>& model) {
        constexpr float cardSide = 72;
        constexpr size_t mostCards = 5;
        constexpr double intoStep = 0.4;  // the bar ends a little before the middle of the current step
        const size_t current = model->CurrentStep(), steps = model->DiscountModels.size();
        mOffer = {.PackId = model->IapId, .ProductId = model->ProductId, .Dollar = model->Price};
        if (steps > 0) mOffer.Left = current < steps ? model->DiscountModels[current]->LeftTimes : 0;
        mBtnBuy->Show(mOffer);
        const Ref<GoldExchangeItem> pack = mOffer.Pack();
        mLblName->SetText(pack ? pack->IapName.Name : "");
        mRewards->SetRewards(pack ? pack->ItemList() : ItemPresenterInfoList(), cardSide, mostCards);
        // When all steps are used up (each then has its tick), the bar is at the first one again.
        mProgress->SetValue(BarFill::Share(steps > current ? current + intoStep : intoStep, steps));
        ShowItems<MysteryStoreItem>(mItems, model->DiscountModels,
                                    [=](MysteryStoreItem& item, const Ref<MysteryStoreDiscountModel>& step, int index) {
                                        const size_t place = index;
                                        item.Binding(*step, place == current, place + 1 == steps);
                                    });
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblName", mLblName)("Top/mBtnDetail", &MysteryStoreCell::OnClickDetail)("mItems", mItems);
        node("mProgress", mProgress)("Bottom/mRewards", mRewards)("Bottom/mBtnBuy", mBtnBuy);
    }
    void OnInitializeComponent() override { mBtnBuy->SetUp(*GetActivity<ActivityMysteryStore>()); }

    void OnClickDetail() {
        const Ref<GoldExchangeItem> pack = mOffer.PricedPack();
        if (!pack) return;
        if (mOffer.IsSoldOut()) return GoldExchangeMoreListView::ShowNormalItemListInfo(mOffer.Contents());
        GoldExchangeMoreListView::Open()->ShowIAPListView(pack, /*isShowLimitTime=*/false);
    }

    PackOffer mOffer;
    Ref<StyledText> mLblName;
    Ref<Node> mItems;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBtnBuy;
};

}  // namespace

MysteryStoreView::MysteryStoreView() : mActivity(GetActivity<ActivityMysteryStore>()) {}

void MysteryStoreView::OnBind(Binder& node) {
    node("TimeNode", mTimeNode)("mTableView", mTableView)("mLblNoGift", mLblNoGift);
}

void MysteryStoreView::OnInitializeComponent() {
    mTimeNode->SetGameActivity(mActivity);
    mActivity->ModelsChanged.Subscribe({this, &MysteryStoreView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

void MysteryStoreView::RefreshView() {
    mLblNoGift->SetActive(mActivity->mViewModels.empty());
    ShowRows<MysteryStoreCell>(mTableView, mActivity->mViewModels);
}

}  // namespace MysteryStore
