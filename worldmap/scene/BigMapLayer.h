#pragma once
// The world map's scene: its ground, the root nodes for everything that the map's systems show, and the link between
// the camera and those.

#include "engine/reactive/ReactiveProperty.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/StandaloneSceneLayer.h"
#include "worldmap/scene/BigMapBorder.h"
#include "worldmap/tilemap/TileMapBridge.h"

class CameraEntity;
class UIViewLayer;

class BigMapLayer : public StandaloneSceneLayer<BindingPropertyEntity> {
public:
    explicit BigMapLayer(SceneObjectContext& context);

    SafeAction<RapidVector2Int> TileInViewport, TileOffViewport, TileClicked;  // told after the map's own controllers

    // ---- objects that exist while the map is entered ----
    using Root = Ref<GameObjectProperty>;
    // DebugGridRoot is for a test tool that draws a grid; nothing is under it now.
    const Root WeatherRoot = Make<GameObjectProperty>("WeatherRoot"), TileRoot = Make<GameObjectProperty>("TileRoot"),
               MarchLineRoot = Make<GameObjectProperty>("MarchLineRoot"),
               AreaRangeRoot = Make<GameObjectProperty>("AreaRangeRoot"),
               MarchTroopRoot = Make<GameObjectProperty>("MarchTroopRoot"),
               TilePlaceHolderRoot = Make<GameObjectProperty>("TilePlaceHolderRoot"),
               OffscreenCacheRoot = Make<GameObjectProperty>("OffscreenCacheRoot"),
               StandaloneEffectRoot = Make<GameObjectProperty>("StandaloneEffectRoot"),
               DebugGridRoot = Make<GameObjectProperty>("DebugGridRoot");
    Ref<CategorizedRemoteAssetBundleGameObjectCacheProperty> BadgeCacheRoot;

    // ---- what is seen ----
    RapidVector2Int CurrentViewportCenterLogicPos;
    Vector2 CurrentViewportCenterWorldPos;
    bool IsEnterBigMap = false;               // the server has answered, or kept silent for too long
    ReactiveProperty<bool> IsEnterBigMapNew;  // true at each answer, until a preview has seen it

    // ---- the ground, for the systems of the map: TileMapBridge.h tells of positions ----
    bool IsLoaded() const { return mTileMapBridge->Loaded(); }
    void SetTileMapEnable(bool enable) { mTileMapBridge->SetTileMapEnable(enable); }
    Vector2 GetViewportWorldCenter() const { return mTileMapBridge->ViewportWorldCenter(); }
    RapidVector2Int ScaledHalfViewportSize() const { return mTileMapBridge->ScaledHalfViewportSize(); }
    RapidVector2Int WorldToLogic(Vector2 world) const { return mTileMapBridge->WorldToLogic(world); }
    Vector2 LogicToWorld(Vector2 logic) const { return mTileMapBridge->LogicToWorld(logic); }
    Vector2 LogicToWorld(RapidVector2Int logic) const { return mTileMapBridge->LogicToWorld(logic); }
    Vector3 GetTileCenterInWorld(RapidVector2Int logic, int32_t tileLength, float height) const {
        return mTileMapBridge->GetTileCenterInWorld(logic, tileLength, height);
    }
    bool IsLogicPositionInViewport(RapidVector2Int logic) const {
        return mTileMapBridge->IsLogicPositionInViewport(logic);
    }
    Ptr<const TileMapTerrainConfig> GetTerrainConfigByLogicPosition(RapidVector2Int logic) const {
        return mTileMapBridge->GetTerrainConfigByLogicPosition(logic);
    }
    EnumTileAdorningType GetAdorningTypeByLogicPosition(RapidVector2Int logic) const {
        return mTileMapBridge->GetAdorningTypeByLogicPosition(logic);
    }
    bool IsStopTypeByLogicPosition(RapidVector2Int logic) const;  // barred ground without a decoration
    void SetGroundTileOverride(RapidVector2Int logic, uint32_t gid) {
        mTileMapBridge->SetGroundTileOverride(static_cast<int32_t>(gid), logic);
    }
    void OnCloudsChanged(RapidVector2Int logic) { mTileMapBridge->OnCloudsChanged(logic); }
    void RemoveAdorningWhenTilePlaced(RapidVector2Int logic) { mTileMapBridge->RemoveAdorningWhenTilePlaced(logic); }

    // ---- moving the view, at once ----
    void NavigateToLogicPosition(int32_t x, int32_t y);
    void MoveFocusToWorldPosition(Vector2 worldPosition);
    // Both return whether other tiles must be shown.
    bool TryRecalcViewportScale();
    bool SetViewpointCenterInWorldPosition(Vector2 worldPosition);
    void OnTileClicked(std::optional<Vector3> groundPos);
    void UpdateState();  // tells the views that the map has changed
    // Whether a window lies over the map and takes its taps. Rewards that fly over the screen take none.
    static bool IsCovered();

    static std::string GetWorldMapName();  // of the kind of world in which the player is

    void OnMade() override;
    void ListenToTouch(SingleTouchInputHandlerProperty& press) override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPreExit(SceneType to) override;
    Routine OnExiting(SceneType to) override;
    Routine OnPostExit(SceneType to) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    void OnTileInViewport(RapidVector2Int logic);
    void OnTileOffViewport(RapidVector2Int logic);
    void ShowWeather();
    static void ExplainWeather();
    void ConnectClouds();  // they cover what the player hasn't seen yet
    void CreateRoots();
    void OnEntered();
    void GoHome();
    static void LeaveForHome();
    void Cleanup(bool aboutToDestroy);
    void OnViewportCenterChanged(Vector2 viewportCenter);
    RapidVector2Int GetTileSeenAt(const Vector3& groundPos) const;
    Ptr<CameraEntity> CurrentCamera() const;
    Ptr<UIViewLayer> Views() const;

    const Ref<TileMapBridge> mTileMapBridge = Make<TileMapBridge>();
    Ref<Node> mTileMapRoot;
    const Ref<BigMapBorder> mBorder = Make<BigMapBorder>();
    Vector2 mLastUpdatePlace{-1000, -1000};  // far from all places, so that the first one counts as new
};
