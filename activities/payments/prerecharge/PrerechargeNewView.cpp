/*
 * Draws the voucher sale: the stages of the current period, the time until they end, and the
 * products. RefreshView does all the drawing and can be repeated at will. It runs on
 * SubjectRefresh and on each change of the balance, so the page follows replies, purchases and
 * pushes alike. Between periods the sale is hidden and a hint takes its place.
 */
#include "activities/payments/prerecharge/PrerechargeNewView.h"

#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "ui/ViewParts.h"

namespace PreRecharge {

namespace {

// A product for sale. It gets its pack from the ExchangeId through Offer(), which needs a model,
// so SetData must come before any use of the button.
class PrerechargeNewCell : public UIItem {
public:
    void SetData(const Ref<PreRechargeNewProductModel>& model) {
        constexpr const char* popular = "gold_5";
        const int32_t extra = model->Extra();
        // Must be set before Offer() is called below, as that reads mModel.
        mModel = model;
        // Points include the bonus, so it is taken off here and shown apart. For 520 points with a
        // bonus of 20 this reads "500" and the label beside it "+20", or "+50" while purchases
        // with 30 added points are left.
        mPoints->SetText(Format("{0:N0}", model->Points - model->Bonus));
        mBonus->SetText(Format("+{0:N0}", extra));
        mBonus->SetActive(extra > 0);
        mPopularMark->SetActive(model->ProductId == popular);
        mPurchasesLeft->SetText(Lang::GetString(Lang::Left, model->Limit));
        // Hidden at 0, when the added points are used up, and below 0, when they have no limit.
        mPurchasesLeft->SetActive(model->Limit > 0);
        const std::string price = Offer().PriceIn({}).Now;  // empty if the catalogue lacks it
        mBuyButton->SetButtonText(price.empty() ? IAPDataProvider::GetDisplayPrice(model->ProductId) : price);
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/mLblCoin", mPoints)("Texts/mLblCoinAdd", mBonus);
        node("Marks/mLblHot", mPopularMark)("Marks/mLblLimit", mPurchasesLeft);
        // The offer is made at the press, so a cell that has been given another product sells the
        // one it shows now.
        node("mBtnPrice", mBuyButton, [this] { Offer().Buy(nullptr, {this, [this] { SetData(mModel); }}); });
    }
    PackOffer Offer() const { return {.PackId = std::to_string(mModel->ExchangeId)}; }

    Ref<StyledText> mPoints, mBonus, mPopularMark, mPurchasesLeft;
    Ref<StyledButton> mBuyButton;
    Ref<PreRechargeNewProductModel> mModel;
};

}  // namespace

PrerechargeNewView::PrerechargeNewView() : mActivity(GetActivity<PreRechargeNewActivity>()) {}

void PrerechargeNewView::OnBind(Binder& node) {
    node("mLblTime", mStageTimeLeft)("mLblTips", mNoSaleHint)("mScroll", mSalePart);
    node("mScroll/Viewport/Content/mNodeScore", mStagesPlace)("mScroll/Viewport/Content/mNodeList", mProducts);
}

void PrerechargeNewView::OnInitializeComponent() {
    // Created before the subscriptions below, because the one to ToyPoints calls RefreshView at
    // once, and that already uses mStages.
    mStages = AddSubitemToNode<ActivityScoreRewardView>(mStagesPlace);
    mStages->SetDetailButtonCallback([] { GameHelpSpec::ShowHelpTips(Lang::GetString("plumeguardpointres")); });
    mStageTimeLeft->Pattern = Lang::GetString("prerecharge_desc2");  // "These stages end in {0}"
    mActivity->SubjectRefresh.Subscribe({this, &PrerechargeNewView::RefreshView}).AddTo(Disposables());
    // This also shows the page at once.
    Me().ToyPoints.Subscribe({this, &PrerechargeNewView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetData();
}

void PrerechargeNewView::RefreshView() {
    const Ref<PreRechargeNewPurchasePeriodsModel> period = mActivity->Info.Period();
    mSalePart->SetActive(period != nullptr);
    mNoSaleHint->SetActive(!period);
    // The label lies outside mSalePart, so it stays visible and can carry this text. The stages
    // and products keep their old content, but are hidden with mSalePart.
    if (!period) return mStageTimeLeft->SetText(Lang::GetString("plumeguardpointres02"));  // "No vouchers are sold now"
    // The next period runs only from the second after its beginning.
    if (!AskAfter(*mStageTimeLeft, period->Et, *mActivity, {mActivity, &PreRechargeNewActivity::SendGetData}))
        mStageTimeLeft->Until(period->Et + 1);
    // The balance and the amount bought in this period are separate numbers: Np counts towards the
    // thresholds, whatever he still has of the vouchers.
    mStages->InitCustomizeRewardView(period->Stages(), Me().ToyPoints.Value(), period->Np,
                                     Lang::GetString("prerecharge_coin_name"), "VoucherCoins");
    ShowItems<PrerechargeNewCell>(
        mProducts, mActivity->Info.Products,
        [](PrerechargeNewCell& cell, const Ref<PreRechargeNewProductModel>& product, int) { cell.SetData(product); });
}

}  // namespace PreRecharge
