/*
 * Turns tile data from replies and march results into models, and keeps the renders on the map in
 * step with those models. Parsed data goes to the model manager, whose two callbacks, set while
 * the map is in front, lead to a render being added, updated or removed. Each frame Update hands
 * the viewport's center to the models and, about once a second, sweeps out renders that are no
 * longer valid. The render manager lives only from OnBringToFront to Clear, so it is tested before
 * renders are touched.
 */
#include "worldmap/tiles/WorldMapTileController.h"

#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"
#include "worldmap/tiles/TileRenderManager.h"

WorldMapTileController::WorldMapTileController(WorldMapSystem& system)
    : KelSystemController(system), TileModelManager(Make<::TileModelManager>(system)) {}

void WorldMapTileController::OnBringToFront() {
    // Starts from nothing, so coming to the front twice leaves neither old renders nor a second
    // subscription to the alliance.
    Clear();
    TileRenderManager = Make<::TileRenderManager>(mParentSystem);
    TileModelManager->OnModelAdded = {this, &WorldMapTileController::OnTileModelAdded};
    TileModelManager->OnModelRemoved = {this, &WorldMapTileController::RemoveTileRenderByModel};
    mParentSystem.DataRef()
        .PlayerModel()
        .AllianceId.ObserveChange()
        .Subscribe({this, [this] { TileModelManager->ResetOwners(); }})
        .AddTo(Disposables());
}

void WorldMapTileController::Clear() {
    Disposables().Clear();
    // The member is emptied before the manager's own Clear runs, so whatever calls back in
    // meanwhile finds no render manager and returns. The same holds for removals reported while
    // the models are cleared below, as the callbacks are dropped last.
    if (TileRenderManager) std::exchange(TileRenderManager, nullptr)->Clear();
    TileModelManager->Clear();
    TileModelManager->OnModelAdded = TileModelManager->OnModelRemoved = nullptr;
}

void WorldMapTileController::Update(float delta) {
    constexpr float secondsBetweenSweeps = 1;
    mSecondsSinceSweep += delta;
    if (!TileRenderManager || !mParentSystem.TargetLayer) return;
    TileModelManager->Update(mParentSystem.TargetLayer->CurrentViewportCenterLogicPos);
    // SweepRenders takes the whole seconds off only when it finds nothing to remove. Until then
    // this stays true and the sweep goes on in the next frame.
    if (mSecondsSinceSweep > secondsBetweenSweeps) SweepRenders();
}

void WorldMapTileController::ParseTileData(const SFSObject& tileData) {
    // The callbacks are unset together with the render manager, so a model parsed now would never
    // be announced to this class.
    if (!TileRenderManager) return;
    if (tileData.ContainsKey("new_points"))
        TileModelManager->ParseSfsObjectData(tileData);
    else
        TileModelManager->ParseJsonData(tileData);
}

// ---- renders ----

void WorldMapTileController::OnTileModelAdded(const Ref<BaseTileModel>& model, bool isDelay) {
    // Both influences get the model before the viewport is tested, so a weapon or an area out of
    // sight still counts for tiles in sight.
    mParentSystem.AllianceWeaponInfluence().AddWeaonModel(model);
    mParentSystem.AllianceAreaInfluence().AddAreaModel(model);
    if (mParentSystem.TargetLayer && mParentSystem.TargetLayer->IsLogicPositionInViewport(model->Location()))
        AddOrUpdateTileRenderByModel(model, isDelay);
}

void WorldMapTileController::AddOrUpdateTileRenderByLogicPosition(RapidVector2Int logic) {
    if (const Ref<BaseTileModel> model = TileModelManager->GetModelByLogicPosition(logic))
        AddOrUpdateTileRenderByModel(model, /*isDelay=*/false);
}

void WorldMapTileController::RemoveTileRenderByLogicPosition(RapidVector2Int logic) {
    if (const Ref<BaseTileModel> model = TileModelManager->GetModelByLogicPosition(logic))
        RemoveTileRenderByModel(model, /*isDelay=*/false);
}

