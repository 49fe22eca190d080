/*
 * Shows the pop-ups for a tapped fortress, mine or super weapon and starts what the player picks
 * there. Open creates the view, stores the typed model and passes it to ShowBuilding, which draws
 * the title, info line and buttons from what the tile already holds and then requests the detail.
 * The reply leads to ShowDetail, which draws them again and starts a one-second refresh of the
 * info line. ResetButtons is where the buildings differ; it runs once before the reply and again
 * after it, so it has to begin with an empty button list.
 */
#include "worldmap/territory/TerritoryTileViews.h"

#include "alliance/core/AllianceCommon.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/territory/TerritoryDetailAdapters.h"

using namespace TileDetailViewHelper;

namespace {
namespace Popups {

using enum EnumAreaState;
using Colour = EnumTextStyleColorOverride;

// Looks for a march of the player's own at this location in the state Occupy; one that is still on
// its way there doesn't count.
bool StandsThere(const BaseTileModel& tile) {
    return bool(tile.ParentSystem.MarchController().GetMyMarchQueneEntry(tile.LocationId, EnumMarchState::StateOccupy));
}

// A mine that stands shows what it holds; all else, how long it can be defended. The New Year's mine stands at once.
bool ShowsQuantity(const AllianceBuildingTileModel& building) {
    return building.TileType == EnumTileType::NEWYEAR_WISH_FINAL_RESOURCE ||
           (building.TileType == EnumTileType::SuperMine && !building.Area().IsBeingBuilt());
}

// The same state means different things for a quantity and for a defence, so ShowsQuantity is
// asked first. In the state Destroy a finished mine gets no colour override, while a fortress gets
// the warning colour.
Colour ColourOf(const AllianceBuildingTileModel& building) {
    const EnumAreaState state = building.AreaState();
    if (ShowsQuantity(building)) return state == Astate_Destroy ? Colour::None : Colour::Green;
    return state == Astate_UnGarrison || state == Astate_Damaged || state == Astate_Destroy ? Colour::Warning
                                                                                            : Colour::Green;
}

}  // namespace Popups
}  // namespace

// ---- all three ----

void AllianceBuildingTileView::OnBind(Binder& node) {
    // Both labels are optional because one layout lacks them; ShowInfoLine tests for that before
    // it writes.
    TileDetailView::OnBind(node);
    node.Optional("Details/infoNode/infoLabel", mInfoTitle);
    node.Optional("Details/infoNode/infoValue", mInfoValue);
}

// The caller must have stored its own typed reference already, because ResetButtons is virtual and
// reads that one, not mBuilding. The buttons drawn here rest on the tile's present data and may
// change when the detail arrives.
void AllianceBuildingTileView::ShowBuilding(const Ref<AllianceBuildingTileModel>& building) {
    mBuilding = building;
    AttachTo(building, building->Title());
    mTemplate->ShareInfo = Format("{0} {1}{2}:{3}", building->UserNameWithAllianceAsn(), mTemplate->GetServerString(),
                                  building->Location().x, building->Location().y);
    ShowInfoLine();
    ResetButtons();
    SetWaitingVisible(true);
    RequestDetail<AllianceAreaDetailModel>({this, [this](const Ref<AllianceAreaDetailModel>&) { ShowDetail(); }});
}

// The title contains the alliance's abbreviation, so the view is attached again once the reply has
// supplied one. An empty abbreviation doesn't overwrite the one already known. The buttons are
// rebuilt because the reply can change the state, the garrison and the holder they depend on.
void AllianceBuildingTileView::ShowDetail() {
    if (const std::string abbr = mBuilding->Area().AllianceAbbr; !abbr.empty()) mBuilding->AllianceShortName = abbr;
    AttachTo(mBuilding, mBuilding->Title());
    ResetButtons();
    ShowInfoLine();
    // The live figures move on between replies, so the line is redrawn every second. The timer
    // belongs to the view's disposables, which ties its life to the view.
    Timer::Every(1, {this, &AllianceBuildingTileView::ShowInfoLine}).AddTo(Disposables());
}

