// Tabs: a row or column of buttons of which one is on.

#include <algorithm>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/lists/PageTurn.h"
#include "ui/style/StyledToggleButton.h"

namespace {
// Listeners of onTabChanged get this too, when the selected tab is switched off.
constexpr int32_t noTab = -1;
constexpr Vector2 grownTabs{600, 72};

// If a title is too long for an equal share of the row, each tab gets the width that its title needs, so that all
// titles keep the same font size. This runs after the row has placed the tabs.
class TabTitlesRoom : public LayoutGroup {
public:
    // Compares the width that each title needs with the width that the row gave its tab. One title
    // that doesn't fit is enough to place all tabs anew; otherwise the row's placement stays.
    void PlaceChildren(int axis) override {
        if (axis == 1) return;
        constexpr float margins = 20, least = 72;  // a finger's
        std::vector<float> titleWidths;
        float neededWidth = 0, rowWidth = 0;
        bool isTitleTooLong = false;
        for (const Ref<Node>& child : Children()) {
            const Ptr<StyledToggleButton> tab = child->Get<StyledToggleButton>();
            // A child that is no tab, or a tab without a label, has no title to measure. Nothing
            // has been moved yet at this point, so the row stays as it was.
            if (!tab || !tab->TextComponent()) return;
            const float titleWidth = std::max(tab->TextComponent()->PreferredWidth() + margins, least);
            titleWidths.push_back(titleWidth);
            neededWidth += titleWidth;
            // Adds up the tabs alone, without the gaps between them; PlaceTabs puts those back in.
            rowWidth += child->Size().x;
            isTitleTooLong |= titleWidth > child->Size().x;
        }
        if (isTitleTooLong) PlaceTabs(titleWidths, neededWidth, rowWidth);
    }

private:
    // Shares out what is left over, or shrinks in proportion. In a row of 600, titles that need
    // 250, 100 and 100 leave 150, so each tab gets 50 more: 300, 150 and 150. Needs of 400, 200
    // and 200 are multiplied by 0.75, which gives the same widths. There must be at least one
    // title, as the spare width is divided by their number.
    void PlaceTabs(const std::vector<float>& titleWidths, float neededWidth, float rowWidth) {
        const float shrinking = std::min(rowWidth / neededWidth, 1.0f);
        const float spareWidth = std::max(rowWidth - neededWidth, 0.0f) / static_cast<float>(titleWidths.size());
        float offset = 0;
        for (size_t i = 0; i < titleWidths.size(); ++i) {
            const float width = titleWidths[i] * shrinking + spareWidth;
            PlaceChild(Children()[i], 0, offset, width);
            offset += width + GetNode()->Get<StyledTabView>()->Spacing;
        }
    }
};

Ref<Node> MakeRedPoint(const char* name, Ptr<Node> tab) {
    constexpr float side = 24;
    Ref<Node> point = UIControlUtilitys::CreateUIObject(name, tab);
    point->SetAnchors({1, 1}, {1, 1});
    // Moved inwards from the tab's corner by half its side.
    point->SetAnchoredPosition({-side / 2, -side / 2});
    point->SetSize({side, side});
    const Ptr<AdvancedImage> image = point->Add<AdvancedImage>();
    image->SetSprite(SpriteCollectionManager::GetSprite("badge_red"));
    image->SetType(ImageType::Simple);
    // Otherwise the point would catch taps meant for the tab beneath it.
    image->SetHitTarget(false);
    return point;
}

}  // namespace

Ptr<StyledToggleButton> StyledTabView::SelectedTab() const {
    return Has(mSelectedIndex) ? Ptr<StyledToggleButton>(mToggles[mSelectedIndex]) : nullptr;
}

// Uses the tabs already below this node, also inactive ones, removes surplus ones from the end and
// makes those that are missing. Listeners aren't told of the initial selection.
void StyledTabView::InitTabs(const std::vector<std::string>& tabs, int32_t initSelected) {
    mToggles = GetNode()->GetAllBelow<StyledToggleButton>(/*inactiveToo=*/true);
    while (mToggles.size() > tabs.size()) RemoveTab(static_cast<int32_t>(mToggles.size()) - 1);
    // Reset after the removals, as RemoveTab still adjusts the old index.
    mSelectedIndex = noTab;
    if (mTabLayout == TabLayout::Horizontal && !GetNode()->Get<TabTitlesRoom>()) GetNode()->Add<TabTitlesRoom>();
    for (size_t i = 0; i < tabs.size(); ++i) {
        if (i == mToggles.size()) mToggles.push_back(CreateTab());
        const Ref<StyledToggleButton>& tab = mToggles[i];
        const bool selected = static_cast<int32_t>(i) == initSelected;
        // Set just when a tab has that index: with two tabs, an initSelected of 5 leaves none
        // selected.
        if (selected) mSelectedIndex = initSelected;
        tab->SetActive(true);
        tab->SetStyle(mTabStyle);
        // Done silently, and before the tab gets its group.
        tab->Set(selected, /*sendCallback=*/false);
        tab->SetToggleGroup(this);
        tab->SetButtonText(tabs[i]);
        // A tab's label has smaller margins above and below than that of a plain button. A style
        // that hides texts leaves no label to place.
        if (tab->TextComponent()) tab->TextComponent()->GetNode()->SetOffsets({8, 8}, {-8, -4});
    }
}

// Switches the tabs off without telling the listeners, and makes sure that each belongs to this
// group.
void StyledTabView::ResetTabs() {
    mSelectedIndex = noTab;
    for (const Ref<StyledToggleButton>& tab : mToggles) {
        tab->Set(false, /*sendCallback=*/false);
        tab->SetToggleGroup(this);
    }
}

