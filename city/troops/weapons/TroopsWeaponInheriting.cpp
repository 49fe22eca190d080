// Moves an effect from one weapon to another.

#include "city/items/views/ItemPriceButton.h"
#include "city/operations/PanelSources.h"
#include "city/troops/weapons/TroopsWeaponAlerts.h"
#include "effects/GameEffectSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

// One row of a weapon's effects, on either side of the dialog. It keeps no state of its own:
// ShowSide tells it what to show and whether it is selected.
class TroopsWeaponSuitInheritCell : public UIItem {
public:
    Callback<> OnSelect;

    void SetData(const TroopsWeaponEffect* effect) {  // null: a free slot
        const Color greyOfFreeSlot = Color::FromHex(0xa9b8c6ff);
        mEffect->SetText(effect ? GameEffectSpec::EffectName(effect->EffectId) : Lang::GetString("weapon_free_slot"));
        mValue->SetText(effect ? Format("+{0}%", effect->EffectValue) : "");
        // A free slot has no value, so that label is hidden and the first one says that the slot
        // is free.
        mValue->SetActive(bool(effect));
        for (const Ref<StyledText>& label : {mEffect, mValue})
            if (effect)
                PaintInWeaponColor(label, effect->Color);
            else
                label->SetColor(greyOfFreeSlot);
    }
    void SetSelect(bool selected) { mSelectedMark->SetActive(selected); }

private:
    void OnBind(Binder& node) override {
        node("mSprSelected", mSelectedMark)("mLabelEffect", mEffect)("mLabelValue", mValue);
        node("", [this] { OnSelect(); });
    }

    Ref<Node> mSelectedMark;
    Ref<StyledText> mEffect, mValue;
};

}  // namespace

// A slot is a position in the map's list of keys, not an effect's id. The result is null without a
// weapon, for -1 (nothing chosen) and for a slot past the last effect, which is a free one. The
// pointer leads into the weapon's map, so it mustn't be kept while the weapon is parsed anew.
const TroopsWeaponEffect* TroopsWeaponSuitInheritView::Side::EffectAt(int32_t slot) const {
    if (!Weapon || slot < 0 || slot >= std::ssize(Weapon->RandomEffect.Keys())) return nullptr;
    return Weapon->RandomEffect.Find(Weapon->RandomEffect.Keys()[slot]);
}

// Keeps two cases apart for which EffectAt gives null alike: no slot was tapped, or a free slot
// was tapped. OnInherit refuses the first and accepts the second.
int32_t TroopsWeaponSuitInheritView::Side::ChosenId() const {
    if (Chosen < 0) return nothingChosen;
    const TroopsWeaponEffect* effect = EffectAt(Chosen);
    return effect ? effect->Id : emptySlotId;
}

// The target has to be set before RefreshView, which reads its colour, type and part without a
// check.
void TroopsWeaponSuitInheritView::Open(Ref<TroopsWeaponModel> target) {
    const auto view = OpenAlert<TroopsWeaponSuitInheritView>();
    view->mLeft.Weapon = target;
    view->RefreshView();
    TroopsWeapons()
        .Refresh.ObserveChange()
        .Subscribe({view, &TroopsWeaponSuitInheritView::OnSourceChosen})
        .AddTo(view->Disposables());
}

void TroopsWeaponSuitInheritView::OnBind(Binder& node) {
    node("Frame/Weapons/Left/mNodeLeftCell", mLeft.Cell)("Frame/Weapons/Left/mLblLeftCell", mLeft.Name);
    node("Frame/Weapons/Right/mNodeRightCell", mRight.Cell)("Frame/Weapons/Right/mLblRightCell", mRight.Name);
    node("Frame/Effects/mStackPanelEffectLeft", mLeft.Slots)("Frame/Effects/mStackPanelEffectRight", mRight.Slots);
    node("Frame/Bottom/mBtnConfirm", mConfirmButton, &TroopsWeaponSuitInheritView::OnInherit);
    node("Frame/Bottom/mBtnChoose", mChooseButton);
}

void TroopsWeaponSuitInheritView::OnSourceChosen(const std::string& uuid) {
    const Ptr<TroopsWeaponModel> source = TroopsWeapons().GetOwnWeaponModelByUuid(uuid);
    // Ignores a weapon that he doesn't own, and the target itself, which can't be its own source.
    if (!source || source == mLeft.Weapon) return;
    mRight.Weapon = source;
    ChooseAnew();
}

// The chosen slots are positions in the effects as they were, so they are dropped whenever those
// change: after a new source, and as the callback of the inherit command.
void TroopsWeaponSuitInheritView::ChooseAnew() {
    mLeft.Chosen = mRight.Chosen = -1;
    RefreshView();
}

