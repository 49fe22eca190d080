#pragma once
// Common parts of the screens for troops' weapons: a weapon's card, and the rows of its effects.

#include "city/troops/weapons/TroopsWeaponDataProvider.h"
#include "ui/items/ItemPresenter.h"

class Graphic;

TroopsWeaponDataProvider& TroopsWeapons();
void PaintInWeaponColor(Ptr<Graphic> label, EnumTroopsWeaponColor color);  // no change for None

// A weapon, or an empty slot.
class TroopsWeaponCell : public UIItem, public IPresenterContextView {
public:
    using State = TroopsWeaponDefines::EnumTroopsWeaponCellState;

    Ref<TroopsWeaponModel> Model;
    Callback<> OnSelect;
    Callback<Ref<TroopsWeaponModel>> ClickCallback;

    void SetData(Ptr<TroopsWeaponModel> model);  // null changes nothing
    void SetDataByUuid(const std::string& uuid) { SetData(TroopsWeapons().GetOwnWeaponModelByUuid(uuid)); }
    void SetDataBySpecId(int32_t specId) { SetData(TroopsWeaponDataProvider::GetWeaponModelBySpecId(specId)); }
    void SetDataByTypeAndPart(EnumTroopsWeaponType type, int32_t part);  // the weapon in use there, if any
    void SetState(State state);  // decides what a tap does, and removes the marks
    void SetSelect(bool selected) { mSelectedMark->SetActive(selected); }
    void SetEquip(bool equipped) { mEquippedMark->SetActive(equipped); }
    void SetTouchEnabled(bool enabled);
    void UpdateColor(EnumTroopsWeaponColor color);
    std::string GetName() const { return Model ? Model->Name() : ""; }

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override {}
    void SetGray(bool) override {}

private:
    void OnBind(Binder& node) override;
    void ShowWeapon();
    void ShowPart();
    void OnTap();
    void OfferWeaponPacks();

    Ref<AdvancedImage> mEmptyPartMark, mColorBackground, mPicture, mPartMark;
    Ref<Node> mWeaponPart, mLevelPart, mSelectedMark, mRedDot, mEquippedMark;
    Ref<StyledText> mLevel;
    Ref<UIButton> mButton;
    State mState = State::None;
    EnumTroopsWeaponType mType{};
    int32_t mPart = 0;
    SerialDisposable mWatching;
};

// A column of effects under their headings. Each call adds rows.
class TroopsWeaponEffectList {
public:
    TroopsWeaponEffectList(UIContainer& owner, Ptr<Node> column);  // empties the column

    void AddTitle(int32_t key);
    void AddNone();
    // `withQuestion` adds a button that shows the alliance's effects.
    void AddEffect(GameEffect effect, double value, double upgradeValue = 0, bool withQuestion = false);
    void AddNumbers(int32_t key, int32_t value, int32_t upgradeValue);
    void AddWeapon(const TroopsWeaponModel& weapon, bool withNextLevel);  // its base effect, and the rolled ones
    void AddSuits(EnumTroopsWeaponType type, bool withTicks);             // a tick or a cross: complete or not
    void AddBreak(const Ref<TroopsWeaponModel>& weapon);                  // what its next colour adds

private:
    void Add(const Ref<class TroopsWeaponCommonEffectModel>& row);

    UIContainer& mOwner;
    Ptr<Node> mColumn;
    int32_t mIndex = 0;
};
