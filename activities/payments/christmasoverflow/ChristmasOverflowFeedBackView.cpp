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

constexpr const char *red = "<color=#FF0000FF>{0}</color>", *green = "<color=#00FF00FF>{0}</color>";

class ChristmasOverflowFeedBackCell : public UIItem {
public:
    ChristmasOverflowFeedBackCell() : mActivity(GetActivity<ChristmasOverflowFeedBackActivity>()) {}

    void Binding(const Ref<ChristmasOverflowFeedBackItemModel>& entry) {
        const ChristmasOverflowFeedBackModel& model = *mActivity->Model;
        const auto& info = mActivity->Info;
        const bool isReached = IsReached(*entry), isUsedUp = entry->RemainTimes < 1;
        mModel = entry;
        // "Recharge {0:N0} gold", "Recharge ${0}"
        mTaskDesLb->SetText(Format(info.GetLangString(model.IsGold ? "166137" : "166138"), entry->TargetProgress));
        // "Free: {1} {1:pack|packs} of {0}"
        mTaskRewardLb->SetText(Format(info.GetLangString("166139"), IAPDataProvider::GetDisplayPrice(entry->ProductId),
                                      entry->TotalTimes));
        mRemainCountLb->SetText(isReached ? Lang::GetString(163274, entry->RemainTimes) : "");  // "Left: {0}"
        mCurProgressLb->SetText(Format("{0}{1}/{2}", Lang::GetString("New_accrual_recharg12"),  // "Now: "
                                       Format(isReached ? green : red, model.CurRechargeProgress),
                                       entry->TargetProgress));
        mEffectNode->SetActive(isReached && !isUsedUp);
        mGoBtn->SetInteractable(!isUsedUp);
        mGoBtn->SetButtonText(isUsedUp ? info.GetLangString("166140") : Lang::GetString(Lang::Go));  // "Taken"
    }

private:
    void OnBind(Binder& node) override {
        node("mEffectNode", mEffectNode)("Texts/mTaskDesLb", mTaskDesLb)("Texts/mTaskRewardLb", mTaskRewardLb);
        node("Texts/mCurProgressLb", mCurProgressLb)("Right/mRemainCountLb", mRemainCountLb);
        node("Right/mGoBtn", mGoBtn, &ChristmasOverflowFeedBackCell::OnClickGo);
    }

    bool IsReached(const ChristmasOverflowFeedBackItemModel& entry) const {
        return mActivity->Model->CurRechargeProgress >= entry.TargetProgress;
    }

    // Leads to the packs that he may take, or to where he recharges.
    void OnClickGo() {
        IAPSystem& shop = *Systems().IAP();
        if (!IsReached(*mModel)) return shop.ShowIAPShopViewOfRecommendGift();
        // The ordinary packs in the shop's groups are of the types Trigger and Others.
        const auto canBeTaken = [product = mModel->ProductId](const Ref<GoldExchangeItem>& pack) {
            return pack->ProductID == product && pack->ResType == EnumIAPResType::Others;
        };
        shop.ShowPackageListView(EnumIapType::Trigger, canBeTaken, Lang::GetString("iap_equip_store"));
    }

    const Ref<ChristmasOverflowFeedBackActivity> mActivity;
    Ref<ChristmasOverflowFeedBackItemModel> mModel;
    Ref<StyledText> mTaskDesLb, mTaskRewardLb, mCurProgressLb, mRemainCountLb;
    Ref<Node> mEffectNode;
    Ref<StyledButton> mGoBtn;
};

}  // namespace

ChristmasOverflowFeedBackView::ChristmasOverflowFeedBackView()
    : mActivity(GetActivity<ChristmasOverflowFeedBackActivity>()) {}

void ChristmasOverflowFeedBackView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mNodeTabBtn", mBtnTab);
    node("mRechargeNode", mRechargeNode)("mRechargeNode/mStageTimeLb", mStageTimeLb);
    node("mRechargeNode/OverflowFeedbackTV", mOverflowFeedbackTV)("mExtraRewardNode", mExtraRewardNode);
    node("mExtraRewardNode/Card/mExtraTipLb", mExtraTipLb);
    node("mExtraRewardNode/Card/mCurDayRechargeCountLb", mCurDayRechargeCountLb);
    node("mExtraRewardNode/Card/mCurChargeProgressLb", mCurChargeProgressLb);
    node("mExtraRewardNode/exchange_pb", mExchangePb);
}

