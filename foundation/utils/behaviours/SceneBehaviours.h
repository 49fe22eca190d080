#pragma once
// Components of scene objects that do one small job each. The game uses only LogicObjectBindingComponent yet.

#include "engine/draw/Material.h"
#include "engine/object/Node.h"

class Camera;
class Collider;

// Holds the main camera at an angle and a distance from a point: each frame, or once at its start.
class CameraFollowComponent : public Component {
public:
    float DistanceEx = 0;  // added to the distance
    bool ExecuteOnce = false;
    Vector3 Offset;  // the point

    void OnStart() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    void Run();

    float mDistance = 18, mTurnX = 55, mTurnY = -135, mFieldOfView = 20;
    Ref<Camera> mMainCamera;
};

// Counts the colliders of the layer "Blocker" that its own one touches.
class EntityTriggerHolder : public Component {
public:
    int32_t StayingColliderCount = 0;
    Ref<Collider> mAttachedCollider;

    void OnWake() override;
    void OnFixedUpdate() override;

private:
    RefList<Collider> mStaying;
};

enum class LogicObejctBindingType : int32_t {
    None = 0,
    SafeBox = 1,
    Wall = 2,
    CommonItem = 3,
    Shelter = 4,
    Obstacle = 5,
    WoodBox = 6,
    TNT = 7,
    Dummy = 8,
    Coin = 9,
    Lake = 10,
    Wall1 = 11,
    GrassDark = 12
};
ENUM_NAMES(LogicObejctBindingType, None, SafeBox, Wall, CommonItem, Shelter, Obstacle, WoodBox, TNT, Dummy, Coin, Lake,
           Wall1, GrassDark)
enum class LogicObjectBindingFaction : int32_t { None = 0, Red = 1, Blue = 2 };
ENUM_NAMES(LogicObjectBindingFaction, None, Red, Blue)

// Says what an object is in the game. Only the debug window reads the type, to hide some kinds; nothing reads the
// faction. No content has this component yet.
class LogicObjectBindingComponent : public Component {
public:
    LogicObejctBindingType mLogicObejctBindingType = LogicObejctBindingType::None;
    LogicObjectBindingFaction mLogicObejctBindingFaction = LogicObjectBindingFaction::None;
    void ListFields(Fields& f) override {
        f("mLogicObejctBindingType", mLogicObejctBindingType)("mLogicObejctBindingFaction", mLogicObejctBindingFaction);
    }
};

class LoadSkyBox : public Component {
public:
    void Load();  // makes its material the scene's sky (World::Sky)
    void ListFields(Fields& f) override { f("m_Skybox", mSkybox); }

private:
    Ref<Material> mSkybox;
};
