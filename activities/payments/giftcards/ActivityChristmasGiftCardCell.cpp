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
    node("mIcon", mIcon)("Texts/mLblTitle", mLblTitle)("Texts/mLabelDes", mLabelDes);
    node("Right/Place/mNodeContent", mNodeContent);
    node("Right/Place/Limit/mLblLimit", mLblLimit)("Right/Place/Limit/mBuffTime", mBuffTime);
    node("Right/mBtnBuy", mBtnBuy);
}

void ActivityChristmasGiftCardCell::OnInitializeComponent() {
    mNodeContent->SetSize({72, 72});
    mBuffTime->Write = &TimeSpec::SecondsToTimeString;
    mBtnBuy->SetUp(*mActivity, {this, &ActivityChristmasGiftCardCell::OnClickBuy});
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
    mLblTitle->SetText(model->Name());
    mLabelDes->SetText(model->Des());
    mLblLimit->SetText(LimitOf(*model));
    ShowTarget();
    ShowLimitAndButton();
}

// If the card names its plane or robot, a tap shows information about it.
void ActivityChristmasGiftCardCell::ShowTarget() {
    const auto choose = [this](Ptr<ItemPresenter>) {
        ChooseTarget(mModel, {this, &ActivityChristmasGiftCardCell::ShowTarget});
    };
    mNodeContent->SetClickListener(mModel->NamesTarget() ? nullptr : Callback<Ptr<ItemPresenter>>(this, choose));
    mNodeContent->SetActive(mModel->HasSlot());
    if (mModel->ItemPresenterInfo)
        mNodeContent->SetContext(mModel->ItemPresenterInfo, EnumPresenterStyle::RewardIconOnlyStyle);
    else
        mNodeContent->SetPresenterStyle(EnumPresenterStyle::AddStyle);
}

// While the card's status effect is active, its time replaces the limit.
void ActivityChristmasGiftCardCell::ShowLimitAndButton() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec(), active = mModel->BuffTime();
    mLblLimit->SetActive(active <= now);
    mBuffTime->SetActive(active > now);
    if (active > now) mBuffTime->Until(active, {this, &ActivityChristmasGiftCardCell::ShowLimitAndButton});
    mBtnBuy->Show({.PackId = mModel->ExchangeId, .Left = mModel->EndTime < now ? 0 : mModel->LeftTime});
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
