#include "activities/payments/cards/CardButton.h"

#include "activities/payments/cards/CardActivities.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/ViewParts.h"

namespace Cards {

void CardButton::OnBind(Binder& node) {
    node("mBtnBuy", mBuyButton)("mBtnDo", mUseButton, &CardButton::OnClickButton)("mBtnDo/RedPoint", mRedPoint);
    node("mLblCD", mNextRewardTimeLeft);
}

void CardButton::Show(const Ref<CardActivity>& activity, const Ref<IAPCardInfo>& card) {
    const auto startOnceAllowed = [this](const PackOffer& offer) {
        if (mActivity->CheckStart(*mCard)) offer.Buy();
    };
    mActivity = activity;
    mCard = card;
    mBuyButton->SetUp(*activity, {this, startOnceAllowed});
    mWatching.Clear();
    card->RefreshData.Subscribe({this, &CardButton::Refresh}).AddTo(mWatching);
    card->CDLeftTime.Subscribe({this, &CardButton::Refresh}).AddTo(mWatching);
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
    const bool runs = mCard->CheckCardDuring(), isDone = mCard->IsGetRewardFinished();
    mFreeCard = runs ? nullptr : mActivity->FreeCard();
    // The free card may be used up for another kind of card.
    mWatchingFreeCard =
        mFreeCard ? mFreeCard->Count.ObserveChange().Subscribe({this, &CardButton::Refresh}) : Disposable();
    mBuyButton->SetActive(!runs && !mFreeCard);
    if (!runs && !mFreeCard) mBuyButton->Show(mActivity->OfferOf(*mCard));
    mUseButton->SetActive(mFreeCard || (runs && !isDone));
    mUseButton->SetStyle(runs ? ButtonStyleEnum::LargeButtonNormalYellow : ButtonStyleEnum::LargeButtonNormalGreen);
    mUseButton->SetButtonText(Lang::GetString(runs ? Lang::ClaimIt : 162903));  // "Use free card"
    mRedPoint->SetDigital(mFreeCard ? static_cast<int32_t>(mFreeCard->Count.Value()) : 0);

    const int64_t untilNext = runs && mCard->HasDailyRewards() ? mCard->CDLeftTime.Value() : 0;  // 0 before a claim
    mNextRewardTimeLeft->SetText(untilNext > 0 ? Lang::GetString("month_card_next_reward") +
                                                     TimeHelper::GetTimeStringBySeconds(static_cast<int32_t>(untilNext))
                                               : "");
}

void CardButton::OnClickButton() {
    if (mCard->CheckCardDuring()) return mActivity->Claim(mCard);
    if (mFreeCard && mActivity->CheckStart(*mCard)) mActivity->UseFreeCard(*mFreeCard, *mCard);
}

}  // namespace Cards