void ChristmasOverflowFeedBackView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mBtnTab->InitTabs({Lang::GetString("overflow_tab_packs"), Lang::GetString("overflow_tab_days")});
    mBtnTab->onTabChanged.AddListener({this, &ChristmasOverflowFeedBackView::ShowTab});
    ShowTab(PacksTab);
    mStageTimeLb->Pattern = Lang::GetString(162385);  // "These offers end in {0}"
    mActivity->ModelChanged.Subscribe({this, &ChristmasOverflowFeedBackView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackPanelData})
        .AddTo(Disposables());
    mActivity->GetChristmasOverflowFeedBackPanelData();
}

void ChristmasOverflowFeedBackView::ShowTab(int32_t index) {
    mRechargeNode->SetActive(index == PacksTab);
    mExtraRewardNode->SetActive(index == DaysTab);
}

void ChristmasOverflowFeedBackView::RefreshView() {
    ShowRows<ChristmasOverflowFeedBackCell>(mOverflowFeedbackTV, mActivity->Model->FeedBackList);
    mBtnTab->SetRedPoint(PacksTab, !mActivity->Info.CanExchangeProductList.empty());
    mBtnTab->SetRedPoint(DaysTab, mActivity->Model->ExtraRewardBulb());
    ShowStage();
    ShowDays();
}

// At the end of a stage the offers change. The reply doesn't say when the next one ends, so it is asked for only once.
void ChristmasOverflowFeedBackView::ShowStage() {
    const int64_t end = mActivity->Info.RefreshTime;
    const Callback<> ask{mActivity, &ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackPanelData};
    mStageTimeLb->SetActive(end >= 0);
    mStageTimeLb->Until(end, ComesBeforeEnd(end, mActivity->Info.EndTime) ? ask : nullptr);
}

void ChristmasOverflowFeedBackView::ShowDays() {
    const ChristmasOverflowFeedBackModel& model = *mActivity->Model;
    const auto& info = mActivity->Info;
    const int32_t needed = model.EveryDayNeedRecharge, today = model.CurDayRechargeCount;
    // "Recharge {0:N0} gold on a day, and it counts.", "Recharge ${0} on a day, and it counts."
    mExtraTipLb->SetText(Format(model.IsGold ? info.GetLangString("166141") : Lang::GetString(166151), needed));
    // "Days so far: {0}"
    mCurChargeProgressLb->SetText(Format(info.GetLangString("166142"), model.CurRechargeTotalDay));
    mCurDayRechargeCountLb->SetActive(model.CurRechargeTotalDay < model.TotalRechargeDay());
    mCurDayRechargeCountLb->SetText(Format("{0}{1}/{2}", Lang::GetString("New_accrual_recharg12"),  // "Now: "
                                           Format(today < needed ? red : "{0}", today), needed));
    std::vector<RewardBarMark> marks;
    for (const auto& box : model.ExtraRewardList)
        marks.push_back({.Goal = box->TargetDay,
                         .Icon = info.GetSkinSpriteName("christmasoverflowfeedback_box"),
                         .IsClaimed = box->HadReward,
                         .OnClick = {this, [this, box] { OnClickBox(*box); }},
                         .Text = Lang::GetString(166149, box->TargetDay)});  // "Day {0}"
    mExchangePb->ShowMarks(model.CurRechargeTotalDay, marks);
}

void ChristmasOverflowFeedBackView::OnClickBox(const ChristmasOverflowFeedBackExtraModel& box) {
    if (box.HadReward) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
    if (box.CanReceive(mActivity->Model->CurRechargeTotalDay))
        return mActivity->GetChristmasOverflowFeedBackStageReward(box.Id);
    RewardListCommon::Open(Lang::GetString("activity_event_rewards_title"), box.RewardInfoList);
}

}  // namespace ChristmasOverflow
