#include "ui/style/StyledToggleButton.h"

#include <algorithm>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/lists/PageTurn.h"

namespace {
constexpr Vector2 grownTabs{600, 72};

// If a title is too long for an equal share of the row, each tab gets the width that its title needs, so that all
// titles keep the same font size. This runs after the row has placed the tabs.
class TabTitlesRoom : public LayoutGroup {
public:
    void PlaceChildren(int axis) override {
        if (axis == 1) return;
        constexpr float margins = 20;
        std::vector<float> needs;
        float needed = 0, room = 0;
        bool isTight = false;
        for (const Ref<Node>& child : Children()) {
            const Ptr<StyledToggleButton> tab = child->Get<StyledToggleButton>();
            if (!tab || !tab->TextComponent()) return;
            needs.push_back(tab->TextComponent()->PreferredWidth() + margins);
            needed += needs.back();
            room += child->Size().x;
            isTight |= needs.back() > child->Size().x;
        }
        if (!isTight) return;
        const float spare = std::max(room - needed, 0.0f) / static_cast<float>(needs.size());
        float offset = 0;
        for (size_t i = 0; i < needs.size(); ++i) {
            const float width = needs[i] * std::min(room / needed, 1.0f) + spare;
            PlaceChild(Children()[i], 0, offset, width);
            offset += width + GetNode()->Get<StyledTabView>()->Spacing;
        }
    }
};
}  // namespace

// ---- toggle ----

void StyledToggleButton::SetIsOn(bool value) {
    IToggleButtonGroup* group = mGroup ? dynamic_cast<IToggleButtonGroup*>(mGroup.Raw()) : nullptr;
    if (group && !group->CheckToggleOn(this, value)) return;
    Set(value);
}

void StyledToggleButton::Set(bool value) {
    if (value != mIsOn) Set(value, true);
}

void StyledToggleButton::Set(bool value, bool sendCallback) {
    mIsOn = value;
    PlayEffect();
    if (sendCallback) onValueChanged.Invoke(this);
}

void StyledToggleButton::SetToggleGroup(Ptr<Component> group) { mGroup = group; }

void StyledToggleButton::PlayEffect() {
    Ptr<const ButtonStyle> style = CurrentStyle();
    if (!style) return;
    if (mIsOn)
        ShowLook(style->DisabledBG, style->DisabledTextStyle);
    else
        ShowLook(nullptr, NoTextStyle);
}

// IsOn() is about the component, isOn() about the button.
void StyledToggleButton::OnPointerClick(PointerEvent* event) {
    if (!IsOn() || !IsInteractable()) return;
    SetIsOn(!mIsOn);
}

void StyledToggleButton::ListFields(Fields& f) {
    StyledButton::ListFields(f);
    f("isOn", mIsOn)("group", mGroup)("valueChanged", onValueChanged);
}

// ---- tabs ----

Ptr<StyledToggleButton> StyledTabView::SelectedTab() const {
    return Has(mSelectedIndex) ? Ptr<StyledToggleButton>(mToggles[mSelectedIndex]) : nullptr;
}

void StyledTabView::InitTabs(const std::vector<std::string>& tabs, int32_t initSelected) {
    mToggles = GetNode()->GetAllBelow<StyledToggleButton>(/*inactiveToo=*/true);
    while (mToggles.size() > tabs.size()) RemoveTab(static_cast<int32_t>(mToggles.size()) - 1);
    mSelectedIndex = -1;
    if (mTabLayout == TabLayout::Horizontal && !GetNode()->Get<TabTitlesRoom>()) GetNode()->Add<TabTitlesRoom>();
    for (size_t i = 0; i < tabs.size(); ++i) {
        if (i == mToggles.size()) mToggles.push_back(CreateTab());
        const Ref<StyledToggleButton>& tab = mToggles[i];
        const bool selected = static_cast<int32_t>(i) == initSelected;
        if (selected) mSelectedIndex = initSelected;
        tab->SetActive(true);
        tab->SetStyle(mTabStyle);
        tab->Set(selected, false);
        tab->SetToggleGroup(this);
        tab->SetButtonText(tabs[i]);
        if (tab->TextComponent()) tab->TextComponent()->GetNode()->SetOffsets({8, 8}, {-8, -4});
    }
}

void StyledTabView::ResetTabs() {
    mSelectedIndex = -1;
    for (const Ref<StyledToggleButton>& tab : mToggles) {
        tab->Set(false, false);
        tab->SetToggleGroup(this);
    }
}

Ptr<StyledToggleButton> StyledTabView::CreateTab() {
    return UIControlUtilitys::CreateStyledToggleButtonFor(GetNode(), mTabStyle);
}

