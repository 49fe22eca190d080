/*
 * Implements three components that share no state: one places the main camera, one logs and counts
 * the colliders it touches at each fixed update, one sets a sky when told to. Without a camera,
 * collider or material they do nothing.
 */
#include "foundation/utils/behaviours/SceneBehaviours.h"

#include <algorithm>

#include "engine/object/Stage.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/WorldRenderer.h"
#include "foundation/basic/logging/QNLogger.h"

void CameraFollowComponent::OnStart() {
    mMainCamera = Camera::Main();
    if (ExecuteOnce) Run();
}
void CameraFollowComponent::OnUpdate() {
    if (!ExecuteOnce) Run();
}
void CameraFollowComponent::ListFields(Fields& f) {
    f("ParamDistance", mDistance)("ParamRotateX", mTurnX)("ParamRotateY", mTurnY);
    f("FieldOfView", mFieldOfView)("DistanceEx", DistanceEx)("ExecuteOnce", ExecuteOnce)("Offset", Offset);
}

void CameraFollowComponent::Run() {
    if (!mMainCamera) return;
    Ptr<Node> eye = mMainCamera->GetNode();
    eye->SetRotation(Quaternion::Euler(mTurnX, mTurnY, 0));
    // Forward follows from the rotation, so that is set first. Going back along it keeps Offset in
    // the middle of the view, 18 units ahead by default.
    eye->SetPosition(Offset - eye->Forward() * (mDistance + DistanceEx));
    mMainCamera->FieldOfView = mFieldOfView;
}

void EntityTriggerHolder::OnWake() { mAttachedCollider = Get<Collider>(); }

void EntityTriggerHolder::OnFixedUpdate() {
    if (!mAttachedCollider) return;
    RefList<Collider> touched = Raycast::Touching(*mAttachedCollider, Layers::Mask(Layers::Index("Blocker")));
    // Logs what the first list has and the second lacks, so swapping them turns arrivals into
    // departures. Both calls need mStaying as the last update left it, which is why it is replaced
    // afterwards.
    auto notify = [](const char* what, const RefList<Collider>& those, const RefList<Collider>& known) {
        for (const Ref<Collider>& each : those)
            if (std::find(known.begin(), known.end(), each) == known.end()) QNLogger::Log(what + each->Name());
    };
    notify("trigger enter", touched, mStaying);
    notify("trigger leave", mStaying, touched);
    mStaying = std::move(touched);
    StayingColliderCount = static_cast<int32_t>(mStaying.size());
}

void LoadSkyBox::Load() {
    if (mSkybox) World::SetSky(mSkybox);
}
