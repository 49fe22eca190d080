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
    node("Right/Place/Limit/mLblLimit", mLimit)("Right/Place/Limit/mBuffTime", mEffectTimeLeft);
    node("Right/mBtnBuy", mBuyButton);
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
    ShowLimitAndButton();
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

// While the card's status effect is active, its time replaces the limit.
void ActivityChristmasGiftCardCell::ShowLimitAndButton() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec(), active = mModel->BuffTime();
    mLimit->SetActive(active <= now);
    mEffectTimeLeft->SetActive(active > now);
    if (active > now) mEffectTimeLeft->Until(active, {this, &ActivityChristmasGiftCardCell::ShowLimitAndButton});
    mBuyButton->Show({.PackId = mModel->ExchangeId, .Left = mModel->EndTime < now ? 0 : mModel->LeftTime});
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
