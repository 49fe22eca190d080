/*
 * Moves, scales and turns scene nodes. The move is handed to a tween once, with the target's
 * position read at that moment, while scaling and turning are worked out anew in each update.
 */
#include "foundation/toolkit/motion/SceneMovers.h"

#include "engine/time/Clock.h"
#include "engine/world/Camera.h"

void ObjectMover::Move() {
    Tween::Move(GetNode(), MoveToTrans->Position(), Duration)->SetDelay(Delay)->SetEase(MoveEase);
}

void ObjectMover::ListFields(Fields& f) {
    f("moveToTrans", MoveToTrans)("duration", Duration)("delay", Delay)("ease", MoveEase);
}

void ObjectSacler::OnStart() { mStart = Clock::GameTime(); }

void ObjectSacler::OnUpdate() {
    const auto time = static_cast<float>(Clock::GameTime() - mStart);
    if (mIsDone || time < BeginTime) return;
    // This is settled before the scale, so the last write is exactly EndScale. Equal times also
    // end here, before the division by their difference could be reached.
    mIsDone = time >= EndTime;
    ScaleObject(mIsDone ? EndScale : Lerp(BeginScale, EndScale, (time - BeginTime) / (EndTime - BeginTime)));
}

void ObjectSacler::ScaleObject(float scale) {
    for (const Ref<Node>& each : ScaleTransList)
        if (each) each->SetLocalScale({scale, scale, scale});
}

void ObjectSacler::ListFields(Fields& f) {
    f("beginTime", BeginTime)("endTime", EndTime)("beginScale", BeginScale)("endScale", EndScale);
    f("scaleTransList", ScaleTransList);
}

void LookAtCamera::OnLateUpdate() {
    if (Ptr<Camera> camera = Camera::Main()) GetNode()->SetRotation(camera->GetNode()->Rotation());
}