// Runs before the reply, after it and then on each tick, so it reads the state afresh every time.
// A mine can thus switch from defence to quantity while the pop-up is open. In the state None the
// value stays blank, though the title is still set.
void AllianceBuildingTileView::ShowInfoLine() {
    if (!mInfoValue) return;
    const AreaTileModelComponent& area = mBuilding->Area();
    const bool isMine = Popups::ShowsQuantity(*mBuilding);
    // "Resources left{0}", "Defence{0}"
    mInfoTitle->SetText(Lang::GetString(isMine ? "115382" : "115345", ""));
    mInfoValue->SetText(area.AreaState == EnumAreaState::Astate_None
                            ? ""
                            : Format("{0:N0}", isMine ? area.LiveQuantity() : area.LiveDefence()));
    mInfoValue->SetColorOverride(Popups::ColourOf(*mBuilding));
}

// The adapter type decides what the page shows, so each building passes its own. The template is
// defined in this source file and can be used only by code that sees this definition. The button
// holds its own reference to the building.
template <class Adapter, class Building>
void AllianceBuildingTileView::AddDetailsButton(const Ref<Building>& building) {
    AddAction("115331", [this, building] {  // "Details"
        AllianceWeaponAreaDetailView::Open(Make<Adapter>(building));
        CloseAlert();
    });
}

void AllianceBuildingTileView::ShowAllianceMark() { TileDetailButtonHelper::CheckAddAllianceMark(*this); }

// ---- a fortress ----

void AllianceAreaTileView::Open(const Ref<AllianceAreaTileModel>& model) {
    const auto view = ShowBigMapView<AllianceAreaTileView>();
    // This must come before ShowBuilding, which calls ResetButtons at once, and that dereferences
    // mFortress.
    view->mFortress = model;
    view->ShowBuilding(model);
    PlaySound("outdoor_alliance_base");
}

// Details is offered even when the player looks at another battlefield; everything after it needs
// the current one. A friend's fortress where he has no troops gets no military buttons, and one
// where he has troops gets only Return.
void AllianceAreaTileView::ResetButtons() {
    mButtons->Clear();
    AddDetailsButton<AllianceAreaDetailAdapter>(mFortress);
    if (!IsLookAtCurrentBattleField()) return;
    if (IsTakenByAnAlly()) return;  // there is nothing more to do

    const bool standsThere = Popups::StandsThere(*mFortress);
    if (standsThere) AddAction("108725", SendTroopsBack);  // "Return"
    if (mFortress->IsAlliance()) {
        AddButtonsOfMember();
    } else if (!standsThere && !mFortress->IsFriend()) {
        AddAction("108605", ShowScoutView);      // "Scout"
        AddAction("108607", ShowMarchView);      // "Attack"
        AddAction("108726", ShowMassMarchView);  // "Rally"
    }
    if (User().IsInSelfServer()) ShowAllianceMark();
}

// An ally holds this fortress, which belongs to another alliance.
bool AllianceAreaTileView::IsTakenByAnAlly() const {
    const std::string alliance = Me().AllianceId.Value();
    return mFortress->Area().AlreadySoldier >= 1 && !alliance.empty() && mFortress->AllianceId != alliance &&
           mFortress->OwnerAllianceId == alliance && mFortress->OwnerName != Me().Name.Value();
}

