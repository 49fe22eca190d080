/*
 * Shows a row of materials and keeps how many of each the player has chosen. A tap goes through
 * OnTapped, a change in the count bar straight to Choose, which limits the amount, drops what
 * can't be used with it, tells the screen by OnChanged and redraws with Refresh. The amounts live
 * in the models that the screen hands over, so cards, adapter and screen see the same numbers.
 * mCurrent is the material that the bar belongs to.
 */
#include "heroes/views/promotion/PromotionMaterials.h"

#include "app/specs/ResourceSpec.h"
#include "engine/math/Round.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardSmall.h"
#include "heroes/views/HeroMaterialCards.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/input/InputBarWithButton.h"

// In floats, as one that is worth 129.9999952 must do for 130.
int32_t HeroPromotionMaterialModel::CountFor(int64_t need, double worth) {
    // Rounded up: 250 at a worth of 100 gives 2.5 and so 3. As a float 129.9999952 becomes 130,
    // which gives 1 for a need of 130; in doubles the quotient would lie just above 1 and give 2.
    // A worth or need of 0 or less gives 0.
    return worth > 0 && need > 0 ? Truncate32(std::ceil(static_cast<float>(need) / static_cast<float>(worth))) : 0;
}

namespace {

using MaterialStyle = HeroPromotionMaterialModel::Style;

bool IsSuperCard(const HeroPromotionMaterialModel& material) {
    const auto card = Cast<HeroExpCardInfo>(material.itemInfo);
    return card && card->IsSuperCard();
}

class HeroPromotionMaterialCard : public UIItem {
public:
    void Binding(const Ref<HeroPromotionMaterialModel>& material, Callback<Ptr<ItemPresenter>> onTapped) {
        mModel = material;
        mCard->SetContext(material->itemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
        mCard->SetSize(HeroMaterialCard::CardSize);
        mCard->SetClickListener(std::move(onTapped));
        if (const auto card = mCard->GetItemView<HeroMaterialCard>()) card->CanComposeMaterial = true;
        if (const auto card = mCard->GetItemView<HeroCardSmall>()) card->SetShowLockIcon(true);
        material->itemInfo->Count.Subscribe({this, &HeroPromotionMaterialCard::ShowAmount}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("imgSelection", mSelectedMark)("mContainer", mCard)("lblNumber", mNumber);
        Root()->SetName("HeroPromotionMaterialCard(Clone)");  // by which the tutorial finds it
    }

    void ShowAmount() {
        const int32_t owned = mModel->Owned();
        int32_t& amount = mModel->selectedAmount;
        const bool isCost = mModel->style == MaterialStyle::StarUp;
        const bool isMany = mModel->style == MaterialStyle::Armband || mModel->style == MaterialStyle::AwakeSkill;
        // If he now owns fewer than he chose, the model itself is lowered: 5 chosen with 3 left
        // becomes 3. A star's cost keeps its amount, which is what is needed.
        if (!isCost) amount = std::min(amount, owned);
        mSelectedMark->SetActive(!isCost && amount > 0);
        // Most things that he has only one of need no number.
        mNumber->SetActive(isCost || mModel->style == MaterialStyle::AwakeSkill || owned > 1 ||
                           Cast<HeroExpCardInfo>(mModel->itemInfo) || Cast<HeroRankCardInfo>(mModel->itemInfo));
        const auto textOf = [&](int32_t number) {
            return isMany ? ResourcePresentSpec::GetFormattedResourceString(number) : std::to_string(number);
        };
        // A cost reads owned/needed, as 3/5, anything else chosen/owned, as 2/7. After the limit
        // above, only a cost can be short and take the warning colour.
        mNumber->SetText(isCost ? textOf(owned) + "/" + textOf(amount) : textOf(amount) + "/" + textOf(owned));
        mNumber->SetColorOverride(WarnIf(owned < amount));
    }

    Ref<HeroPromotionMaterialModel> mModel;
    Ref<Node> mSelectedMark;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mNumber;
};

}  // namespace

void HeroPromotionMaterialsAdapter::OnBind(Binder& node) {
    node("m_nodeMaterial", mMaterialCards)("Count/mInputBar", mInputBar)("m_lblNoMaterial", mEmptyHint);
}

void HeroPromotionMaterialsAdapter::OnInitializeComponent() {
    mInputBar->SetValueChangedLisenter({this, &HeroPromotionMaterialsAdapter::Choose});
    mInputBar->Hide();
}

void HeroPromotionMaterialsAdapter::Show(const HeroPromotionMaterials& materials, const std::string& emptyText) {
    mMaterials = materials;
    // The bar must forget the material of the old list, or its next change would go to a model
    // that is no longer shown.
    mCurrent = nullptr;
    mInputBar->Hide();
    mEmptyHint->SetText(materials.empty() ? emptyText : "");
    ShowRows<HeroPromotionMaterialCard>(
        mMaterialCards, mMaterials,
        [this](HeroPromotionMaterialCard& card, const Ref<HeroPromotionMaterialModel>& material) {
            card.Binding(material, {this, [=, this](Ptr<ItemPresenter> presenter) { OnTapped(material, *presenter); }});
        });
}

void HeroPromotionMaterialsAdapter::Refresh() {
    mMaterialCards->RefreshDisplay();
    mInputBar->SetActive(mCurrent && mCurrent->enableInputBar && mCurrent->selectedAmount > 0);
    if (!mCurrent) return;
    mInputBar->SetValueRange(0, mCurrent->Owned());
    // Choose listens to the bar and itself ends in Refresh, so the value is set without a
    // callback.
    mInputBar->SetValueFrozenCallback(mCurrent->selectedAmount);
}

void HeroPromotionMaterialsAdapter::ShowChosen() {
    const auto chosen = std::ranges::find_if(mMaterials, [](const auto& each) { return each->selectedAmount > 0; });
    if (chosen == mMaterials.end()) return;
    const int index = static_cast<int>(chosen - mMaterials.begin());
    const float begin = mMaterialCards->GetOffsetFromIndex(index).x,
                end = mMaterialCards->GetOffsetFromIndex(index + 1).x;
    const float left = mMaterialCards->getContentOffset().x;
    // With cells 100 wide, the fourth spans 300 to 400: at offset 0 a view of 350 cuts it off, and
    // the row scrolls to it.
    if (begin < left || end > left + mMaterialCards->getViewportSize().x) mMaterialCards->ScrollToCellIndex(index);
}

HeroPromotionMaterials HeroPromotionMaterialsAdapter::GetSelectedMaterials() const {
    // The copied list still points to the same models, so an amount changed in the result is
    // changed in mMaterials too; DropWhatConflicts works that way.
    HeroPromotionMaterials selected = mMaterials;
    std::erase_if(selected, [](const auto& material) { return material->selectedAmount <= 0; });
    return selected;
}

void HeroPromotionMaterialsAdapter::CleanSelectedMaterials() {
    for (const Ref<HeroPromotionMaterialModel>& material : mMaterials) material->selectedAmount = 0;
    mCurrent = nullptr;
    Refresh();
}

void HeroPromotionMaterialsAdapter::OnTapped(const Ref<HeroPromotionMaterialModel>& material, ItemPresenter& card) {
    // "This hero is locked. Unlock him on his own page first."
    if (const auto hero = Cast<HeroCardInfo>(material->itemInfo); hero && hero->IsLockedByUser) return ToastOf(164873);
    if (material->style == MaterialStyle::StarUp) return card.TriggerDefaultClick();
    // The cards without a bar, those of DropWhatConflicts, lead beyond the level that the stars allow.
    if (material->enableInputBar && Cast<HeroExpCardInfo>(material->itemInfo) && CurrentHeroInfo &&
        CurrentHeroInfo->Level() >= CurrentHeroInfo->Config.GetMaxLevelWithCurStar())
        return ToastOf(160029);  // "Raise this hero's stars to go beyond this level."
    // Choose works on mCurrent, so it is set first. With a bar each tap then asks for one more,
    // and Choose cuts off what isn't owned.
    mCurrent = material;
    const int32_t oneOrNone = material->selectedAmount < 1 ? 1 : 0;
    Choose(material->enableInputBar ? material->selectedAmount + 1 : oneOrNone);
}

void HeroPromotionMaterialsAdapter::Choose(int32_t amount) {
    const Ref<HeroPromotionMaterialModel> material = mCurrent;
    if (!material) return;
    const bool isCapped = material->IsExpOverflow && !IsSuperCard(*material);
    // Once enough is chosen the amount may fall but not rise: with 4 chosen, 6 becomes 4 and 2
    // stays 2. A super card is exempt and is limited just by what he owns.
    amount = std::min(amount, isCapped ? material->selectedAmount : material->Owned());
    // Conflicts go before OnChanged, so that the screen counts what is left. If the amount is as
    // before, neither runs, yet Refresh below still puts the bar back to the stored number.
    if (std::exchange(material->selectedAmount, amount) != amount) {
        if (amount > 0) DropWhatConflicts(*material);
        OnChanged(material);
    }
    Refresh();
}

// A card that raises a hero to its own level is used alone.
void HeroPromotionMaterialsAdapter::DropWhatConflicts(const HeroPromotionMaterialModel& chosen) {
    const char* tip = nullptr;
    for (const Ref<HeroPromotionMaterialModel>& other : GetSelectedMaterials()) {
        // A pair without a super card may stay together. Choosing a super card beside three
        // ordinary ones clears those three, and the tip after the loop appears once.
        if (other.Raw() == &chosen || !(IsSuperCard(chosen) || IsSuperCard(*other))) continue;
        other->selectedAmount = 0;
        // "Only one diploma can be used at a time.", "A diploma can't be used together with other cards."
        tip = IsSuperCard(chosen) && IsSuperCard(*other) ? "material_immediateTip2" : "material_immediateTip1";
    }
    if (tip) ToastOf(tip);
}