void WorldMapTileController::AddOrUpdateTileRenderByModel(const Ref<BaseTileModel>& model, bool isDelay) {
    const Ptr<BigMapLayer> layer = mParentSystem.TargetLayer;
    if (!TileRenderManager || !layer || !layer->TileRoot->Target()) return;
    // An update can make a tile invalid; its render then goes at once, without the delay asked
    // for.
    if (!model->IsValideToPresent()) return RemoveTileRenderByModel(model, /*isDelay=*/false);
    // The model is kept, so AddOrUpdateTileRenderByLogicPosition can still show the tile once its
    // cloud has gone.
    if (User().IsSinglePVP() && mParentSystem.SinglePVPCloudController().HasCloud(model->Location())) return;
    bool isAdded = false;
    const Ptr<BaseTileRender> render = TileRenderManager->AddOrUpdateRender(model, isAdded);
    // A render that was there already has just been updated in place; parent, position and delay
    // matter only for a new one.
    if (!isAdded) return;
    render->Root->SetParent(*layer->TileRoot, /*keepWorldPlace=*/false);
    render->Root->SetPosition(render->TileCenter());
    if (isDelay) render->DelayShow();
}

void WorldMapTileController::RemoveTileRenderByModel(const Ref<BaseTileModel>& model, bool isDelay) {
    if (TileRenderManager) TileRenderManager->RemoveRender(model->LocationId, isDelay);
}

// Removes tiles whose time has passed, one in each frame; once none is left, the sweep has ended.
void WorldMapTileController::SweepRenders() {
    // Returning right after a removal also keeps the loop from going on over a collection that the
    // removal may have changed.
    for (const auto& [location, render] : TileRenderManager->GetRunnningRenders())
        if (!render->Model()->IsValideToPresent()) return RemoveTileRenderByModel(render->Model(), /*isDelay=*/false);
    // Keeps the fraction: 1.3 becomes 0.3, so the next sweep is due after 0.7 seconds more. After
    // a long pause 5.2 becomes 0.2, and missed sweeps aren't made up for.
    mSecondsSinceSweep -= std::floor(mSecondsSinceSweep);
}

// ---- marches ----

void WorldMapTileController::CacheUpOwner(int64_t targetLocationId, const SFSObject& param) {
    // Null if there is no model at that place or its kind has no owner; the result is then
    // ignored.
    const auto tile = Cast<HaveOwnerTileModel>(TileModelManager->GetModelToChange(targetLocationId));
    if (!tile || !param.ContainsKey("o")) return;
    param.Take("o", tile->OwnerName).Take("ai", tile->AllianceId);
    tile->ResetOwnerType();
    // Comes last, so that those who observe the name already find the new alliance and owner type
    // on the tile.
    tile->ReactiveOwnerName.SetValue(tile->OwnerName);
}

void WorldMapTileController::CacheUpCurrentHp(int64_t targetLocationId, const SFSObject& param, bool isAirAttack) {
    const Ref<BaseTileModel> tile = TileModelManager->GetModelToChange(targetLocationId);
    auto* monster = tile ? tile->As<ITileModelMonsterPointComponent>() : nullptr;
    if (!monster || !param.ContainsKey("mchp")) return;
    // Stored before the tests below, so the health is also kept after an air attack, for a dead
    // monster and while no renders exist.
    param.Take("mchp", monster->CurrentHp);
    // A monster doesn't strike back at planes.
    if (!TileRenderManager || monster->CurrentHp.Value() < 1 || isAirAttack) return;
    if (const Ptr<BaseTileRender> render = TileRenderManager->GetRenderByModel(targetLocationId)) render->PlayAttack();
}

void WorldMapTileController::CacheUpTileRefresh(const SFSObject& param, bool isDelay) {
    if (!param.ContainsKey("pointInfo")) return;
    TileModelManager->ParsePointRefresh(
        *Make<JsonDataReaderProperty>(JsonValue::Parse(param.EnsureGetUtfString("pointInfo"))), isDelay);
}

bool WorldMapTileController::IsOtherPlayersTileUnderWeapon(RapidVector2Int logic, GameEffect effect) const {
    const auto tile = Cast<HaveOwnerTileModel>(TileModelManager->GetModelByLogicPosition(logic));
    return tile && tile->TileOwnerType == EnumTileOwnerType::PlayerOther &&
           mParentSystem.AllianceWeaponInfluence().IsTileContainAllianceWeaponEffect(tile->LocationId, effect);
}