// The first choice is exclusive: Build, or Attack with Rally, or Garrison. Repair and Effects are
// added to it. A finished fortress in the state Damaged gets Garrison, Repair and Effects; one in
// Destroy gets Attack, Rally, Repair and Effects.
void AllianceAreaTileView::AddButtonsOfMember() {
    using enum EnumAreaState;
    const EnumAreaState state = mFortress->AreaState();
    if (state == Astate_None) return;
    if (mFortress->Area().IsBeingBuilt()) {
        AddAction("115332", ShowMarchView_NoAgeisCheck);  // "Build"
    } else if (state == Astate_Destroy) {
        // Enemies are in it and pull it down: his alliance can drive them out.
        AddAction("108607", ShowMarchView);      // "Attack"
        AddAction("108726", ShowMassMarchView);  // "Rally"
    } else {
        AddAction("115333", [this] { Garrison(); });  // "Garrison"
    }
    if (state == Astate_Damaged || state == Astate_FixIng || state == Astate_Destroy)
        AddAction("115334", [this] {  // "Repair"
            AllianceTerritoryRepairView::Open(mFortress);
            CloseAlert();
        });
    AddAction("115370", [this] {  // "Effects"
        const auto territory = Make<TerritoryModel>();
        territory->InitWorldArea(mFortress->TerritoryCount, mFortress->AreaState(), mFortress->Level);
        AllianceTerritoryFunctionView::Open(territory, TerritoryFunctionView_Type::WorldMapAll);
    });
}

void AllianceAreaTileView::Garrison() {
    // The limit counts only when it is above zero. With 50 of 50 soldiers the player gets the
    // message, with 49 of 50 or a limit of 0 the march view opens.
    const AreaTileModelComponent& area = mFortress->Area();
    // "The garrison is full."
    if (area.MaxSoldier > 0 && area.AlreadySoldier >= area.MaxSoldier) return ToastOf("115403");
    ShowMarchView_NoAgeisCheck(*this);
}

// ---- a mine ----

void AllianceAreaMineTileView::Open(const Ref<AllianceAreaMineTileModel>& model) {
    const auto view = ShowBigMapView<AllianceAreaMineTileView>();
    view->mMine = model;
    view->ShowBuilding(model);
    PlayResourceSound(model->ResourceType);
}

// Players outside the alliance see only the effects and, on the current battlefield, the alliance
// mark. For members a state that is neither building nor built leaves out Build, Effects and
// Gather.
void AllianceAreaMineTileView::ResetButtons() {
    using enum EnumAreaState;
    const auto addEffects = [this] { AddAction("115370", [this] { ShowEffects(); }); };  // "Effects"
    mButtons->Clear();
    if (!IsLookAtCurrentBattleField()) return addEffects();
    if (!mMine->IsAlliance()) {
        addEffects();
        return ShowAllianceMark();
    }
    const EnumAreaState state = mMine->AreaState();
    // A mine in the state Destroy is being gathered.
    const bool isBuilt = state == Astate_UnGarrison || state == Astate_Damaged || state == Astate_Destroy;
    const bool isBeingBuilt = mMine->Area().IsBeingBuilt();
    AddDetailsButton<AllianceAreaMineDetailAdapter>(mMine);
    if (isBeingBuilt)
        AddAction("115332", [this] {  // "Build"
            // The level is tested on the tap, not when the button is made, so a player whose city
            // is too small learns what he needs.
            if (CheckCityLevel()) ShowMarchView(*this);
        });
    if (isBeingBuilt || isBuilt) addEffects();
    // Return takes the place of Gather, so a player whose troops are already in the mine isn't
    // offered a second march.
    if (Popups::StandsThere(*mMine))
        AddAction("108725", SendTroopsBack);  // "Return"
    else if (isBuilt)
        AddAction("115386", [this] { Gather(); });  // "Gather"
    ShowAllianceMark();
}

// With level 10 needed, level 9 brings up the alert and returns false, while level 10 passes.
bool AllianceAreaMineTileView::CheckCityLevel() const {
    const int32_t needed = NumberOrZero(Tuning().AllianceTerritory1.K9);
    if (BaseLevel() >= needed) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("115548", needed));  // "Your Command Centre must be level..."
    return false;
}

void AllianceAreaMineTileView::Gather() {
    // The order matters: if the level is too low, the second check doesn't run. The quantity is
    // read at the tap, so the march view gets the current figure and not the one from when the
    // button was drawn.
    if (CheckCityLevel() && WorldMapTileOperationController::OnCheckResouceTileCanClick(mMine))
        ShowMarchResourceView(*this, mMine->Area().LiveQuantity());
}

