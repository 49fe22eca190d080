/*
 * Lays out the bars of the main screen for a phone or a tablet and keeps them in step with what is
 * shown. OnBind has to come first, as it collects the nodes that the rest moves. Begin then
 * remembers the chat's own place and fits the screen once, and OnFrame repeats the checks. Two
 * remembered flags keep the scaling and the hiding to the frames in which something changes.
 */
#include "ui/main/MainScreenFit.h"

#include "app/platform/PlatformHelper.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/ui/Canvas.h"
#include "ui/ViewParts.h"
#include "ui/style/TabletScale.h"

namespace {

using Fragment = EnumUIMainFragment;

// What lies over the city and the map, above the quests.
constexpr const char* aroundTheCity[] = {"LeftTop", "RightTop", "Footer/LeftAndRightAnchor"};

constexpr Fragment bottomButtons[] = {Fragment::WorldEnter, Fragment::HomeEnter, Fragment::TDEnter, Fragment::Alliance,
                                      Fragment::More};

// Where the parts of the screen stand, as they are anchored. A tablet's screen is less high.
struct ScreenFit {
    float Scale, ButtonsY, ColumnsY, QuestsY;
};
constexpr ScreenFit phoneFit{1, 42, 0, 84}, tabletFit{TabletScale, 32, -40, 44};
constexpr Vector2 tabletChatPlace{0, -30}, tabletChatSize{790, 68};  // on a phone it stands as its template says

// The upper edge of a column's buttons, in the world. Hidden ones leave no gap.
float TopOfShown(Ptr<Node> column) {
    // Starts from the column's lower edge, which is also the result when none of its buttons is
    // shown.
    float top = UIControlUtilitys::WorldRect(column).y;
    for (const Ref<Node>& child : column->Children())
        if (child->IsActive()) top = std::max(top, UIControlUtilitys::WorldRect(child).YMax());
    return top;
}

}  // namespace

void MainScreenFit::OnBind(Binder& node, const OrderedMap<Fragment, Ref<Node>>& hosts) {
    for (Fragment button : bottomButtons) mBottomButtons.push_back(hosts.Get(button));
    for (const char* path : aroundTheCity) node(path, mAroundTheCity.emplace_back());
    node("MainControlNode/BelowMenu/SprBottomMenuBG", mBottomMenuBackground);
    node("Footer/Quests", mQuests);
    node("Footer/LeftAndRightAnchor/LeftDown", mLeftDown);
    node("Footer/LeftAndRightAnchor/RightDown", mRightDown);
    node("LeftTop/FuncIconList", mEntries);
    node("RightTop", mRightTop);
    node("TopCenter", mTopCenter);
}

void MainScreenFit::Begin(Ptr<IMainUIProperty> chat) {
    mChat = chat;
    // The place and size are read before FitScreen, which overwrites them on a tablet. ScaleFor
    // needs them to go back to the phone's layout.
    if (mChat) {
        mChatPlace = mChat->GetPosition();
        mChatSize = mChat->GetSize();
    }
    FitScreen();
}

void MainScreenFit::OnFrame() {
    FitScreen();
    FitEventIcons();
    MakeRoomForMenu();
}

bool MainScreenFit::ShowsBuildingMenu() {
    const Ptr<BuildingSystem> buildings = Systems().Building();
    const Ptr<BuildingLogic> selected = buildings ? buildings->InputMgr().SelectedBuilding() : nullptr;
    // No building system, no selection or a selection without a menu all count as no menu.
    return selected && selected->Huds.HasHud(HomeBuildingHudType::Body_Menu);
}

// Hides what would cover the buttons around a building.
void MainScreenFit::MakeRoomForMenu() {
    const bool hasMenu = ShowsBuildingMenu();
    if (std::exchange(mHasMadeRoom, hasMenu) == hasMenu) return;
    for (const Ref<AlphaGroup>& piece : mAroundTheCity) {
        // Only the alpha and the hits change. The nodes stay active, so TopOfShown goes on
        // measuring the same buttons while they can't be seen.
        piece->SetAlpha(hasMenu ? 0 : 1);
        piece->SetTakesHits(!hasMenu);
    }
}

// A window may change its shape at any time.
void MainScreenFit::FitScreen() {
    const bool isTablet = PlatformHelper::IsTablet();
    // The flag starts as false, so a phone keeps its template's layout at first. phoneFit is
    // applied only when a tablet's layout has to be undone.
    if (std::exchange(mIsForTablet, isTablet) != isTablet) ScaleFor(isTablet);
}

// They reach down to the buttons at the lower right.
void MainScreenFit::FitEventIcons() {
    constexpr float gap = 8;
    // The distance is measured in the world but the height is set in the node's own units, hence
    // the division. With 1000 between the two edges and a scale of 0.8 the height is 1000 / 0.8 -
    // 8 = 1242.
    const float height = (mRightTop->Position().y - TopOfShown(mRightDown)) / mRightTop->Scale().y - gap;
    // Differences of up to one unit are left alone, so that small deviations don't set the height
    // again each frame.
    if (std::abs(mRightTop->Size().y - height) > 1) mRightTop->SetHeight(height);
}

void MainScreenFit::ScaleFor(bool isTablet) {
    const ScreenFit& fit = isTablet ? tabletFit : phoneFit;
    const Vector3 scale{fit.Scale, fit.Scale, 1};
    mBottomMenuBackground->SetLocalScale({1, fit.Scale, 1});
    for (const Ref<Node>& button : mBottomButtons) {
        button->SetLocalScale(scale);
        // Only the height is set here. The place across the screen comes from the anchors that
        // SpreadBottomButtons gives.
        button->SetAnchoredPosition({button->AnchoredPosition().x, fit.ButtonsY});
    }
    if (mChat) {
        mChat->Root()->SetLocalScale(scale);
        mChat->SetPosition(isTablet ? tabletChatPlace : mChatPlace);
        mChat->SetSize(isTablet ? tabletChatSize : mChatSize);
    }
    for (const Ref<Node>& column : {mLeftDown, mRightDown}) column->SetAnchoredPosition({0, fit.ColumnsY});
    mQuests->SetAnchoredPosition({0, fit.QuestsY});
    for (const Ref<Node>& group : {mQuests, mLeftDown, mRightDown, mEntries, mRightTop, mTopCenter})
        group->SetLocalScale(scale);
}

void MainScreenFit::SpreadBottomButtons() {
    RefList<Node> buttons;
    for (const Ref<Node>& button : mBottomButtons)
        if (button->IsActive()) buttons.push_back(button);
    for (size_t i = 0; i < buttons.size(); ++i) {
        // Each shown button is centred in an equal share of the width: four of them stand at
        // 0.125, 0.375, 0.625 and 0.875. With none shown the loop doesn't run, so nothing is
        // divided by zero.
        const Vector2 anchor{(static_cast<float>(i) + 0.5f) / static_cast<float>(buttons.size()),
                             buttons[i]->AnchorMin().y};
        buttons[i]->SetAnchors(anchor, anchor);
    }
}
