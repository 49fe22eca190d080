// What MiniMapView marks on the map: people, buildings, and the places of events.

#include "alliance/core/AllianceFriendController.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "worldmap/battleleague/MiniMapBattleLeagueItem.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/nationalwar/NationalWarTiles.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/tools/minimap/MiniMapItems.h"
#include "worldmap/tools/minimap/MiniMapView.h"
#include "worldmap/toysoldier/ToySoldierTiles.h"

namespace {

using Type = EnumMiniMapType;

WorldMapSystem& MarkedWorld() { return *Systems().WorldMap(); }

// Clouds exist only in the war of single players. It has no buildings, so only markers of cities ask.
bool HasCloud(int64_t locationId) {
    // The mode is tested first, so the cloud controller is asked only during that war.
    return User().IsSinglePVP() &&
           MarkedWorld().SinglePVPCloudController().HasCloud(WorldMapSpec::LocationIdToLogicPosition(locationId));
}

// A kingdom other than his own shows only the first kinds.
bool IsShownHere(Type type) {
    const UserSession& user = User();
    // The comparison goes by the enum's numbers: Relic (4) and CrossDefend (14) pass everywhere,
    // while AllianceMark (100) and those after it need one of the conditions that follow. A new
    // kind must therefore be put on the right side of AllianceMark.
    return type < Type::AllianceMark || MarkedWorld().NavigateController().IsLookAtHomeBattleField() ||
           user.IsAllianceArena() || user.IsBattleLeague() || user.IsToySoldierHq() || user.IsNationWar() ||
           Systems().Alliance()->Friend.Switch;
}

}  // namespace

// Markers that are added later cover earlier ones.
void MiniMapView::ShowMarkers(const SFSObject& reply) {
    const MiniMapModel model(reply);
    const int64_t self = MarkedWorld().DataRef().SelfLocationId();
    using Throne = EnumSmallThroneInfoType;
    constexpr auto throneModel = &WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo;

    Mark(Type::Enemy, model.EnemyIds);
    // If the player leads the alliance himself, both ids are equal and he gets just his own
    // marker. An id of 0, the default, is turned away by Mark.
    if (model.PointId != self) Mark(Type::Chief, model.PointId);
    Mark(Type::Member, model.MemberPointIds);
    MarkModels(Type::AllianceArena, throneModel(Throne::CommandoAttack), model.AllianceArenaBase);
    MarkModels(Type::AllianceArena, WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo(),
               model.AllianceArenaCenter);
    // MyAlliance is read only after the check, as a player without an alliance has no rally point
    // to mark.
    if (Me().IsInAlliance()) Mark(Type::AllianceMark, Systems().Alliance()->AllianceMgr.MyAlliance->RallyPoint.Value());
    Mark(Type::Shishi, model.CksPointIds);
    MarkModels(Type::NationWarMianFlag, NationalWarFlagAsset(/*isMainFlag=*/true), model.NationWarMainFlags);
    Mark(Type::NationWarWinner, model.NationWarWinners);
    Mark(Type::Territory, model.TerritoryPointIds);
    // The index is the kind, so a throne without a place must keep its entry: Sids {0, 500} draws
    // nothing for kind 0 and puts the model of kind 1 at 500. Leaving out the 0 would shift the
    // models.
    for (size_t kind = 0; kind < model.Sids.size(); ++kind)
        MarkModel(Type::StrongHold, throneModel(static_cast<Throne>(kind)), model.Sids[kind]);
    for (int64_t bunker : model.BattleLeagues) MarkBunker(bunker);
    for (const auto& [type, places] : model.ToySoldierHq)
        MarkToySoldierBuildings(static_cast<EnumToySoldierHqTransferType>(type), places);
    MarkModels(Type::CrossDefend, throneModel(Throne::CrossDefend), model.CrossDefends);
    MarkModels(Type::AllianceCrossDefend, throneModel(Throne::AllianceCrossDefend), model.AllianceCrossDefends);
    Mark(Type::AllianceFriend, model.AllianceFriends);
    Mark(Type::Self, self);  // his leader and enemies often live so near that they would cover it
}

