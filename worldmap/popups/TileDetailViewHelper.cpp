/*
 * Takes a press on a button of a tile's pop-up to the system that answers it: map, alliance,
 * player, scene or building. The functions keep nothing between calls and read the tile, where
 * they need it, from the pop-up they are given. Orders that need the march checks go through
 * AfterChecks, which closes the pop-up and goes on only when the checker calls back. Others close
 * it at once, and take tile data from what CloseTilePopup hands back and no longer from the
 * pop-up. CheckAddAllianceMark differs, as it adds a button instead of answering one.
 */
#include "worldmap/popups/TileDetailViewHelper.h"

#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/PackOffers.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/march_views/PlayerScoutInfoView.h"
#include "worldmap/march_views/wars/AllianceMassTeamView.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapUseItemController.h"
#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tools/WorldMapMoveCityController.h"

namespace {

using TargetTile = Ref<BaseTileModel>;

WorldMapSystem& TheMap() { return *Systems().WorldMap(); }

// The pop-up closes first, so that nothing that opens next closes with it.
TargetTile CloseTilePopup(TileDetailView& context) {
    // CurTileModel() returns a reference to the pop-up's own field, so the tile is copied into a
    // Ref that still holds it once the pop-up has closed.
    const TargetTile tile = context.CurTileModel();
    context.CloseAlert();
    return tile;
}

// A check may ask the player, and the pop-up may be gone when he answers.
void AfterChecks(const WorldMapMarchChecker& checker, TileDetailView& context, Callback<TargetTile> then) {
    // The tile is held strongly and the pop-up only weakly: a late answer still has its target,
    // while a pop-up that has gone is simply not closed again. `then` runs in both cases.
    const auto confirm = [tile = context.CurTileModel(), popup = Weak<TileDetailView>(Ref(&context)), then] {
        if (const Ref<TileDetailView> view = popup.Lock()) view->CloseAlert();
        then(tile);
    };
    // The callback is given with the map and not with the pop-up, as the answer may come after the
    // pop-up has gone. With no cancel callback, a refusal runs nothing of this function, so the
    // pop-up isn't closed from here.
    checker.Check(TheMap(), context.CurTileModel(), /*marchContext=*/nullptr, {&TheMap(), confirm}, /*cancel=*/nullptr);
}

void OpenMarchView(const TargetTile& tile) {
    TheMap().ShowHeroMarchView(tile, TheMap().MarchController().GetDefaultMarchMethod(tile));
}

// Asks for the player's march in StateOccupy at this place, so one that is still on its way there
// isn't what it looks for.
Ref<MarchQueueEntry> OwnTroopOn(const TargetTile& tile) {
    return TheMap().MarchController().GetMyMarchQueneEntry(tile->LocationId, EnumMarchState::StateOccupy);
}

// Null for a tile that isn't a city, and also when no player is found under the city's PlayerName,
// so callers have to test the result.
Ptr<PlayerTileDetailModel> LordOf(const TargetTile& tile) {
    const Ptr<CityTileModel> city = Cast<CityTileModel>(tile);
    return city ? TheMap().PlayerController().GetPlayerByName(city->PlayerName) : nullptr;
}

}  // namespace

