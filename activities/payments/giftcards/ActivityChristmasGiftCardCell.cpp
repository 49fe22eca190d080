#include "activities/payments/giftcards/ActivityChristmasGiftCardCell.h"

#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardActivity.h"
#include "activities/payments/giftcards/GiftCardTargets.h"
#include "app/specs/SmallSpecs.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace ChristmasGiftCard {

ActivityChristmasGiftCardCell::ActivityChristmasGiftCardCell()
    : mActivity(GetActivity<ActivityChristmasGiftCardActivity>()) {}

void ActivityChristmasGiftCardCell::OnBind(Binder& node) {
    node("mIcon", mIcon)("Texts/mLblTitle", mTitle)("Texts/mLabelDes", mDescription);
    node("Right/Place/mNodeContent", mContent);
    node("Right/Place/mLblLimit", mLimit)("Right/Buy/mBtnBuy", mBuyButton);
    node("Right/Buy/mBtnActive", mActiveButton, &ActivityChristmasGiftCardCell::OnClickBuy);
    node("Right/Buy/mBtnActive/Text", mEffectTimeLeft);
}

void ActivityChristmasGiftCardCell::OnInitializeComponent() {
    mContent->SetSize({72, 72});
    mEffectTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mBuyButton->SetUp(*mActivity, {this, &ActivityChristmasGiftCardCell::OnClickBuy});
}

namespace {

std::string LimitOf(const ActivityChristmasGiftCardModel& card) {
    if (card.EndTime < TimeHelper::GetWorldTimestampInSec()) return Lang::GetString("2000299");  // "This has expired."
    if (card.LeftTime < 1) return Lang::GetString("Celestial_bliss_6");                          // "None left"
    return Lang::GetString(Lang::LeftBefore) + std::to_string(card.LeftTime);
}

}  // namespace

void ActivityChristmasGiftCardCell::Binding(const Ref<ActivityChristmasGiftCardModel>& model) {
    mModel = model;
    mIcon->SetHotImageId(model->Icon());
    mTitle->SetText(model->Name());
    mDescription->SetText(model->Des());
    mLimit->SetText(LimitOf(*model));
    ShowTarget();
    ShowButton();
}

// If the card names its plane or robot, a tap shows information about it.
void ActivityChristmasGiftCardCell::ShowTarget() {
    const auto choose = [this](Ptr<ItemPresenter>) {
        ChooseTarget(mModel, {this, &ActivityChristmasGiftCardCell::ShowTarget});
    };
    mContent->SetClickListener(mModel->NamesTarget() ? nullptr : Callback<Ptr<ItemPresenter>>(this, choose));
    mContent->SetActive(mModel->HasSlot());
    if (mModel->ItemPresenterInfo)
        mContent->SetContext(mModel->ItemPresenterInfo, EnumPresenterStyle::RewardIconOnlyStyle);
    else
        mContent->SetPresenterStyle(EnumPresenterStyle::AddStyle);
}

// While the card's status effect is active, he can't buy it: the button has the time that is left of it, and no price.
void ActivityChristmasGiftCardCell::ShowButton() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec(), activeUntil = mModel->BuffTime();
    const bool isOnSale = mModel->EndTime >= now, isActive = isOnSale && activeUntil > now;
    mActiveButton->SetActive(isActive);
    mBuyButton->SetActive(!isActive);
    if (isActive) mEffectTimeLeft->Until(activeUntil, {this, &ActivityChristmasGiftCardCell::ShowButton});
    mBuyButton->Show({.PackId = mModel->ExchangeId, .Left = isOnSale ? mModel->LeftTime : 0});
}

// He pays for the card that he pressed, even if the row shows another one when the reply comes.
void ActivityChristmasGiftCardCell::OnClickBuy() {
    const auto buy = [activity = mActivity, card = mModel] {
        activity->SendCardBuyCommand(*card, [pack = PackOffer{.PackId = card->ExchangeId}] { pack.Buy(); });
    };
    const Callback<> action(mActivity, buy);
    if (PreCheck(*mModel, action)) action();
}

}  // namespace ChristmasGiftCard