void AllianceAreaMineTileView::ShowEffects() {
    // The button is also shown to players outside the mine's alliance, so membership is tested
    // here.
    if (!World().DataRef().IsSelfInAlliance()) return ToastOf("E100057");  // "Join an alliance first."
    const auto territory = Make<TerritoryModel>();
    territory->InitWorldAreaRes(mMine->ResourceType, mMine->AreaState(), mMine->Level);
    AllianceTerritoryFunctionView::Open(territory, TerritoryFunctionView_Type::WorldMapAll);
}

// ---- a super weapon ----

void AllianceWeaponTileView::Open(const Ref<AllianceWeaponTileModel>& model) {
    const auto view = ShowBigMapView<AllianceWeaponTileView>();
    view->mWeapon = model;
    view->ShowBuilding(model);
    // The extra panel is for members only, and only if the alliance's science data knows this
    // item.
    if (model->IsAlliance() && Alliances::System().ScienceDataProvider.GetAllianceScienceModelByID(model->ItemId))
        AllianceWeaponInfoView::AddTo(*view, view->mInfoViewHolder, model);
}

void AllianceWeaponTileView::OnBind(Binder& node) {
    AllianceBuildingTileView::OnBind(node);
    node("InfoViewHolder", mInfoViewHolder);
}

void AllianceWeaponTileView::ResetButtons() {
    mButtons->Clear();
    // Without a configuration entry for the item the pop-up has no buttons at all, not even
    // Details.
    if (!Alliance_ScienceConfig::GetDataById(mWeapon->ItemId)) return;
    const bool standsThere = Popups::StandsThere(*mWeapon), isAlliance = mWeapon->IsAlliance();
    const bool isAway = !IsLookAtCurrentBattleField() || !User().IsInSelfServer();
    if (isAway || standsThere || isAlliance) AddDetailsButton<AllianceWeaponDetailAdapter>(mWeapon);
    if (isAway) return;

    // In the state Destroy members get Attack and Rally in place of Garrison, and Return is
    // withheld even from those who stand there. A friend without troops there is neither member
    // nor hostile and gets no buttons.
    const bool isUnderSiege = isAlliance && mWeapon->AreaState() == EnumAreaState::Astate_Destroy;
    const bool isHostile = !isAlliance && !standsThere && !mWeapon->IsFriend();
    if (isAlliance && !isUnderSiege) AddAction("115333", ShowMarchView);    // "Garrison"
    if (standsThere && !isUnderSiege) AddAction("108725", SendTroopsBack);  // "Return"
    if (isHostile) AddAction("108605", ShowScoutView);                      // "Scout"
    if (isHostile || isUnderSiege) {
        AddAction("108607", ShowMarchView);      // "Attack"
        AddAction("108726", ShowMassMarchView);  // "Rally"
    }
    // The comparison admits rank 4 and every higher number.
    if (isAlliance && Alliances::Mine().Rank >= static_cast<int32_t>(AllianceRankType::Rank_4))
        AddAction("alliance_weapon_btn_charge", [this] { Charge(); });
}

// Refuses while more time is left than the limit allows. With a limit of 10 hours, 11 hours left
// brings the message and exactly 10 hours opens the charge view. The limit is widened to 64 bits
// before it is multiplied, so the product can't overflow 32 bits.
void AllianceWeaponTileView::Charge() {
    const int32_t limit = Alliances::System().ScienceDataProvider.AllianceWeaponChargeLimit;  // hours
    const int64_t secondsLeft = mWeapon->EndTime - TimeHelper::GetWorldTimestampInSec();
    if (int64_t{limit} * TimeHelper::ONE_HOUR < secondsLeft) return ToastOf("alliance_wepaon_charge_error", limit);
    AllianceWeaponChargeView::Open(mWeapon);
    CloseAlert();
}