namespace TileDetailViewHelper {

// ---- troops ----

void ShowScoutView(TileDetailView& context) {
    // A tile that isn't a HaveOwnerTileModel is scouted with an empty name.
    AfterChecks(WorldMapMarchChecker::sPvpPreScoutConditionChecker, context, [](const TargetTile& tile) {
        const Ptr<HaveOwnerTileModel> owned = Cast<HaveOwnerTileModel>(tile);
        PlayerScoutInfoView::Open(tile, owned ? owned->UserNameWithAllianceAsn() : "");
    });
}

void ShowMassMarchView(TileDetailView& context) {
    AfterChecks(WorldMapMarchChecker::sPvpPreMassMarchConditionChecker, context,
                [](const TargetTile& tile) { AllianceMassTeamView::Open(tile); });
}

void ShowMarchView(TileDetailView& context) {
    AfterChecks(WorldMapMarchChecker::sPvpPreMarchConditionChecker, context, &OpenMarchView);
}

void ShowMarchView_NoAgeisCheck(TileDetailView& context) {
    AfterChecks(WorldMapMarchChecker::sMarchingConditionChecker_NoAgeisCheck, context, &OpenMarchView);
}

// The number is copied into the callback, since the checks may be answered after this function has
// returned.
void ShowMarchResourceView(TileDetailView& context, int32_t leftResourceNumber) {
    AfterChecks(
        WorldMapMarchChecker::sPreGatherResourceConditionChecker, context,
        [leftResourceNumber](const TargetTile& tile) { TheMap().ShowResourceMarchView(tile, leftResourceNumber); });
}

void ShowTroopsHelpView(TileDetailView& context) {
    // This check answers at once and needs no callback. On Fall the function returns before
    // closing, so the pop-up stays open; with another result it goes on.
    if (WorldMapMarchChecker::CheckMarchQueue(context.CurTileModel()) == EnumCheckState::Fall) return;
    Systems().Alliance()->AllianceMgr.RequestReinforceCount(CloseTilePopup(context)->LocationId);
}

void SendTroopsBack(TileDetailView& context) {
    const TargetTile tile = CloseTilePopup(context);
    DefaultTileSpec::AskToRecall(TheMap(), tile->LocationId, tile->TileType);
}

void ShowOccupiedTroopInfo(TileDetailView& context) {
    TheMap().ShowMarchArmyInfoView(OwnTroopOn(CloseTilePopup(context)));
}

// ---- a city and its lord ----

void ShowResourceHelpView(TileDetailView& context) {
    const TargetTile tile = CloseTilePopup(context);
    // LordOf() gives a lord only for a city, so the cast below can't fail. Without a lord nothing
    // opens, though the pop-up has already closed.
    if (const Ptr<PlayerTileDetailModel> lord = LordOf(tile))
        Systems().Alliance()->HelpCtrl.ShowAllianceResourceHelpView(lord->Uid, Cast<CityTileModel>(tile)->Level,
                                                                    tile->LocationId);
}

void ClickStealthScout(TileDetailView& context) {
    const TargetTile tile = CloseTilePopup(context);
    // Without an item nothing more happens. With one, its count decides: 1 or more leads to the
    // question, 0 to the offer of packs.
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(ItemIds::StealthScout);
    if (!item) return;
    // The lord is looked up when the player confirms, not when he is asked; if none is found by
    // then, nothing is sent.
    const auto scout = [tile, item] {
        if (const Ptr<PlayerTileDetailModel> lord = LordOf(tile))
            WorldMapUseItemController::SendStealthScout(lord->Uid, item);
    };
    // "Use {0} for this search?", "Stealth scout"
    if (item->Count.Value() > 0)
        UIManager::CreateConfirmAlert(Lang::GetString("new_goods_confirm", Lang::GetString("new_goods_201810")),
                                      {&TheMap(), scout});
    else
        PackOffers::TellLack(item->Name(), PackOffers::Those(std::vector{ItemIds::StealthScout}, ""));
}

void ShowPlayerProfileView(TileDetailView& context, const std::string& playerUid) {
    const std::string uid = playerUid;  // a copy, as the pop-up may own it
    context.CloseAlert();
    TheMap().RefOperator().ShowPlayerProfileView(uid, "");
}

void ShowPlayerProfileViewByLocationId(TileDetailView& context, int64_t locationId) {
    context.CloseAlert();
    TheMap().RefOperator().ShowPlayerProfileViewByLocationId(locationId, "");
}

void ClickAppointView(TileDetailView& context, const std::string& playerUid, bool havePosition) {
    // CloseTilePopup() runs among the arguments below, so the uid has to be copied before that
    // call.
    const std::string uid = playerUid;
    TheMap().ShowBigThroneAppointView(uid, CloseTilePopup(context)->LocationId, havePosition);
}

void ClickVisitBuilding(TileDetailView&, const std::string& playerUid, int64_t locationId) {
    VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
    // The command itself takes only the uid, so place and battlefield have to be set on the
    // controller first. The battlefield is the one being looked at, which needn't be the player's
    // own.
    visit.LocationId = locationId;
    visit.BattleFieldId = TheMap().NavigateController().CurrentLookAtBattleFieldId;
    visit.SendVisitInHomeCommand(playerUid);
}

// ---- the player's own ----

void ShowBuffEntranceView(TileDetailView& context) {
    context.CloseAlert();
    TheMap().RefOperator().ShowBuffView();
}

void ShowLordTalentMainView(TileDetailView& context) {
    context.CloseAlert();
    Systems().Player()->ShowLordTalentMainView();
}

void EnterCity(TileDetailView& context) {
    context.CloseAlert();
    Systems().Scene()->TrySwitchScene(SceneType::Home);
}

void OnInviteMoveCityInCurrentBattleFieldClicked(TileDetailView& context) {
    context.CloseAlert();
    Systems().Alliance()->ShowAllianceMemberListView(Me().AllianceId.Value());
}

void OnMoveCityInCurrentBattleFieldClicked(TileDetailView& context) {
    TheMap().MoveCityController().MoveCityInCurrentBattleField(CloseTilePopup(context)->Location(),
                                                               EnumGoToWorldType::None);
}

void OnMoveCityInAllianceArenaClicked(TileDetailView& context) {
    TheMap().MoveCityController().MoveCityInCurrentBattleField(CloseTilePopup(context)->Location(),
                                                               EnumGoToWorldType::ArenaMoveCity);
}

void OnClickCrossServerBattle(TileDetailView& context) {
    // Server and place both come from the tile, as the place alone doesn't tell which battlefield
    // is meant.
    const TargetTile tile = CloseTilePopup(context);
    TheMap().CrossServerController().MoveCityToOtherBattleField(tile->ServerId, tile->Location());
}

}  // namespace TileDetailViewHelper

bool TileDetailButtonHelper::CheckAddAllianceMark(TileDetailView& context) {
    const WorldMapDataRefController& self = TheMap().DataRef();
    const UserSession& session = User();
    const int64_t place = context.CurTileModel()->LocationId;
    const bool isOwnCity = context.CurTileModel()->TileType == EnumTileType::City && place == self.SelfLocationId();
    // Being on another server rules the button out, except in a room, where a leader may mark
    // tiles away from his own server.
    const bool isGuestInKingdom = !session.IsInSelfServer() && !session.IsInRoom();
    const Ptr<AllianceModel> alliance = self.CurrentPlayerAllianceModel();
    if (!alliance || !self.IsAllianceLeader() || isOwnCity || isGuestInKingdom) return false;
    // The alliance's model has one RallyPoint, so a tile elsewhere offers to set the mark even
    // when one exists. With a RallyPoint of 500, place 500 gives "115415" and place 501 "115414".
    const bool isMarked = alliance->RallyPoint.Value() == place;
    // "Remove mark", "Set mark"
    context.AddAction(isMarked ? "115415" : "115414", [isMarked, place](TileDetailView& popup) {
        // The choice was made when the button was added, so the press does what its text says even
        // if the mark has changed since.
        if (isMarked)
            Systems().Alliance()->World.RequestRemoveMarkLineOnMap();
        else
            Systems().Alliance()->World.RequestMarkLineOnMap(place);
        popup.CloseAlert();
    });
    return true;
}
