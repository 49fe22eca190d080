#pragma once
// Scripts that stand on objects of scenes and templates, and work without the rest of the scene. Templates create them
// by name (app/ContentTypes.cpp), so they need no caller in the code. Nobody uses them yet, except SoldierWeaponInfo.

#include <array>

#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"

class Animator;
class Camera;
class Collider;
class WorldRenderer;

// Lies unseen over a view of the world: a drag moves the main camera over the ground, two fingers zoom, a tap picks.
class SceneObserver : public Graphic, public TakesPress, public TakesClick, public TakesDrag {
public:
    float xMin = -30, xMax = 300, zMin = -300, zMax = 50;  // where the camera may stand
    Callback<Ptr<Node>> OnClickSceneEntity;

    void InitCamera();  // without this call the camera is at the world's origin until the first press

    void OnPopulateMesh(MeshBuilder& mesh) override {}
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void ListFields(Fields& f) override;

private:
    struct Finger {
        int32_t id;
        Vector2 last, now;
    };
    Finger* Find(int32_t id);
    void MoveCamera(Vector2 from, Vector2 to);
    void ScaleCamera(float difference);

    Ref<Camera> camera;
    std::vector<Finger> fingers;  // in the order in which they came
    Vector3 position;
    float fieldOfView = 16;
    bool isDrag = false;
    bool hasTurned = false;  // the camera, since this was enabled
};

enum class SceneTriggerType { None = 0, CaveEvent = 1, CaveBorderEvent = 2 };
ENUM_NAMES(SceneTriggerType, None, CaveEvent, CaveBorderEvent)

// A region that is entered and left, once at a time.
class SceneTrigger : public Component {
public:
    Ref<Collider> TriggerCollider;  // its own node's, unless another one is named
    SceneTriggerType triggerType{};

    void EnterTrigger(Callback<SceneTriggerType> enterAction);
    void LeaveTrigger(Callback<SceneTriggerType> leaveAction);
    bool InTrigger() const { return isInside; }

    void OnStart() override;
    void ListFields(Fields& f) override;

protected:
    virtual void OnEnterTrigger() {}
    virtual void OnLeaveTrigger() {}

private:
    bool isInside = false;
};

// Opens a cave while somebody is inside.
class CaveEntrance : public SceneTrigger {
public:
    Ref<Node> CaveRoof, CaveLight;
    Ref<WorldRenderer> CaveRocks;
    std::vector<Ref<WorldRenderer>> CliffRocks;

    void ListFields(Fields& f) override;

protected:
    void OnEnterTrigger() override { Open(true); }
    void OnLeaveTrigger() override { Open(false); }

private:
    void Open(bool open);
};

enum class ShakeLevel { L1 = 0, L2 = 1, L3 = 2 };

class CameraShaker : public Component {
public:
    void ShakeCameraByLevel(ShakeLevel level);
};

// Shows the row of a particle sheet that is drawn for the side from which the camera looks.
class DirectionalTextureParticleControllerComponent : public Component {
public:
    void adjustFrame();
    void OnEnable() override { adjustFrame(); }
    void OnStart() override { adjustFrame(); }
};

// The weapons of a soldier's model, in the order in which they fire.
class SoldierWeaponInfo : public Component {
public:
    std::vector<Ref<Node>> weaponList;
    void ListFields(Fields& f) override { f("weaponList", weaponList); }
};
