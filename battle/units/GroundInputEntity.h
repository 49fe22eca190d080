#pragma once
// A place beside a battle map where the player can deploy troops: a dotted outline to tap, an arrow that points away
// from the map, and a frame if it is chosen. In the map editor it can be dragged from cell to cell.

#include "battle/units/properties/DragProperty.h"
#include "scene/core/SceneEntity.h"
#include "scene/properties/HangPointProperty.h"
#include "scene/properties/values/EnumCallProperty.h"

// The place's model, which carries the event that a tap fires.
class GroundInputProperty : public RenderNodesProperty, public IEventTriggerInterface {
public:
    GroundInputProperty();

    int32_t IndexID = 0, IndexConfigID = 0;  // of the place, and of its unit config
    float Altitude = 0;

    void SetEventRelative(Ref<EventRelativeProperty> eventRelative, int32_t indexConfigId, int32_t indexId);
    void Invoke();
    void ShowInScene();  // under a name of its own
    void Clear();

private:
    Ref<EventRelativeProperty> mEventRelative;
};

class GroundInputEntity : public SceneEntity {
public:
    enum class SideEnum { Up = 0, Down = 1, Left = 2, Right = 3 };

    GroundInputEntity() : SceneEntity(EntityType::GroundInput) {}

    int32_t ID = 0;              // given by the battle
    int32_t PosX = 0, PosZ = 0;  // its cell
    SafeAction<GroundInputEntity*> OnEntityClicked;
    DragProperty Drag;

    Ptr<GroundInputProperty> Render() const { return mRender; }
    std::string Name() const { return mRender->Target() ? mRender->Target()->Name() : ""; }
    void SetID(int32_t id) { ID = id; }
    void SetDeploymentActive(bool active) { mDeploysOnTap = active; }  // false: a tap deploys nobody

    void LoadObject(const AssetBundleLocator& bundleName, const std::string& assetName);
    void SetPosition(int32_t posX, float altitude, int32_t posZ);
    void SetArrowForward();        // away from the map, as seen from its cell
    Vector3 ArrowForward() const;  // zero without an arrow

    void SetFullLineVisible(bool visible);
    // Removes the side of its frame that touches the next place. `isNextInCorner`: that place is the one in the map's
    // corner, which can only lie to the left or below.
    void CloseSideOfFrame(SideEnum side, bool isNextInCorner);
    void OrthoFrame();  // for the place in the map's corner, which touches two others

    // Only adds the listener: LoadObject has made it touchable.
    void ActiveClickCollider(const Callback<GroundInputEntity*>& onClick) { OnEntityClicked.AddListener(onClick); }
    void SetDrag();

    void OnTouchDown() override { Drag.OnDragStart.Invoke(); }
    void OnTouchMove(CameraProperty& camera) override { Drag.OnDraging.Invoke(&camera); }
    void OnTouchUp() override { Drag.OnDragEnd.Invoke(); }
    void OnTouchCaptureReleased() override;
    void OnClick() override;
    void Clear() override;

private:
    void LoadDecoration(const Ref<AssetBundleRenderProperty>& loader, const char* assetName);
    void HideFrameParts(std::initializer_list<const char*> names);
    void OnDragStart();
    void OnDraging(CameraProperty* camera);
    void OnDragEnd();

    const Ref<GroundInputProperty> mRender = Make<GroundInputProperty>();
    const Ref<AssetBundleRenderProperty> mArrowLoader = Make<AssetBundleRenderProperty>("ArrowLoader");
    const Ref<AssetBundleRenderProperty> mDottedLineLoader = Make<AssetBundleRenderProperty>("DottedLineLoader");
    const Ref<AssetBundleRenderProperty> mFullLineLoader = Make<AssetBundleRenderProperty>("FullLineLoader");
    bool mDeploysOnTap = true;
};
