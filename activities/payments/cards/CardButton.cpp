/*
 * Decides which of a card's actions the player sees: buying it, using a free card, claiming, or
 * the time to the next reward. Show ties the button to one card, and each change of that card, or
 * of the free card's count, leads back to Refresh, which works out the whole state anew. Buying
 * and using a free card both pass the activity's CheckStart first; claiming doesn't.
 */
#include "activities/payments/cards/CardButton.h"

#include "activities/payments/cards/CardActivities.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/ViewParts.h"

namespace Cards {

void CardButton::OnBind(Binder& node) {
    node("mBtnBuy", mBuyButton)("mBtnDo", mUseButton, &CardButton::OnClickButton)("mBtnDo/RedPoint", mRedDot);
    node("mLblCD", mNextRewardTimeLeft);
}

void CardButton::Show(const Ref<CardActivity>& activity, const Ref<IAPCardInfo>& card) {
    const auto startOnceAllowed = [this](const PackOffer& offer) {
        if (mActivity->CheckStart(*mCard)) offer.Buy();
    };
    mActivity = activity;
    mCard = card;
    mBuyButton->SetUp(*activity, {this, startOnceAllowed});
    // The month page calls Show again for each page turned to, so the subscriptions to the
    // previous card must go first.
    mWatching.Clear();
    card->RefreshData.Subscribe({this, &CardButton::Refresh}).AddTo(mWatching);
    card->CDLeftTime.Subscribe({this, &CardButton::Refresh}).AddTo(mWatching);
    // Only the end of the run changes the buttons, so the other values of this countdown are
    // ignored.
    const auto onRunEnds = [this](int64_t left) {
        if (left == 0) Refresh();
    };
    card->BuyLeftTime.Subscribe({this, onRunEnds}).AddTo(mWatching);
}

void CardButton::EndBinding() {
    mWatching.Clear();
    mWatchingFreeCard.Dispose();
}

void CardButton::Refresh() {
    const bool runs = mCard->CheckCardDuring();
    // Set before the parts below, which read it. A running card takes no free one, so its button
    // can only claim.
    mFreeCard = runs ? nullptr : mActivity->FreeCard();
    // The free card may be used up for another kind of card.
    mWatchingFreeCard =
        mFreeCard ? mFreeCard->Count.ObserveChange().Subscribe({this, &CardButton::Refresh}) : Disposable();
    // The buy and use buttons never show together. Both are hidden when a running card has no
    // rewards left to claim.
    const bool isForSale = !runs && !mFreeCard;
    mBuyButton->SetActive(isForSale);
    if (isForSale) mBuyButton->Show(mActivity->OfferOf(*mCard));
    ShowUseButton(runs);
    ShowTimeToNextReward(runs);
}

// The button claims the rewards of a card that runs, or else uses a free one.
void CardButton::ShowUseButton(bool runs) {
    const bool hasRewardsLeft = runs && !mCard->IsGetRewardFinished();
    mUseButton->SetActive(mFreeCard || hasRewardsLeft);
    mUseButton->SetStyle(runs ? ButtonStyleEnum::LargeButtonNormalYellow : ButtonStyleEnum::LargeButtonNormalGreen);
    mUseButton->SetButtonText(Lang::GetString(runs ? Lang::ClaimIt : 162903));  // "Use free card"
    mRedDot->SetDigital(mFreeCard ? static_cast<int32_t>(mFreeCard->Count.Value()) : 0);
}

void CardButton::ShowTimeToNextReward(bool runs) {
    const auto seconds = static_cast<int32_t>(mCard->CDLeftTime.Value());  // 0 while today's reward waits
    const bool isWaiting = runs && mCard->HasDailyRewards() && seconds > 0;
    mNextRewardTimeLeft->SetText(
        isWaiting ? Lang::GetString("month_card_next_reward") + TimeHelper::GetTimeStringBySeconds(seconds) : "");
}

// The card is asked again here, as its run may have ended since the last Refresh.
void CardButton::OnClickButton() {
    if (mCard->CheckCardDuring()) return mActivity->Claim(mCard);
    if (mFreeCard && mActivity->CheckStart(*mCard)) mActivity->UseFreeCard(*mFreeCard, *mCard);
}

}  // namespace Cards
