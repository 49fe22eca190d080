#include "activities/draws/luckycat/ActivityLuckyCatView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/draws/luckycat/LuckyCatActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/MonthCardDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"

namespace LuckyCat {

ActivityLuckyCatView::ActivityLuckyCatView() : mActivity(GetActivity<LuckyCatActivity>()) {}

void ActivityLuckyCatView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mLabelGold", mLabelGold)("Price/mLabelHightPrice", mLabelMaxGold);
    node("mLabelCur", mLabelCur)("mLabelDes", mLabelDes);
    node("mBtnFeed", mBtnFeed, &ActivityLuckyCatView::OnClickFeed);
    node("mBtnMaxFeed", mBtnMaxFeed, &ActivityLuckyCatView::OnClickMaxFeed);
}

void ActivityLuckyCatView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mBtnFeed->SetSpriteName("ui_gold");
    Me().Gold.Subscribe({this, &ActivityLuckyCatView::RefreshGold}).AddTo(Disposables());
}

void ActivityLuckyCatView::OnShow() {
    mMonthCardActive = Systems().IAP()->MonthCardDataProvider.IsMonthCardEffect();
    mActivity->SendPlutusCatInfoCommand({this, &ActivityLuckyCatView::RefreshView});
}

void ActivityLuckyCatView::RefreshView() {
    const LuckyCatInfoModel& cat = *mActivity->InfoModel;
    const bool canFeed = cat.LeftTimes < cat.TotalTimes + (mMonthCardActive ? cat.BonusTimes : 0);
    const bool isOver = mMonthCardActive || cat.IsFeedMaxTimes();
    mBtnFeed->SetActive(canFeed);
    mBtnFeed->SetNumberText(std::to_string(cat.FeedGold));
    mBtnMaxFeed->SetActive(!canFeed);
    mBtnMaxFeed->SetInteractable(!isOver);
    // "Come back next time", "Feed more with a month card"
    mBtnMaxFeed->SetButtonText(Lang::GetString(isOver ? 163896 : 163906));
    mLabelMaxGold->SetText(Format("{0:N0}", cat.MaxGold));
    // "Times so far"
    mLabelCur->SetText(Lang::GetString(163893) + Lang::GetString("single_colon") + std::to_string(cat.LeftTimes));
    // "You may feed the cat {0} {0:time|times}, and {1} more..."
    mLabelDes->SetText(Lang::GetString(163897, cat.TotalTimes, cat.BonusTimes));
}

void ActivityLuckyCatView::RefreshGold(int64_t gold) {
    // "Your gold"
    mLabelGold->SetText(Lang::GetString(163192) + Lang::GetString("single_colon") + std::to_string(gold));
}

void ActivityLuckyCatView::OnClickFeed() {
    if (mActivity->InfoModel && HasGoldOrOffersShop(mActivity->InfoModel->FeedGold))
        mActivity->SendPlutusCatFeedCommand({this, &ActivityLuckyCatView::OnFed});
}

void ActivityLuckyCatView::OnFed(const SFSObject& data) {
    Systems().Item()->ShowGetRewardListAlert(
        {RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, data.EnsureGetInt("ag"), "")});
    RefreshView();
}

void ActivityLuckyCatView::OnClickMaxFeed() {
    if (!mMonthCardActive) Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonthCard);
}

}  // namespace LuckyCat
