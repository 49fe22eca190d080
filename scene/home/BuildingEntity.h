#pragma once
// One place of a city as it is seen: an empty seat, a building site, a building, with its level board and effects. The
// building's logic, which derives from it, decides what is shown.

#include "scene/core/SceneEntity.h"
#include "scene/home/HomeRenderer.h"

class CameraEntity;
class RenderEffectEntity;

enum class EnumBuildingDisplayState {
    UnOpenedBlank = 0,
    LockedBlank = 1,
    UnlockedBlank = 2,
    Normal = 3,
    Creating = 4,
    Upgrading = 5,
    Packing = 6,
    UnPacking = 7,
};
ENUM_NAMES(EnumBuildingDisplayState, UnOpenedBlank, LockedBlank, UnlockedBlank, Normal, Creating, Upgrading, Packing,
           UnPacking)

// Named like their bundles. "shengchantisu" is a production that is sped up, "yunshuji" a transport plane.
NAMED_ENUM(EnumBuildingEffectType, None = 0, E_Buildings_CatchFire = 1, E_Buildings_StartBuilding = 2,
           E_Buildings_Unoccupied = 3, E_Buildings_UpdateFinished = 4, E_Buildings_WoundedSoldier = 5,
           E_Home_Buildings_shengchantisu = 6, E_HomeBuilding_yunshuji = 7, Max = 8)

// Why the camera turns to a building, which decides the zoom. MenuAdjust keeps it, and only moves the building near the
// screen's middle. BuildingInfo does the same as Middle.
enum class CameraFocusType { BuildingInfo = 0, Middle = 1, EnterScene = 2, JumpTo = 3, MenuAdjust = 4 };

// A layer whose scene shows buildings: the parents of the buildings and of their level boards.
struct BuildingParents {
    Ref<Node> EntityParent, LevelBoardParent;

    void CreateParents();
    void DestroyParents();
};

class BuildingEntity : public SceneEntity {
public:
    BuildingEntity() : SceneEntity(EntityType::Building) {}

    EnumBuildingType BuildingType{};  // set before anything is shown
    std::string BuildingSkin;
    SafeAction<BuildingEntity*> OnSelected, OnUnSelected;

    // ---- the object at its place in the city ----
    void CreateRender(const Vector3& worldPosition, int32_t buildingPos);
    void DestoryRender();  // removes all of it
    bool ReadyToRender() const { return bool(render->Target()); }
    Ptr<GameObjectProperty> Render() const { return render; }
    // Returns whether something is shown already. Before CreateRender the state is only stored.
    bool SwitchDisplayState(EnumBuildingDisplayState state);
    EnumBuildingDisplayState BuildingDisplayState() const { return displayState; }
    Ptr<HomeRenderer> BuildingRenderer() const { return renderer; }

    // ---- level board ----
    virtual int32_t BuildingLevel() const { return 1; }
    void SetBuildingLevel(int32_t level);  // on the board; below 0 hides it
    void SetUpgradeArrowVisibility(bool visible);
    Ptr<Node> LevelBoard() const { return levelBoard->Target(); }

    // ---- effects ----
    Ptr<RenderEffectEntity> PlayEffect(EnumBuildingEffectType type);  // the same one while it plays
    void StopEffect(EnumBuildingEffectType type);
    // With `keepsFinished`, the firework of a finished upgrade plays to its end, and nothing can stop it any more.
    void StopAllEffect(bool keepsFinished);
    void UnlockedEffect(bool play);                      // of an open airport; no template names one yet
    void SetCustomEffectShow(int32_t count, bool show);  // the first `count` of the model's own
    void PlayAnimator(const std::string& stateName);

    // ---- camera. With `needReverse`, ending the Disposable restores the zoom. Only a move with `tweenAnim`, which
    // takes some frames, calls back ----
    Disposable DoCameraFocus(CameraFocusType type, bool tweenAnim, bool needReverse, Callback<> callback = nullptr);
    Disposable DoCameraFocusWithBuildView(Vector2 focusPoint, bool tweenAnim, bool needReverse,
                                          Callback<> callback = nullptr);
    void RemoveCameraInvoker();  // the camera stays where it is; nobody calls it yet

    void Clear() override {
        SceneEntity::Clear();
        DestoryRender();
    }

protected:
    virtual void OnCreateRender() {}
    virtual void OnDestoryRender() {}
    virtual void ReloadHud(bool assetBundleUpdate) {}

private:
    void OnModelShown();
    bool StartRenderer(const Ref<HomeRenderer>& next);
    void StopRenderer();
    void ShowOwnModel();
    void LoadLevelBoard();
    void ShowUpgradeEffect(bool play);
    Ptr<RenderEffectEntity> StartEffect(const std::string& name, const std::string& bundle, const std::string& asset);
    void EndEffect(const std::string& name);
    void LogAirport(const char* step, const std::string& what) const;
    Disposable FocusCamera(Vector2 focusPoint, std::optional<float> fov, bool tweenAnim, bool needReverse,
                           Callback<> callback);
    Ptr<CameraEntity> CurrentCamera() const;
    std::optional<Vector2> PointNearMiddle() const;
    void RevertFromFocusing();

    const Ref<GameObjectProperty> render = Make<GameObjectProperty>("entity");  // under which all of it hangs
    const Ref<AssetBundleRenderProperty> levelBoard = Make<AssetBundleRenderProperty>("LevelBoard");
    const Ref<AssetBundleRenderProperty> unlockEffect = Make<AssetBundleRenderProperty>("UnlockEffectRender");
    Ref<HomeRenderer> renderer;
    OrderedMap<std::string, int32_t> effects;  // entities of the effect layer, by name
    Disposable focusRevert;                    // ending it restores the zoom
    std::optional<float> zoomBeforeFocusing;
    EnumBuildingDisplayState displayState{};
    bool showsArrow = false;
};