void TroopsWeaponSuitInheritView::RefreshView() {
    using State = TroopsWeaponCell::State;
    // A colour's number is also that of its slots. A weapon without a known colour has one slot.
    const EnumTroopsWeaponColor color = mLeft.Weapon->WeaponColor;
    // Purple (3) gives at least three rows. Green, no colour, or a number above orange gives one.
    ShowSide(mLeft, color > EnumTroopsWeaponColor::Green && color <= EnumTroopsWeaponColor::Orange ? size_t(color) : 1);
    // The source needs no free slots, as there is nothing to take from them. Without a source this
    // side has no rows.
    ShowSide(mRight, 0);
    mLeft.Cell->SetState(State::Normal);
    mRight.Cell->SetState(mRight.Weapon ? State::ChangeWithoutEquip : State::Empty);

    const TroopsWeaponGoods cost = Cost();
    // Exactly one of the two buttons is shown, and only the choice on the right decides which:
    // without a priced effect there, Cost has no item. A missing choice on the left is caught
    // later, in OnInherit.
    mChooseButton->SetActive(cost.ItemId < 1);
    ImageExtension::SetGrayForUI(mChooseButton, true);
    mConfirmButton->SetActive(cost.ItemId > 0);
    if (cost.ItemId > 0) mConfirmButton->SetPrice({.ItemId = cost.ItemId, .Count = cost.Count});
}

void TroopsWeaponSuitInheritView::ShowSide(Side& side, size_t leastSlots) {
    if (side.Weapon)
        side.Cell->SetData(side.Weapon);
    else
        side.Cell->SetDataByTypeAndPart(mLeft.Weapon->Type(), mLeft.Weapon->Part());
    side.Name->SetText(side.Weapon ? side.Weapon->Name() : Lang::GetString(165148));  // "Choose a weapon"
    // Only the length of this list counts; the rows use their position. A blue target with one
    // effect gets max(1, 2) = 2 rows, the second one free. Effects beyond the colour's number are
    // shown too.
    const std::vector<int> slots(std::max(side.Weapon ? side.Weapon->RandomEffect.Count() : 0, leastSlots));
    ShowItems<TroopsWeaponSuitInheritCell>(side.Slots, slots, [&](TroopsWeaponSuitInheritCell& cell, int, int slot) {
        cell.SetData(side.EffectAt(slot));
        cell.SetSelect(slot == side.Chosen);
        // The callback keeps a reference to the side, so ShowSide may only be given mLeft or
        // mRight, which live as long as the view, and no local copy. The whole dialog is redrawn
        // because the choice also sets the price and the button.
        cell.OnSelect = {this, [this, &side, slot] {
                             side.Chosen = slot;
                             RefreshView();
                         }};
    });
}

TroopsWeaponGoods TroopsWeaponSuitInheritView::Cost() const {
    const TroopsWeaponEffect* moved = mRight.EffectAt(mRight.Chosen);
    // An effect that isn't in the table has no colour, and so no price.
    const bool isKnown = moved && Random_PoolConfig::GetDataById(moved->Id);
    // The price follows the colour of the moved effect, not that of either weapon. The empty
    // result has item 0, which hides the confirm button.
    return isKnown ? TroopsWeapons().InheritCost.Get(moved->Color) : TroopsWeaponGoods();
}

// Checks the choice before the price, so that he first hears about an exchange that can't be made.
// `replaced` may be null: that is a free slot, as long as one was chosen.
void TroopsWeaponSuitInheritView::OnInherit() {
    const TroopsWeaponEffect *moved = mRight.EffectAt(mRight.Chosen), *replaced = mLeft.EffectAt(mLeft.Chosen);
    if (!moved || mLeft.ChosenId() == nothingChosen) return ToastOf(165151);  // "Choose both effects"
    const bool isSameEffect = replaced && replaced->EffectId == moved->EffectId;
    // The same effect is only worth moving if it is stronger: 2.5 over 2.0 goes on, 2.5 over 2.5
    // stops here.
    if (isSameEffect && replaced->EffectValue >= moved->EffectValue)
        return ToastOf(165140);  // "The weapon already has..."
    // The map is keyed by the table row's id, so a search for the same effect has to compare the
    // EffectId of its entries.
    auto isAlike = [moved](const auto& entry) { return entry.second.EffectId == moved->EffectId; };
    if (replaced && !isSameEffect && std::ranges::any_of(mLeft.Weapon->RandomEffect, isAlike))
        return ToastOf(165154);  // "The weapon has this effect in another slot."
    if (mConfirmButton->CheckPrice())
        TroopsWeapons().SendInheritedCmd(mLeft.Weapon->Uuid, mRight.Weapon->Uuid, mLeft.ChosenId(), moved->Id,
                                         {this, &TroopsWeaponSuitInheritView::ChooseAnew});
}