Ptr<StyledToggleButton> StyledTabView::CreateTab() {
    return UIControlUtilitys::CreateStyledToggleButtonFor(GetNode(), mTabStyle);
}

// Gives the index of the new tab, which is the last one. The selection stays as it is.
int32_t StyledTabView::AddTab(const std::string& text) {
    Ptr<StyledToggleButton> tab = CreateTab();
    mToggles.push_back(tab);
    tab->SetButtonText(text);
    tab->SetToggleGroup(this);
    return static_cast<int32_t>(mToggles.size()) - 1;
}

// Listeners aren't told, even if the selected tab goes. An index out of range is ignored.
void StyledTabView::RemoveTab(int32_t index) {
    if (!Has(index)) return;
    // Keeps hold of the tab, which is still needed after it has left the list.
    Ref<StyledToggleButton> tab = mToggles[index];
    mToggles.erase(mToggles.begin() + index);
    // The later tabs move up by one: with tab 2 selected, removing tab 0 makes the selected index
    // 1, and removing tab 2 itself leaves none.
    if (mSelectedIndex == index)
        mSelectedIndex = noTab;
    else if (mSelectedIndex > index)
        --mSelectedIndex;
    tab->SetToggleGroup(nullptr);
    Destroy(tab->GetNode());
    ::Layout::Rebuild(GetNode());  // at once, so that callers find the others at their new places
}

// A hidden tab keeps its index, so the others needn't be counted anew.
void StyledTabView::SetTabActive(int32_t index, bool active) {
    if (Has(index)) mToggles[index]->SetActive(active);
}

// Unlike its neighbours, this one throws std::out_of_range for a wrong index.
void StyledTabView::SetTab(int32_t index, const std::string& text) { mToggles.at(index)->SetButtonText(text); }

void StyledTabView::SetRedPoint(int32_t index, bool shown) {
    constexpr const char* name = "RedPoint";
    if (!Has(index)) return;
    const Ptr<Node> tab = mToggles[index]->GetNode();
    Ref<Node> point = tab->Find(name);
    // Made when it is first shown, and from then on just shown or hidden.
    if (!point && shown) point = MakeRedPoint(name, tab);
    if (point) point->SetActive(shown);
}

// Unforced, the tab is switched on as by a tap, so one that is already on changes nothing. Forced,
// PreToggleOnCheck isn't asked, and the listeners are told even if the tab was selected before.
void StyledTabView::Select(int32_t index, bool force) {
    if (!Has(index)) return Log::Error("StyledTabView:: Select() called error!!, index out of range.");
    if (force)
        SetSelectTab(index, /*sendCallback=*/true);
    else
        mToggles[index]->SetIsOn(true);
}

// Also takes noTab, which switches all tabs off.
void StyledTabView::SetSelectTab(int32_t index, bool sendCallback) {
    if (index != noTab && !Has(index))
        return Log::Error("StyledTabView:: SetSelectTab() called error!!, index out of range.");
    // Stores the new index and at the same time finds out whether it differs from the old one. The
    // object lives to the end of the method and so spans the call of the listeners.
    const PageTurn turn(std::exchange(mSelectedIndex, index) != index);
    for (size_t i = 0; i < mToggles.size(); ++i)
        mToggles[i]->Set(static_cast<int32_t>(i) == index, /*sendCallback=*/false);
    if (sendCallback) onTabChanged.Invoke(mSelectedIndex);
}

// OnWake needs force: its tabs come from a template and may not have this style, although
// mTabStyle itself hasn't changed.
void StyledTabView::SetStyle(ButtonStyleEnum styleType, bool force) {
    if (!force && styleType == mTabStyle) return;
    mTabStyle = styleType;
    for (const Ref<StyledToggleButton>& tab : mToggles) tab->SetStyle(styleType);
}

// Decides whether a tab may change, and brings the group in line if so. A tab that is on can be
// switched off just with allowSwitchOff; false means that nothing was changed and nobody told.
bool StyledTabView::CheckToggleOn(Ptr<StyledToggleButton> sender, bool setValue) {
    const bool canChange = setValue ? !sender->isOn() : allowSwitchOff;
    if (!canChange) return false;
    const Ref<StyledToggleButton> changing = sender;
    const auto found = std::ranges::find(mToggles, changing);
    const int32_t index = found == mToggles.end() ? noTab : static_cast<int32_t>(found - mToggles.begin());
    if (index != noTab && PreToggleOnCheck && !PreToggleOnCheck(index)) return false;
    // Set before the listeners run, so that they already find the new selection.
    mSelectedIndex = setValue ? index : noTab;
    // When switching on, the sender itself is left out; when switching off, it is set here like
    // the others.
    for (const Ref<StyledToggleButton>& tab : mToggles)
        if (!setValue || tab != changing) tab->Set(false, /*sendCallback=*/false);
    const PageTurn turn;
    onTabChanged.Invoke(mSelectedIndex);
    return true;
}

void StyledTabView::OnWake() {
    LinearLayout::OnWake();
    // InitTabs may have run before waking; its tabs and selection must stay.
    if (!mToggles.empty()) return;
    mToggles = GetNode()->GetAllBelow<StyledToggleButton>(/*inactiveToo=*/true);  // children wake after this one
    if (mToggles.empty()) return;
    SetStyle(mTabStyle, /*force=*/true);
    // Tabs from a template start with none selected, whatever the template says.
    ResetTabs();
}

void StyledTabView::OnGrown() { GrowSize(this, grownTabs); }

void StyledTabView::ListFields(Fields& f) {
    LinearLayout::ListFields(f);
    // Neither the tabs nor the selected index are listed: a copy finds its own tabs when it wakes.
    f("tabStyle", mTabStyle)("tabLayout", mTabLayout)("allowSwitchOff", allowSwitchOff)("tabChanged", onTabChanged);
}