int32_t StyledTabView::AddTab(const std::string& text) {
    Ptr<StyledToggleButton> tab = CreateTab();
    mToggles.push_back(tab);
    tab->SetButtonText(text);
    tab->SetToggleGroup(this);
    return static_cast<int32_t>(mToggles.size()) - 1;
}

void StyledTabView::RemoveTab(int32_t index) {
    if (!Has(index)) return;
    Ref<StyledToggleButton> tab = mToggles[index];
    mToggles.erase(mToggles.begin() + index);
    if (mSelectedIndex == index)
        mSelectedIndex = -1;
    else if (mSelectedIndex > index)
        --mSelectedIndex;
    tab->SetToggleGroup(nullptr);
    Destroy(tab->GetNode());
    ::Layout::Rebuild(GetNode());  // at once, so that callers find the others at their new places
}

void StyledTabView::SetTabActive(int32_t index, bool active) {
    if (Has(index)) mToggles[index]->SetActive(active);
}

void StyledTabView::SetTab(int32_t index, const std::string& text) { mToggles.at(index)->SetButtonText(text); }

void StyledTabView::SetRedPoint(int32_t index, bool shown) {
    constexpr const char* name = "RedPoint";
    constexpr float side = 24;
    if (!Has(index)) return;
    Ref<Node> point = mToggles[index]->GetNode()->Find(name);
    if (!point && shown) {
        point = UIControlUtilitys::CreateUIObject(name, mToggles[index]->GetNode());
        point->SetAnchors({1, 1}, {1, 1});
        point->SetAnchoredPosition({-side / 2, -side / 2});
        point->SetSize({side, side});
        const Ptr<AdvancedImage> image = point->Add<AdvancedImage>();
        image->SetSprite(SpriteCollectionManager::GetSprite("badge_red"));
        image->SetType(ImageType::Simple);
        image->SetHitTarget(false);
    }
    if (point) point->SetActive(shown);
}

void StyledTabView::Select(int32_t index, bool force) {
    if (!Has(index)) return Log::Error("StyledTabView:: Select() called error!!, index out of range.");
    if (force)
        SetSelectTab(index, /*sendCallback=*/true);
    else
        mToggles[index]->SetIsOn(true);
}

void StyledTabView::SetSelectTab(int32_t index, bool sendCallback) {
    constexpr int32_t none = -1;
    if (index != none && !Has(index))
        return Log::Error("StyledTabView:: SetSelectTab() called error!!, index out of range.");
    const PageTurn turn(std::exchange(mSelectedIndex, index) != index);
    for (size_t i = 0; i < mToggles.size(); ++i) mToggles[i]->Set(static_cast<int32_t>(i) == index, false);
    if (sendCallback) onTabChanged.Invoke(mSelectedIndex);
}

void StyledTabView::SetStyle(ButtonStyleEnum styleType, bool force) {
    if (!force && styleType == mTabStyle) return;
    mTabStyle = styleType;
    for (const Ref<StyledToggleButton>& tab : mToggles) tab->SetStyle(styleType);
}

bool StyledTabView::CheckToggleOn(Ptr<StyledToggleButton> sender, bool setValue) {
    if (setValue ? sender->isOn() : !allowSwitchOff) return false;
    auto found = std::find(mToggles.begin(), mToggles.end(), Ref<StyledToggleButton>(sender));
    const int32_t index = found == mToggles.end() ? -1 : static_cast<int32_t>(found - mToggles.begin());
    if (index >= 0 && PreToggleOnCheck && !PreToggleOnCheck(index)) return false;
    mSelectedIndex = setValue ? index : -1;
    for (const Ref<StyledToggleButton>& tab : mToggles)
        if (!setValue || tab != Ref<StyledToggleButton>(sender)) tab->Set(false, false);
    const PageTurn turn;
    onTabChanged.Invoke(mSelectedIndex);
    return true;
}

void StyledTabView::OnWake() {
    LinearLayout::OnWake();
    if (!mToggles.empty()) return;
    mToggles = GetNode()->GetAllBelow<StyledToggleButton>();
    if (mToggles.empty()) return;
    SetStyle(mTabStyle, /*force=*/true);
    ResetTabs();
}

void StyledTabView::OnGrown() { GrowSize(this, grownTabs); }

void StyledTabView::ListFields(Fields& f) {
    LinearLayout::ListFields(f);
    f("tabStyle", mTabStyle)("tabLayout", mTabLayout)("allowSwitchOff", allowSwitchOff)("tabChanged", onTabChanged);
}
