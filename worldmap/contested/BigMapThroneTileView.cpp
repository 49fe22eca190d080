/*
 * Fills the pop-up of a contested building and offers derived pop-ups ready groups of buttons.
 * ShowTile() also starts a check that runs each second. When the state or the holder is no longer
 * what was shown, the check closes the pop-up and opens a new one, so buttons needn't be changed
 * in place.
 */
#include "worldmap/contested/BigMapThroneTileView.h"

#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/contested/ContestedTile.h"
#include "worldmap/core/tiles/TileKinds.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using namespace TileDetailViewHelper;

void BigMapThroneTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details", mDetails);
    node("Details/Player/Title", mPlayerTitleText);
    node("Details/Player/Value", mPlayerNameText);
    node("Details/Alliance/Title", mAllianceTitleText);
    node("Details/Alliance/Value", mAllianceNameText);
}

void BigMapThroneTileView::ShowTile(const Ref<HaveOwnerTileModel>& model, const std::string& title) {
    AttachTo(model, title);
    mTemplate->SetShareInfo(title);
    mPlayerNameText->SetText(model->HasOwner() ? AsTyped(model->OwnerName) : "~");
    mAllianceNameText->SetText(model->HasAlliance() ? AsTyped(model->AllianceName) : "~");
    FollowTile(model);
}

// When a war begins or the holder changes, it opens again with the right buttons.
void BigMapThroneTileView::FollowTile(const Ref<HaveOwnerTileModel>& model) {
    // The tuple holds copies, so the one kept as shownState stays as it was while the model
    // changes. The end time isn't part of it: a moved end alone doesn't reopen the pop-up.
    const auto currentState = [model] {
        const IContestedTile& building = *model->As<IContestedTile>();
        return std::tuple(building.State().Title, building.IsShielded(), model->TileOwnerType, model->OwnerName);
    };
    const auto follow = [this, model, currentState, shownState = currentState()] {
        // Not while another alert lies over it.
        if (currentState() == shownState || UIManager::AlertViewManager().PeakTop() != Alert()) return;
        // A reference of its own, because CloseAlert() may end the timer and destroy this lambda
        // together with the `model` that it captured.
        const Ref<BaseTileModel> tile = model;
        CloseAlert();
        TileKind::Of(tile->TileType).Open(tile);
    };
    Timer::Every(1, {this, follow}).AddTo(Disposables());
}

// `addButtons` runs before this function returns and may capture locals by reference. `showInfo`
// is kept by a button and must capture by value. It may be empty, but `addButtons` may not.
void BigMapThroneTileView::ResetButtons(Callback<> showInfo, Callback<> addButtons) {
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField()) {
        if (showInfo) AddInfo(showInfo);
        return;
    }
    addButtons();
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

void BigMapThroneTileView::AddInfo(Callback<> showInfo) {
    AddAction("110076", [this, showInfo] {  // "Info"
        showInfo();
        CloseAlert();
    });
}

void BigMapThroneTileView::AddAttack() {
    AddAction("108607", ShowMarchView);      // "Attack"
    AddAction("108726", ShowMassMarchView);  // "Rally"
}

// The same two actions as in AddAttack(); only the captions differ.
void BigMapThroneTileView::AddReinforcement() {
    AddAction("133169", ShowMarchView);      // "Reinforce"
    AddAction("110067", ShowMassMarchView);  // "Rally", too, but to reinforce
}

// An own building gets "Reinforce", "Rally" and "Troops", an ally's only the first two. An enemy's
// gets "Attack", "Rally" and "Scout"; an empty one loses "Scout" unless `canScoutEmpty` is set.
void BigMapThroneTileView::AddWarButtons(EnumTileOwnerType owner, bool canScoutEmpty) {
    using enum EnumTileOwnerType;
    if (owner == PlayerSelf || owner == PlayerAlliance)
        AddReinforcement();
    else
        AddAttack();
    if (owner == PlayerSelf) AddAction("108724", ShowOccupiedTroopInfo);                                     // "Troops"
    if (owner == PlayerOther || (owner == PlayerNone && canScoutEmpty)) AddAction("108722", ShowScoutView);  // "Scout"
}
