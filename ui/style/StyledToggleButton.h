#pragma once
// A button that is on or off, and tabs made of them. When it is on, it has its style's disabled look.

#include "engine/ui/layout/Layout.h"
#include "ui/style/StyledButton.h"

class StyledToggleButton;

// Asked before a member changes; false leaves it as it is. After true the member sets itself (SetIsOn).
class IToggleButtonGroup {
public:
    virtual bool CheckToggleOn(Ptr<StyledToggleButton> button, bool setValue) = 0;

protected:
    ~IToggleButtonGroup() = default;
};

class StyledToggleButton : public StyledButton {
public:
    SafeAction<Ref<StyledToggleButton>> onValueChanged;

    bool isOn() const { return mIsOn; }
    void SetIsOn(bool value);                   // like a press: the group may refuse
    void Set(bool value);                       // without asking the group
    void Set(bool value, bool sendCallback);    // also refreshes the look if nothing changes
    void SetToggleGroup(Ptr<Component> group);  // one that is an IToggleButtonGroup

    void OnStart() override {
        StyledButton::OnStart();
        ShowState();
    }
    void OnAnimated() override { ShowState(); }
    void OnPointerClick(PointerEvent* event) override;
    // Its look only shows whether it is on.
    void OnPointerDown(PointerEvent*) override {}
    void OnPointerUp(PointerEvent*) override {}
    void OnPointerEnter(PointerEvent*) override {}
    void OnPointerExit(PointerEvent*) override {}
    void ListFields(Fields& f) override;

protected:
    void OnStateChanged(ControlState) override { ShowState(); }

private:
    void ShowState();

    bool mIsOn = false;
    Ref<Component> mGroup;
};

enum class TabLayout { Horizontal, Vertical };
ENUM_NAMES(TabLayout, Horizontal, Vertical)

// A row or column of tabs, of which one is selected, or none.
class StyledTabView : public LinearLayout, public IToggleButtonGroup {
public:
    SafeAction<int32_t> onTabChanged;  // with the selected index, -1 for none
    Function<bool, int32_t> PreToggleOnCheck;
    bool allowSwitchOff = false;

    TabLayout Layout() const { return mTabLayout; }
    int32_t SelectedIndex() const { return mSelectedIndex; }
    Ptr<StyledToggleButton> SelectedTab() const;  // only tests call it
    size_t TabCount() const { return mToggles.size(); }

    // Creates a tab for each title, without callbacks.
    void InitTabs(const std::vector<std::string>& tabs, int32_t initSelected = 0);
    void ResetTabs();                         // none is selected; the tabs stay
    int32_t AddTab(const std::string& text);  // nobody calls it yet
    void RemoveTab(int32_t index);
    void SetTabActive(int32_t index, bool active);  // shows or hides it: Select chooses one
    void SetTab(int32_t index, const std::string& text);
    void SetRedPoint(int32_t index, bool shown);  // something waits there
    Ptr<StyledText> GetTabTextComponent(int32_t index) const { return mToggles.at(index)->TextComponent(); }
    void Select(int32_t index, bool force = false);  // force: calls back even if it is selected already
    void SetSelectTab(int32_t index, bool sendCallback);
    void SetStyle(ButtonStyleEnum styleType, bool force = false);

    bool CheckToggleOn(Ptr<StyledToggleButton> sender, bool setValue) override;

    void CalculateSizes(int axis) override { CalculateAlong(axis, mTabLayout == TabLayout::Vertical); }
    void PlaceChildren(int axis) override { PlaceAlong(axis, mTabLayout == TabLayout::Vertical); }
    void OnWake() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

private:
    Ptr<StyledToggleButton> CreateTab();
    bool Has(int32_t index) const { return index >= 0 && static_cast<size_t>(index) < mToggles.size(); }

    std::vector<Ref<StyledToggleButton>> mToggles;
    ButtonStyleEnum mTabStyle = ButtonStyleEnum::LargeTab;
    TabLayout mTabLayout = TabLayout::Horizontal;
    int32_t mSelectedIndex = 0;
};
