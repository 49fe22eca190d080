#pragma once
// Smaller companions of the styled buttons.

#include "engine/ui/MeshEffect.h"
#include "ui/style/StyledButton.h"

// Buttons that a panel fills one after another: it hides all, then shows as many as it needs. Indices count from 0,
// orders from 1.
class StyledButtonGroup {
public:
    void Add(Ptr<StyledButton> button) { mButtons.push_back(button); }
    void Add(const RefList<StyledButton>& buttons) { mButtons.insert(mButtons.end(), buttons.begin(), buttons.end()); }
    void Clear() { mButtons.clear(); }
    int32_t Count() const { return static_cast<int32_t>(mButtons.size()); }
    int32_t VisibleCount() const;
    void SetVisibleForAll(bool visible);  // hiding them begins the automatic order anew

    Ptr<StyledButton> GetButtonByIndex(int32_t index) const;
    Ptr<StyledButton> GetButtonByOrder(int32_t order) const { return GetButtonByIndex(order - 1); }
    Ptr<StyledButton> GetButtonByAutoOrder() const { return GetButtonByOrder(mLastOrder); }  // the one filled last

    // Without `text` the label stays. The callback replaces all earlier ones. False: there is no such button.
    bool UpdateButtonByIndex(int32_t index, bool visible, const char* text = nullptr, Callback<> clickCallback = {});
    bool UpdateButtonByOrder(int32_t order, bool visible, const char* text = nullptr, Callback<> clickCallback = {}) {
        return UpdateButtonByIndex(order - 1, visible, text, std::move(clickCallback));
    }
    bool UpdateButtonByAutoOrder(const char* text = nullptr, Callback<> clickCallback = {}) {
        ++mLastOrder;
        return UpdateButtonByOrder(mLastOrder, /*visible=*/true, text, std::move(clickCallback));
    }
    void ForeachByOrder(const Callback<Ref<StyledButton>, int32_t>& handler) const;  // nobody calls it yet

private:
    RefList<StyledButton> mButtons;
    int32_t mLastOrder = 0;  // of the automatic order; 0: it hasn't begun
};

// All outlines are equally strong.
class StyledOutline : public Outline {
public:
    static inline Vector2 Distance = UIControlUtilitys::sOutlineDist;  // developers may change it

    void OnWake() override { SetEffectDistance(Distance); }
    void OnGrown() override { SetDefaultData(); }
    void SetDefaultData() {
        SetEffectDistance(Distance);
        SetUsesGraphicAlpha(false);
    }
};

// Reports press and release, and can be a toggle that changes at each release. Nobody uses it yet.
class EnchancedButton : public Button {
public:
    SafeAction<> OnButtonDown, OnButtonUp;
    SafeAction<bool> OnToggleButtonStateChanged;

    EnchancedButton* ToggleButton(bool isToggle) {
        mToggle = isToggle;
        return this;
    }
    void SetToggleButtonChecked(bool isChecked);  // notifies even if nothing changes
    void RemoveAllListener();

    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;

private:
    bool mToggle = false, mToggleChecked = false;
};

// Another click sound for one styled button.
class ButtonAudioOverride : public Component {
public:
    enum class Type { Mute = 0, Exit = 1, Tab = 2, Bag = 3 };
    friend ENUM_NAMES(Type, Mute, Exit, Tab, Bag);

    Type ButtonOverrideType = Type::Mute;
    std::string GetAudioAssetName() const;
    void ListFields(Fields& f) override { f("type", ButtonOverrideType); }
};
