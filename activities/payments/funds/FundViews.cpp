/*
 * Shows a pack for sale above a list of the rewards that it pays out, for two funds that share one
 * layout. The base class binds and fills the common parts; each page supplies its promise, what a
 * press on a row does, and when the pack is for sale. A page sets itself up, subscribes to
 * ModelChanged and only then asks for data. Each reply replaces the activity's Model, and
 * RefreshView draws the pack and the rows from it.
 */
#include "activities/payments/funds/FundViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/funds/GoldInvestmentActivity.h"
#include "activities/payments/funds/GrowthFundActivity.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace Funds {

// ---- what both share ----

FundPage::FundPage() = default;

// The poster is bound for both pages, but only the gold investment puts a festival picture into
// it.
void FundPage::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/mPoster", mPoster);
    node("Top/Buy/mBtnBuy", mBuyButton)("Top/Buy/mBtnState", mStateButton)("mTable", mTasks);
}

// `promise` replaces the time to the event's end, as the fund pays out beyond it.
void FundPage::SetUp(IGameActivity& activity, const std::string& promise, Callback<ActivityTaskList::Task> onRow) {
    mTime->SetGameActivity(&activity, promise);
    mBuyButton->SetUp(activity);
    mBuyButton->SetActive(false);  // hidden until the server has sent the pack
    // This button only carries a text, such as "Sold out", and takes no presses.
    mStateButton->SetInteractable(false);
    mTasks->SetUp(activity, std::move(onRow));
}

// An empty `state` means that the pack is for sale and shows the buy button. Any text shows the
// state button in its place, so the two never stand together.
void FundPage::ShowPack(const std::string& packId, const std::string& state) {
    mBuyButton->SetActive(state.empty());
    mStateButton->SetButtonText(state);
    mStateButton->SetActive(!state.empty());
    if (state.empty()) mBuyButton->Show({.PackId = packId});
}

// ---- the growth fund ----

ActivityGrowthFundView::ActivityGrowthFundView() : mActivity(GetActivity<GrowthFundActivity>()) {}

void ActivityGrowthFundView::OnInitializeComponent() {
    SetUp(*mActivity, Lang::GetString("growth_fund_promise"),
          ClaimOrGo<ActivityGrowthFundItemData>({mActivity, &GrowthFundActivity::SendActivityGrowthFundRwdCommand}));
    mActivity->ModelChanged.Subscribe({this, &ActivityGrowthFundView::RefreshView}).AddTo(Disposables());
    mActivity->SendActivityGrowthFundInfoCommand();
}

void ActivityGrowthFundView::RefreshView() {
    // The Model is null until the first reply, and it isn't checked here. That holds because only
    // ModelChanged leads here, and OnData fires it after it has filled the Model.
    const ActivityGrowthFundModel& model = *mActivity->Model;
    // GoldItem is null once the fund is his, even if the pack is still in the shop, because the
    // model drops a bought pack.
    ShowPack(model.ExchangeID, model.GoldItem ? "" : Lang::GetString("growth_fund_bought"));
    mTasks->ShowTasks(model.ShownRows());
}

// ---- the gold investment ----

ActivityGoldInvestmentView::ActivityGoldInvestmentView() : mActivity(GetActivity<GoldInvestmentActivity>()) {}

void ActivityGoldInvestmentView::OnBind(Binder& node) {
    // Must stay: without it the time, the buttons and the table would be unbound when SetUp uses
    // them.
    FundPage::OnBind(node);
    node("mNodeTime/mLblTime", mTimeLeft)("mNodeTime/Clock", mClock);
}

void ActivityGoldInvestmentView::OnInitializeComponent() {
    const std::string promise = Lang::GetString("gold_investment_promise");
    SetUp(*mActivity, promise, {this, &ActivityGoldInvestmentView::OnClickRow});
    // Comes after SetUp, which writes the promise into the same time node; the other way round,
    // the promise would replace the countdown.
    ShowTimeLeft(promise);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mActivity->ModelChanged.Subscribe({this, &ActivityGoldInvestmentView::RefreshView}).AddTo(Disposables());
    // A new day can make another row claimable while the page is open, so the data is asked for
    // again.
    AskEachDay(*mActivity, {mActivity, &GoldInvestmentActivity::SendActivityInvestmentInfoCommand})
        .AddTo(Disposables());
    mActivity->SendActivityInvestmentInfoCommand();
}

// Live servers may send an end. Once it has passed, the promise stands there again.
void ActivityGoldInvestmentView::ShowTimeLeft(const std::string& promise) {
    const int64_t end = mActivity->Info.EndTime;
    if (end <= TimeHelper::GetWorldTimestampInSec()) return;
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");  // "Time left: {0}"
    mClock->SetActive(true);
    // Takes the promise by value, as this runs long after the method and its reference argument
    // are gone.
    const auto onEnd = [this, promise] {
        mClock->SetActive(false);
        mTimeLeft->SetText(promise);
    };
    mTimeLeft->Until(end, {this, onEnd});
}

namespace {

// Why he can't buy the investment now; empty if he can.
std::string WhyNotForSale(const ActivityGoldInvestmentModel& model) {
    // The order matters: a running investment says "in use" before the other reasons are looked
    // at, and the shop is asked last.
    if (model.IsActive) return Lang::GetString(Lang::InUse);
    if (model.IsBought) return Lang::GetString(161001);  // "Sold out"
    if (PackOffer{.PackId = model.ExchangeId}.Pack()) return "";
    return Lang::GetString("gold_investment_not_on_sale");
}

}  // namespace

void ActivityGoldInvestmentView::RefreshView() {
    const ActivityGoldInvestmentModel& model = *mActivity->Model;
    ShowPack(model.ExchangeId, WhyNotForSale(model));
    mTasks->ShowTasks(ClaimableFirst(model.RewardItemList));
}

void ActivityGoldInvestmentView::OnClickRow(const ActivityTaskList::Task& row) {
    // The cast fits because RefreshView fills the list with rows of this type only.
    const Ref<ActivityGoldInvestmentItemData> day = Cast<ActivityGoldInvestmentItemData>(row);
    // With two days counted, the row of day 2 can be claimed if it isn't taken yet, and its
    // TargetCount tells the server which row is meant. Day 3 only gets the toast.
    if (day->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType)
        mActivity->SendActivityInvestmentRewardCommand(day->TargetCount);
    else
        ToastOf("continuousrecharge_btn2");  // "Come back tomorrow for more."
}

}  // namespace Funds
