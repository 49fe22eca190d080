/*
 * Draws the event's page with two tabs: offers of free packs by the amount recharged, and boxes by
 * the number of days. The page requests the Model when it opens, and redraws both tabs each time
 * ModelChanged fires. Cells and boxes read the progress from the activity when they are clicked.
 * Boxes are claimed from here, while for packs a cell only leads into the shop.
 */
#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/windows/RewardLists.h"

namespace ChristmasOverflow {

namespace {

// Patterns for Format, which puts the number in place of {0} and so colours it alone, not the text
// around it.
constexpr const char *red = "<color=#FF0000FF>{0}</color>", *green = "<color=#00FF00FF>{0}</color>";

class ChristmasOverflowFeedBackCell : public UIItem {
public:
    ChristmasOverflowFeedBackCell() : mActivity(GetActivity<ChristmasOverflowFeedBackActivity>()) {}

    // An entry is out of reach, reached or used up. With 50 recharged of 100 it shows a red 50, no
    // count of packs left and a button that leads to the shop. At 100 the number turns green, and
    // the count and the effect appear. Once no packs remain, the effect goes and the button says
    // that they are taken.
    void Binding(const Ref<ChristmasOverflowFeedBackItemModel>& entry) {
        const ChristmasOverflowFeedBackModel& model = *mActivity->Model;
        const auto& info = mActivity->Info;
        const bool isReached = IsReached(*entry), isUsedUp = entry->RemainTimes < 1;
        mModel = entry;
        // "Recharge {0:N0} gold", "Recharge ${0}"
        mTask->SetText(Format(info.GetLangString(model.IsGold ? "166137" : "166138"), entry->TargetProgress));
        // "Free: {1} {1:pack|packs} of {0}"
        mTaskReward->SetText(Format(info.GetLangString("166139"), IAPDataProvider::GetDisplayPrice(entry->ProductId),
                                    entry->TotalTimes));
        mPacksLeft->SetText(isReached ? Lang::GetString(163274, entry->RemainTimes) : "");  // "Left: {0}"
        mProgress->SetText(Format("{0}{1}/{2}", Lang::GetString(Lang::Held),
                                  Format(isReached ? green : red, model.CurRechargeProgress), entry->TargetProgress));
        mEffect->SetActive(isReached && !isUsedUp);
        // OnClickGo doesn't look at RemainTimes, so a used-up entry has to be stopped here.
        mGoButton->SetInteractable(!isUsedUp);
        mGoButton->SetButtonText(isUsedUp ? info.GetLangString("166140") : Lang::GetString(Lang::Go));  // "Taken"
    }

private:
    void OnBind(Binder& node) override {
        node("mEffectNode", mEffect)("Texts/mTaskDesLb", mTask)("Texts/mTaskRewardLb", mTaskReward);
        node("Texts/mCurProgressLb", mProgress)("Right/mRemainCountLb", mPacksLeft);
        node("Right/mGoBtn", mGoButton, &ChristmasOverflowFeedBackCell::OnClickGo);
    }

    bool IsReached(const ChristmasOverflowFeedBackItemModel& entry) const {
        // Hitting the target exactly is enough. Both values are in the same unit, gold or dollars,
        // as IsGold tells.
        return mActivity->Model->CurRechargeProgress >= entry.TargetProgress;
    }

    // Leads to the packs that he may take, or to where he recharges.
    void OnClickGo() {
        // The goal is checked at the click against the current Model, which may be newer than the
        // row's text.
        IAPSystem& shop = *Systems().IAP();
        if (!IsReached(*mModel)) return shop.ShowIAPShopViewOfRecommendGift();
        // The ordinary packs in the shop's groups are of the types Trigger and Others.
        const auto canBeTaken = [product = mModel->ProductId](const Ref<GoldExchangeItem>& pack) {
            // Several packs can be sold as one product, and each of them that is of this type is
            // listed. The product is captured by value, so the list doesn't depend on the cell
            // staying bound to this entry.
            return pack->ProductID == product && pack->ResType == EnumIAPResType::Others;
        };
        shop.ShowPackageListView(EnumIapType::Trigger, canBeTaken, Lang::GetString("iap_equip_store"));
    }

    const Ref<ChristmasOverflowFeedBackActivity> mActivity;
    Ref<ChristmasOverflowFeedBackItemModel> mModel;
    Ref<StyledText> mTask, mTaskReward, mProgress, mPacksLeft;
    Ref<Node> mEffect;
    Ref<StyledButton> mGoButton;
};

}  // namespace

ChristmasOverflowFeedBackView::ChristmasOverflowFeedBackView()
    : mActivity(GetActivity<ChristmasOverflowFeedBackActivity>()) {}

void ChristmasOverflowFeedBackView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs);
    node("mRechargeNode", mPacksPart)("mRechargeNode/mStageTimeLb", mStageTimeLeft);
    node("mRechargeNode/OverflowFeedbackTV", mPacks)("mExtraRewardNode", mDaysPart);
    node("mExtraRewardNode/Card/mExtraTipLb", mDaysTip);
    node("mExtraRewardNode/Card/mCurDayRechargeCountLb", mPaidToday);
    node("mExtraRewardNode/Card/mCurChargeProgressLb", mDaysSoFar);
    node("mExtraRewardNode/exchange_pb", mBar);
}

