/*
 * Shows the two daily events, one as a window and one as a page. Both views subscribe to
 * RefreshModel, ask for the state, and redraw from each model that arrives. Taps go to the
 * activity, and a claim there brings a new reply and so another RefreshView. The window also has a
 * bar of chests for enough days, while the page puts the steps that can be claimed on top.
 */
#include "activities/stores/dailyexchange/DailyExchangeViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/stores/dailyexchange/DailyExchangeActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoView.h"

namespace DailyExchange {

// ---- the window ----

DailyExchangeView::DailyExchangeView() : mActivity(GetActivity<DailyExchangeActivity>()) {}

void DailyExchangeView::Open() {
    UIManager::CreateActionBarView<DailyExchangeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void DailyExchangeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(163926));  // "Daily Top-Up"
}

// "The packs that you buy in a day count by the gold in them. Claim a..."
void DailyExchangeView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(163930)); }

void DailyExchangeView::OnBind(Binder& node) {
    // The names have to match the nodes of the layout. OnInitializeComponent uses these fields
    // without a check, so they must be bound by then.
    node("mLabelTime", mTimeLeft)("mLabelDes", mDescription)("exchange_pb", mDaysBar)("mNodeContent", mSteps);
}

void DailyExchangeView::OnInitializeComponent() {
    mTimeLeft->Pattern = Lang::GetString(105806);  // "Ends in {0}"
    // If the event ends while the window is open, the countdown gives way to a text that says so.
    mTimeLeft->Until(mActivity->Info.EndTime,
                     {this, [this] { mTimeLeft->SetText(Lang::GetString("blog_event_end_text")); }});
    mSteps->SetUp(*mActivity, {mActivity, &DailyExchangeActivity::OnClickRow});
    mActivity->RefreshModel.Subscribe({this, &DailyExchangeView::RefreshView}).AddTo(Disposables());
    // Both subscriptions end with the window. Otherwise it would still count as an observer, and
    // each push would go on asking the server for a model that nobody shows.
    mActivity->SendInfoNowAndAtMidnight().AddTo(Disposables());
}

void DailyExchangeView::RefreshView(const Ref<DailyExchangeModel>& data) {
    mDescription->SetText(Lang::GetString(163931, data->AmountOfADay()));  // "Days on which you buy {0} open..."
    // Each chest becomes a mark at its number of days. Its callback holds its own Ref to the
    // reward, as a tap comes long after this call and the activity doesn't keep the model. Without
    // grand totals the bar gets 0 days and no marks.
    std::vector<RewardBarMark> marks;
    for (const auto& reward : data->GrandTotalRewardInfoList)
        marks.push_back({.Goal = reward->NeedDays,
                         .Icon = "daily_exchange_box",
                         .IsClaimed = reward->State == DailyExchangeRewardState::HasRecieve,
                         .OnClick = {this, [this, reward] { OnClickGrandTotalItem(*reward); }},
                         .Text = Lang::GetString(Lang::Day, reward->NeedDays)});
    // Each row says how many days he has.
    mDaysBar->ShowMarks(marks.empty() ? 0 : data->GrandTotalRewardInfoList.back()->CurrentDays, marks);
    mSteps->ShowTasks(data->DailyExchangeRewardInfoList);
}

// A chest that isn't earned shows its contents, and one that can be claimed is claimed. A claimed
// one matches neither case, so a tap on it does nothing.
void DailyExchangeView::OnClickGrandTotalItem(const GrandTotalRewardInfo& reward) {
    if (reward.State == DailyExchangeRewardState::NotEnough)
        AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), reward.RewardInfoList);
    if (reward.State == DailyExchangeRewardState::CanRecieve) mActivity->SendGetRewardCommand(reward.RewardId);
}

// ---- the page ----

DailyRechargeView::DailyRechargeView() : mActivity(GetActivity<DailyRechargeActivity>()) {}

void DailyRechargeView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mSale", mDiscountIcon)("Top/mSprBg", mPoster)("mNodeContent", mSteps);
}

void DailyRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mSteps->ButtonStyle = ButtonStyleEnum::SmallTextButtonGreen;
    mSteps->SetUp(*mActivity, {mActivity, &DailyRechargeActivity::OnClickRow});
    mActivity->RefreshModel.Subscribe({this, &DailyRechargeView::RefreshView}).AddTo(Disposables());
    mActivity->SendInfoNowAndAtMidnight().AddTo(Disposables());
}

void DailyRechargeView::RefreshView(const Ref<DailyExchangeModel>& data) {
    // A copy, as the model is shared with the other observers of RefreshModel and the erasing
    // below mustn't change it for them.
    RefList<DailyExchangeRewardInfo> steps = data->DailyExchangeRewardInfoList;
    std::erase_if(steps, [](const auto& step) {  // a state that this client doesn't know
        return step->AdapterStatusType() == EnumActivityRewardItemStatusType::None;
    });
    // After a purchase of 500 gold, the steps for 100 and 500 can be claimed and so stand above
    // those that need more.
    mSteps->ShowTasks(ClaimableFirst(steps, &DailyExchangeRewardInfo::NeedExchange));
}

}  // namespace DailyExchange
