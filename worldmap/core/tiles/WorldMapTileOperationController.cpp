/*
 * Turns a tap on a map position into the pop-up of whatever stands there. ProcessTileClick finds
 * the tile's model and its TileKind, and ClickEmpty takes the positions without a model. Both
 * normally end in ShowClickEffect, which shows a marker and hands a callback to the coroutine
 * PlayClickAndOpen, which runs it after a short delay. That coroutine, kept in mOpening, is also
 * the lock: while it runs, ShowClickEffect ignores further taps. OnSendToBack stops it, which
 * drops an opening that is still waiting.
 */
#include "worldmap/core/tiles/WorldMapTileOperationController.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/battleleague/BattleLeagueTile.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileKinds.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"
#include "worldmap/popups/TilePopups.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/seasonal/AlienDefendTiles.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"

namespace {
constexpr double clickEffectSeconds = 0.2;
constexpr float clickEffectHeight = 0.01f, clickEffectLift = 5;  // towards the camera, so that nothing hides it
}  // namespace

// The order counts. The weapon list is cleared before the league check, so even a refused tap
// hides the ranges. The quest event is reported before the model is tested, so a tap on empty
// ground counts for it, but one during the league's ready time doesn't.
void WorldMapTileOperationController::ProcessTileClick(RapidVector2Int logicPosition) {
    if (!mParentSystem.TargetLayer) return;
    SelectAllianceWeaponTileList.clear();
    // "The battle hasn't begun yet."
    if (Systems().Player()->BattleLeagueDataProvider.IsBattleLeagueReadyTime()) return ToastOf("season_pvp_45");
    const Ref<BaseTileModel> model = mParentSystem.Tiles().GetModelByLogicPositionWithRangeCheck(logicPosition);
    QuestJumperController::Report(QuestJumperPlayerEvent::ClickWorldMap);

    if (!model) return ClickEmpty(logicPosition);
    const TileKind& kind = TileKind::Of(model->TileType);
    // A kind without CanOpen has no condition. A refusal ends the tap here without effect or
    // message, so telling the player why is up to the predicate.
    if (kind.CanOpen && !kind.CanOpen(model)) return;
    // The cloud is looked up at the model's own location, but the view opens at the tapped
    // position. It opens at once, without the marker or the lock of mOpening.
    if (User().IsSinglePVP() && mParentSystem.SinglePVPCloudController().HasCloud(model->Location()))
        return BigMapEmptyFieldView::Open(logicPosition);  // he can't see what stands there
    // The callback runs after this method has returned, so it holds its own copy of Open and its
    // own Ref to the model. A kind without Open still shows the marker.
    ShowClickEffect(model->Location(), WorldMapSpec::GetTileLength(model->TileType), [open = kind.Open, model] {
        if (open) open(model);
    });
}

void WorldMapTileOperationController::ClickEmpty(RapidVector2Int logicPosition) {
    if (!CanClickEmpty(logicPosition)) return ToastOf("season_pvp_54");  // "You can't use this ground."
    ShowClickEffect(logicPosition, /*tileLength=*/1, [logicPosition] { BigMapEmptyFieldView::Open(logicPosition); });
}

// Outside the map, in Big Smash and in the toy soldier mode no ground can be used. In the battle
// league only the player's own ground can, and otherwise all of it.
bool WorldMapTileOperationController::CanClickEmpty(RapidVector2Int logicPosition) {
    const UserSession& session = User();
    if (!WorldMapSpec::IsTileInMap(logicPosition) || session.IsBigSmash() || session.IsToySoldierHq()) return false;
    return !session.IsBattleLeague() || IsOnOwnLeagueGround(logicPosition);
}

// Only iron (K3) and stone (K4) need a city level, and other resources pass at once. With K3 at
// 10, a city of level 9 gets the toast with 10 and false, and level 10 passes. A model without the
// resource component gives false with no toast.
bool WorldMapTileOperationController::OnCheckResouceTileCanClick(const Ref<BaseTileModel>& model) {
    const auto* field = model->As<ITileModelResourceComponent>();
    if (!field) return false;
    const bool isIron = field->ResourceType == EnumWorldResourceType::Iron;
    if (!isIron && field->ResourceType != EnumWorldResourceType::Stone) return true;
    const BuildingBaseModel& levels = Tuning().BuildingBase;
    const int32_t needed = isIron ? levels.K3 : levels.K4;
    if (model->ParentSystem.DataRef().MainCityLvl() >= needed) return true;
    // "Your Command Centre must be level {0} to...", "Iron", "Stone"
    ToastOf("108666", needed, Lang::GetString(isIron ? "108641" : "108640"));
    return false;
}

void WorldMapTileOperationController::ShowAlienDefendWallTileView(Ptr<BaseTileModel> model) {
    if (const Ref<AlienDefendWallTileModel> wall =
            mParentSystem.TileDetailInfoController().GetAlienDefendMainWallTileModel(Cast<AlienDefendTileModel>(model)))
        AlienDefendWallTileView::Open(wall);
}

void WorldMapTileOperationController::ShowClickEffect(RapidVector2Int logicPosition, int32_t tileLength,
                                                      Callback<> onClickTile) {
    if (mOpening.IsRunning()) return;
    const auto effect = Make<AssetBundleRenderProperty>();
    // The length picks the prefab: 3 loads E_BigMap_Click_3. A new tile size therefore needs a
    // prefab of its own.
    const auto bundle =
        AssetBundleLocator::CreateWithFix(Format("E_BigMap_Click/Prefab/E_BigMap_Click_{0}", tileLength));
    // The effect ships with the client. Without it, a tap opens nothing.
    if (!effect->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, "")) return;
    const Vector3 place = mParentSystem.TargetLayer->GetTileCenterInWorld(logicPosition, tileLength, clickEffectHeight);
    // Moving along the line to the camera keeps the marker over the same spot on the screen.
    // Leaving out the small height, a tile at (0, 0, 0) seen from (0, 30, 40) gets its marker at
    // (0, 3, 4), which is 5 units nearer.
    const Vector3 eye = Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera()->Position();
    effect->Target()->SetPosition(place + (eye - place).Normalized() * clickEffectLift);
    mOpening = PlayClickAndOpen(effect, std::move(onClickTile)).Start(this);
}

// Both parameters are taken by value because the coroutine outlives its caller: references would
// dangle after the first wait.
Routine WorldMapTileOperationController::PlayClickAndOpen(Ref<AssetBundleRenderProperty> effect,
                                                          Callback<> onClickTile) {
    co_await Wait::Seconds{clickEffectSeconds};
    // The marker goes first, so it is gone whether or not the tile then opens.
    effect->DestroyTarget();
    // He may have opened a page meanwhile.
    if (!BigMapLayer::IsCovered()) Guard("opening a tile", [&] { onClickTile(); });
    co_await Wait::Frame{};  // a second tap in this frame would open the tile twice
}

void WorldMapTileOperationController::OnSendToBack() {
    mOpening.Stop();
    SelectAllianceWeaponTileList.clear();
}
