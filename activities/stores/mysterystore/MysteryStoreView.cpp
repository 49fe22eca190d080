/*
 * Shows each pack of the store with its price steps, a progress bar, the rewards and a button to
 * buy. The view asks the activity for the packs and rebuilds the rows at each ModelsChanged, also
 * after a purchase. MysteryStoreCell finds the current step and puts the offer together, and
 * MysteryStoreItem draws a single step. The offer kept in the cell serves both the button and the
 * window with the contents.
 */
#include "activities/stores/mysterystore/MysteryStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/mysterystore/ActivityMysteryStore.h"
#include "app/localization/LocalizationService.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace MysteryStore {

namespace {

class MysteryStoreItem : public UIItem {
public:
    // Discount is the share to pay, so a step with 30 reads 3.0 in Chinese and 70% off elsewhere.
    void Binding(const MysteryStoreDiscountModel& step, bool isCurrent, bool isLast) {
        // Chinese texts name the tenths to pay, others the percentage saved.
        mDiscount->SetText(LocalizationService::Instance().IsChinese()
                               ? Lang::GetString(Lang::PercentOff, NumberText(step.Discount / 10.0, "N1"))
                               : Lang::GetString(163164, Format("{0}%", 100 - step.Discount)));  // "{0} off"
        mUsedUpMark->SetActive(step.LeftTimes < 1);
        mCurrentMark->SetActive(isCurrent);
        // Only the current step tells how many purchases are left; the others get an empty text,
        // which also clears what a reused item showed before.
        mPurchasesLeft->SetText(isCurrent ? Lang::GetString(LimitText(step, isLast), step.LeftTimes) : "");
    }

private:
    static const char* LimitText(const MysteryStoreDiscountModel& step, bool isLast) {
        // Comes first because no price follows the last step, so its Type does not matter.
        if (isLast) return "buy_limit_count";  // "You may buy {0} more."
        // "{0} more at this price", "{0} more, then cheaper"
        return step.Type == EnumMysteryStoreType::UP ? "166041" : "166040";
    }

    void OnBind(Binder& node) override {
        node("mLblDesc1", mDiscount)("mLblTip1", mPurchasesLeft)("mHighLight1", mCurrentMark)("mSprDot", mUsedUpMark);
    }

    Ref<StyledText> mDiscount, mPurchasesLeft;
    Ref<Node> mCurrentMark, mUsedUpMark;
};

class MysteryStoreCell : public UIItem {
public:
    void Binding(const Ref<MysteryStoreModel>& model) {
        constexpr float cardSide = 72;
        constexpr size_t maxCards = 5;
        // In the second of three steps the bar stands at 1.4 of 3. When all are used up it stands
        // at 0.4 of 3.
        constexpr double intoStep = 0.4;  // the bar ends a little before the middle of the current step
        const size_t current = model->CurrentStep(), steps = model->DiscountModels.size();
        // Also true for a pack without steps, where both numbers are 0. The check of steps below
        // therefore keeps such a pack from being given 0 purchases left.
        const bool isUsedUp = current == steps;
        mOffer = {.PackId = model->IapId, .ProductId = model->ProductId, .Dollar = model->Price};
        if (steps > 0) mOffer.Left = isUsedUp ? 0 : model->DiscountModels[current]->LeftTimes;
        mBuyButton->Show(mOffer);
        // May be null. The name and the rewards are then emptied, so that a reused cell does not
        // keep those of another pack.
        const Ref<GoldExchangeItem> pack = mOffer.Pack();
        mName->SetText(pack ? pack->IapName.Name : "");
        mRewards->SetRewards(pack ? pack->ItemList() : ItemPresenterInfoList(), cardSide, maxCards);
        // When all steps are used up (each then has its tick), the bar is at the first one again.
        mProgress->SetValue(BarFill::Share((isUsedUp ? 0 : current) + intoStep, steps));
        const auto bind = [=](MysteryStoreItem& item, const Ref<MysteryStoreDiscountModel>& step, int index) {
            // The index is turned into the type of current and steps, so that the comparisons do
            // not mix signed and unsigned numbers.
            const size_t place = index;
            // When all steps are used up, current equals steps and matches no place, so no step is
            // highlighted.
            item.Binding(*step, /*isCurrent=*/place == current, /*isLast=*/place + 1 == steps);
        };
        ShowItems<MysteryStoreItem>(mSteps, model->DiscountModels, bind);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblName", mName)("Top/mBtnDetail", &MysteryStoreCell::OnClickDetail)("mItems", mSteps);
        node("mProgress", mProgress)("Bottom/mRewards", mRewards)("Bottom/mBtnBuy", mBuyButton);
    }
    // The button gets its activity here, ahead of the offers that Binding shows on it.
    void OnInitializeComponent() override { mBuyButton->SetUp(*GetActivity<ActivityMysteryStore>()); }

    // Uses the offer of the last Binding. Without a priced pack nothing opens. A sold-out pack
    // shows a plain list of its contents, the others the pack's own window.
    void OnClickDetail() {
        const Ref<GoldExchangeItem> pack = mOffer.PricedPack();
        if (!pack) return;
        if (mOffer.IsSoldOut()) return GoldExchangeMoreListView::ShowNormalItemListInfo(mOffer.Contents());
        GoldExchangeMoreListView::Open()->ShowIAPListView(pack, /*isShowLimitTime=*/false);
    }

    PackOffer mOffer;
    Ref<StyledText> mName;
    Ref<Node> mSteps;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBuyButton;
};

}  // namespace

MysteryStoreView::MysteryStoreView() : mActivity(GetActivity<ActivityMysteryStore>()) {}

void MysteryStoreView::OnBind(Binder& node) { node("TimeNode", mTime)("mTableView", mPacks)("mLblNoGift", mEmptyHint); }

void MysteryStoreView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Subscribed before the request, so that the answer cannot be missed.
    mActivity->ModelsChanged.Subscribe({this, &MysteryStoreView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

void MysteryStoreView::RefreshView() {
    // The hint is decided here, once an answer has come, and not while the list is still empty
    // from waiting.
    mEmptyHint->SetActive(mActivity->mViewModels.empty());
    ShowRows<MysteryStoreCell>(mPacks, mActivity->mViewModels);
}

}  // namespace MysteryStore
