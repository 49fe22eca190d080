#pragma once
// The alerts about one of the troops' weapons.

#include "city/troops/weapons/TroopsWeaponCells.h"
#include "ui/windows/CommonAttributesView.h"
#include "ui/windows/CommonChangeView.h"

class ItemPriceButton;

// Asks before recycling, and shows the items that he gets back, by id.
void AskToRecycleWeapons(const std::string& question, const std::vector<std::string>& uuids,
                         const OrderedMap<int32_t, int64_t>& returned);

// He selects a spare weapon for a slot. It is either put on, or only reported through the provider's Refresh, to the
// alert for inheriting.
class TroopsWeaponChangeView : public CommonChangeViewWrapper<TroopsWeaponCell, TroopsWeaponModel> {
public:
    static void Open(EnumTroopsWeaponType type, int32_t part, bool needEquip);

private:
    void InitView(EnumTroopsWeaponType type, int32_t part);
    void OnCellClick(Ref<TroopsWeaponModel> weapon);
    void OnConfirmClicked() override;
    void OnDemountClicked() override { OnConfirmClicked(); }
    void UpdateTargetViewByContext(TroopsWeaponCell& cell, const Ref<TroopsWeaponModel>& weapon) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;

    Ref<TableView> mSpares;
    EnumTroopsWeaponType mType{};
    int32_t mPart = 0;
    bool mNeedsEquipping = false;
};

// The effects for the alliance: his own, and those of all members together.
class TroopsWeaponAllianceAttributeView : public CommonAttributesView {
public:
    static void Open();

private:
    void UpdateUI();

    bool mShowsOwnEffects = true, mShowsAllianceEffects = true;
};

class TroopsWeaponInfoView : public UIAlertBody {
public:
    static void Open(Ref<TroopsWeaponModel> weapon);  // replaces the open alerts

private:
    void OnBind(Binder& node) override;
    void InitView(const Ref<TroopsWeaponModel>& weapon);
    void ShowRecycleView(int32_t count);

    Ref<TroopsWeaponModel> mWeapon;
    Ref<TroopsWeaponCell> mCard;
    Ref<StyledText> mName;
    Ref<Node> mEffects, mButtons;
};

// Moves a rolled effect from a spare weapon, on the right, to the one on the left (TroopsWeaponInheriting.cpp).
class TroopsWeaponSuitInheritView : public UIAlertBody {
public:
    static void Open(Ref<TroopsWeaponModel> target);

private:
    static constexpr int32_t nothingChosen = 0, emptySlotId = -1;  // in place of an effect's id

    struct Side {
        Ref<TroopsWeaponModel> Weapon;
        Ref<TroopsWeaponCell> Cell;
        Ref<StyledText> Name;
        Ref<Node> Slots;
        int32_t Chosen = -1;  // the selected slot; -1: none

        const TroopsWeaponEffect* EffectAt(int32_t slot) const;
        int32_t ChosenId() const;
    };

    void OnBind(Binder& node) override;
    void OnSourceChosen(const std::string& uuid);
    void ChooseAnew();
    void RefreshView();
    void ShowSide(Side& side, size_t leastSlots);
    TroopsWeaponGoods Cost() const;
    void OnInherit();

    Side mLeft, mRight;
    Ref<ItemPriceButton> mConfirmButton;
    Ref<Node> mChooseButton;
};