void ChristmasOverflowFeedBackView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The order of the labels must match PacksTab and DaysTab, which ShowTab and the red dots use
    // as indices.
    mTabs->InitTabs({Lang::GetString("overflow_tab_packs"), Lang::GetString("overflow_tab_days")});
    mTabs->onTabChanged.AddListener({this, &ChristmasOverflowFeedBackView::ShowTab});
    ShowTab(PacksTab);
    mStageTimeLeft->Pattern = Lang::GetString(162385);  // "These offers end in {0}"
    // Subscribed before the request below, so that its reply can't be missed. Nothing is drawn
    // from the Model until then.
    mActivity->ModelChanged.Subscribe({this, &ChristmasOverflowFeedBackView::RefreshView}).AddTo(Disposables());
    // The amount recharged today starts over with each day, so a page left open has to ask again.
    AskEachDay(*mActivity, {mActivity, &ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackPanelData})
        .AddTo(Disposables());
    mActivity->GetChristmasOverflowFeedBackPanelData();
}

void ChristmasOverflowFeedBackView::ShowTab(int32_t index) {
    mPacksPart->SetActive(index == PacksTab);
    mDaysPart->SetActive(index == DaysTab);
}

void ChristmasOverflowFeedBackView::RefreshView() {
    ShowRows<ChristmasOverflowFeedBackCell>(mPacks, mActivity->Model->FeedBackList);
    // The two dots split up what the activity's own red dot joins: packs come from Info, boxes
    // from Model.
    mTabs->SetRedPoint(PacksTab, !mActivity->Info.CanExchangeProductList.empty());
    mTabs->SetRedPoint(DaysTab, mActivity->Model->ExtraRewardBulb());
    ShowStage();
    ShowDays();
}

// At the end of a stage the offers change. The reply doesn't say when the next one ends, so it is asked for only once.
void ChristmasOverflowFeedBackView::ShowStage() {
    const int64_t end = mActivity->Info.RefreshTime;
    const Callback<> ask{mActivity, &ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackPanelData};
    // A negative end means that there is no stage, and the countdown is hidden.
    mStageTimeLeft->SetActive(end >= 0);
    // If the stage doesn't end before the event does, no new offers follow, so the label counts
    // down without a request.
    AskSoonAfter(*mStageTimeLeft, end, ComesBeforeEnd(end, mActivity->Info.EndTime) ? ask : nullptr);
}

void ChristmasOverflowFeedBackView::ShowDays() {
    const ChristmasOverflowFeedBackModel& model = *mActivity->Model;
    const auto& info = mActivity->Info;
    const int32_t needed = model.EveryDayNeedRecharge, today = model.CurDayRechargeCount;
    // "Recharge {0:N0} gold on a day, and it counts.", "Recharge ${0} on a day, and it counts."
    mDaysTip->SetText(Format(model.IsGold ? info.GetLangString("166141") : Lang::GetString(166151), needed));
    // "Days so far: {0}"
    mDaysSoFar->SetText(Format(info.GetLangString("166142"), model.CurRechargeTotalDay));
    // Once he has the days for the last box, today's amount no longer matters. With boxes at 3, 5
    // and 7 days the line disappears at 7.
    mPaidToday->SetActive(model.CurRechargeTotalDay < model.TotalRechargeDay());
    // Today's amount is red until it reaches what a day needs: 60 of 100 is red, 100 of 100 has
    // the text's own colour.
    mPaidToday->SetText(Format("{0}{1}/{2}", Lang::GetString("New_accrual_recharg12"),  // "Now: "
                               Format(today < needed ? red : "{0}", today), needed));
    ShowBoxes();
}

void ChristmasOverflowFeedBackView::ShowBoxes() {
    const ChristmasOverflowFeedBackModel& model = *mActivity->Model;
    std::vector<RewardBarMark> marks;
    // Each click handler keeps its own reference to the box, which therefore outlives a Model that
    // is replaced while the bar is shown.
    for (const auto& box : model.ExtraRewardList)
        marks.push_back({.Goal = box->TargetDay,
                         .Icon = mActivity->Info.GetSkinSpriteName("christmasoverflowfeedback_box"),
                         .IsClaimed = box->HadReward,
                         .OnClick = {this, [this, box] { OnClickBox(*box); }},
                         .Text = Lang::GetString(166149, box->TargetDay)});  // "Day {0}"
    // The bar is filled by days, the unit of the goals, not by the amount recharged.
    mBar->ShowMarks(model.CurRechargeTotalDay, marks);
}

// A claimed box gives a notice, one within reach is claimed, and one further off shows its
// contents. After 4 days an unclaimed box for day 3 is claimed, while the one for day 5 opens the
// list.
void ChristmasOverflowFeedBackView::OnClickBox(const ChristmasOverflowFeedBackExtraModel& box) {
    if (box.HadReward) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
    if (box.CanReceive(mActivity->Model->CurRechargeTotalDay))
        return mActivity->GetChristmasOverflowFeedBackStageReward(box.Id);
    RewardListCommon::Open(Lang::GetString("activity_event_rewards_title"), box.RewardInfoList);
}

}  // namespace ChristmasOverflow
