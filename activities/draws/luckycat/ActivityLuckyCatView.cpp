/*
 * Runs the page on which the player pays gold to feed a cat. Each showing reads the month card and
 * then requests the cat's state, and the reply drives RefreshView, which decides which of two
 * buttons is up: one that feeds, or one that points to the month card. A feed goes through the
 * activity, which updates the shared model and the player's gold before OnFed shows the reward and
 * redraws.
 */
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
    node("mNodeTime", mTime)("mLabelGold", mGold)("Price/mLabelHightPrice", mMaxGold);
    node("mLabelCur", mFeedCount)("mLabelDes", mRules);
    node("mBtnFeed", mFeedButton, &ActivityLuckyCatView::OnClickFeed);
    node("mBtnMaxFeed", mMaxFeedButton, &ActivityLuckyCatView::OnClickMaxFeed);
}

void ActivityLuckyCatView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mFeedButton->SetSpriteName("ui_gold");
    Me().Gold.Subscribe({this, &ActivityLuckyCatView::RefreshGold}).AddTo(Disposables());
}

void ActivityLuckyCatView::OnShow() {
    // Read before the request goes out, because RefreshView runs on the reply and counts the
    // allowed feeds with it.
    mHasMonthCard = Systems().IAP()->MonthCardDataProvider.IsMonthCardEffect();
    mActivity->SendPlutusCatInfoCommand({this, &ActivityLuckyCatView::RefreshView});
}

void ActivityLuckyCatView::RefreshView() {
    const LuckyCatInfoModel& cat = *mActivity->InfoModel;
    // LeftTimes counts feeds made. With 3 feeds, 2 bonus feeds and 3 made, a player without the
    // card gets 3 < 3, so the feed button goes, while 3 >= 5 is false and the other button stays
    // tappable. At 5 made it is disabled, with or without the card.
    const bool canFeed = cat.LeftTimes < cat.FeedsAllowed(mHasMonthCard);
    const bool isOver = cat.IsFeedMaxTimes();
    mFeedButton->SetActive(canFeed);
    mFeedButton->SetNumberText(Format("{0:N0}", cat.FeedGold));
    mMaxFeedButton->SetActive(!canFeed);
    mMaxFeedButton->SetInteractable(!isOver);
    // "Come back next time", "Feed more with a month card"
    mMaxFeedButton->SetButtonText(Lang::GetString(isOver ? 163896 : 163906));
    mMaxGold->SetText(Format("{0:N0}", cat.MaxGold));
    // "Times so far"
    mFeedCount->SetText(Lang::Labelled(Lang::GetString(163893), cat.LeftTimes));
    // "You may feed the cat {0} {0:time|times}, and {1} more..."
    mRules->SetText(Lang::GetString(163897, cat.TotalTimes, cat.BonusTimes));
}

void ActivityLuckyCatView::RefreshGold(int64_t gold) {
    // "Your gold"
    mGold->SetText(Lang::Labelled(Lang::GetString(163192), Format("{0:N0}", gold)));
}

void ActivityLuckyCatView::OnClickFeed() {
    // InfoModel is null until the first reply, so a tap before that does nothing.
    if (mActivity->InfoModel && HasGoldOrOffersShop(mActivity->InfoModel->FeedGold))
        mActivity->SendPlutusCatFeedCommand({this, &ActivityLuckyCatView::OnFed});
}

void ActivityLuckyCatView::OnFed(const SFSObject& data) {
    Systems().Item()->ShowGetRewardListAlert(
        {RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, data.EnsureGetInt("ag"), "")});
    RefreshView();
}

void ActivityLuckyCatView::OnClickMaxFeed() {
    if (!mHasMonthCard) Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonthCard);
}

}  // namespace LuckyCat