// The layer also decides what the alliance button hides, because it switches mAllianceLayer as a
// whole. The leader's marker stays, as it lies in the top layer, and so does the rally point in
// the normal one.
Ptr<Node> MiniMapView::LayerOf(Type type) const {
    switch (type) {
        case Type::Self:
        case Type::Chief:
        case Type::Enemy:
        case Type::Shishi:
        case Type::SuperWeapon: return mTopLayer;
        case Type::Member:
        case Type::Territory:
        case Type::AllianceFriend: return mAllianceLayer;
        default: return mNormalLayer;
    }
}

// Each id passes the checks of the other Mark by itself: an empty list draws nothing, and a bad id
// costs only its own marker.
void MiniMapView::Mark(Type type, const MiniMapModel::Points& places) {
    for (int64_t place : places) Mark(type, place);
}

void MiniMapView::Mark(Type type, int64_t locationId) {
    // An id of 0 or less means no place. It is sorted out first, so that it is never converted to
    // a cell.
    if (locationId <= 0 || !IsShownHere(type) || HasCloud(locationId)) return;
    const Vector2 mapPos = PosOfCell(WorldMapSpec::LocationIdToLogicPosition(locationId));
    const auto item = AddSubitemToNode<MiniMapItem>(LayerOf(type));
    item->InitMiniMapItem(type, GoingTo(mapPos));
    PutMarker(item, LayerOf(type), mapPos);
}

// Works like Mark, but the picture comes from the model, and the marker always goes to the normal
// layer. The type decides only whether it is shown and how large it is.
void MiniMapView::MarkModel(Type type, const TileAsset& model, int64_t locationId) {
    constexpr float buildingScale = 0.3f, flagScale = 0.8f;
    if (locationId <= 0 || !IsShownHere(type)) return;
    const Vector2 mapPos = PosOfCell(WorldMapSpec::LocationIdToLogicPosition(locationId));
    const auto item = AddSubitemToNode<MiniMap3DRawItem>(mNormalLayer);
    item->InitMiniMapItem(model, type == Type::NationWarMianFlag ? flagScale : buildingScale, GoingTo(mapPos));
    PutMarker(item, mNormalLayer, mapPos);
}

void MiniMapView::MarkModels(Type type, const TileAsset& model, const MiniMapModel::Points& places) {
    for (int64_t place : places) MarkModel(type, model, place);
}

// The headquarters have the picture of an alliance's fortress.
void MiniMapView::MarkToySoldierBuildings(EnumToySoldierHqTransferType type, const MiniMapModel::Points& places) {
    // Without a model for this type, the places get Territory markers. Territory is shown in every
    // kingdom, so the rule for ToySoldierHq has to be checked here; MarkModels does that by
    // itself.
    if (const TileAsset base = ToySoldierBaseAsset(type))
        MarkModels(Type::ToySoldierHq, base, places);
    else if (IsShownHere(Type::ToySoldierHq))
        Mark(Type::Territory, places);
}

void MiniMapView::MarkBunker(int64_t locationId) {
    if (locationId <= 0 || !IsShownHere(Type::BattleLeague)) return;
    const Vector2 mapPos = PosOfCell(WorldMapSpec::LocationIdToLogicPosition(locationId));
    const auto item = AddSubitemToNode<MiniMapBattleLeagueItem>(mNormalLayer);
    item->InitMiniMapItem(locationId, GoingTo(mapPos));
    PutMarker(item, mNormalLayer, mapPos);
}

// The layers aren't turned, so that the markers stand upright.
void MiniMapView::PutMarker(Ptr<UIItem> item, Ptr<Node> layer, Vector2 mapPos) {
    // A mapPos counts from the frame's lower left corner, local points from its pivot. If the
    // frame begins at (-128, -128), mapPos (28, 40) is the local point (-100, -88). It then goes
    // through world coordinates into those of the layer.
    const Rect frame = mFrame->LocalRect();
    const Vector3 place = mFrame->WorldPoint({frame.x + mapPos.x, frame.y + mapPos.y, 0});
    item->SetPosition(layer->LocalPoint(place).XY());
}

// The place is copied into the callback, which is called long after the Mark that made it has
// returned.
Callback<> MiniMapView::GoingTo(Vector2 mapPos) {
    return {this, [this, mapPos] { ZoomInAndGo(mapPos); }};
}
