/*
 * Turns pointer input into movement and zoom of the main camera, and holds small scene components
 * for triggers, a cave, a camera shake and a particle sheet. In SceneObserver the pointer events
 * mainly record where the fingers are; OnUpdate turns the differences into position and
 * fieldOfView and then writes both to the camera. So whoever moves the camera from elsewhere is
 * overruled at the next update, until a press copies the camera's place into position.
 * SceneTrigger guards entering and leaving with one flag and calls a hook before the caller's
 * callback; CaveEntrance does its work in these hooks.
 */
#include "scene/scripts/SceneScripts.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/Tween.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/WorldRenderer.h"

// ---- SceneObserver ----

namespace {
constexpr float fovMin = 10, fovMax = 22, moveSmooth = 0.15f, scaleUnit = 0.1f;
const Vector3 defaultPosition(220, 300, -160), defaultAngles(45, -45, 0);
}  // namespace

// Stores the place alone; the camera goes there at the next OnUpdate that has a camera.
void SceneObserver::InitCamera() { position = defaultPosition; }

void SceneObserver::OnStart() { camera = Camera::Main(); }

void SceneObserver::OnDisable() {
    Graphic::OnDisable();
    // A finger left in the list would count beside the next press and turn a drag into a zoom.
    fingers.clear();
    hasTurned = false;
}

SceneObserver::Finger* SceneObserver::Find(int32_t id) {
    for (Finger& finger : fingers)
        if (finger.id == id) return &finger;
    return nullptr;
}

void SceneObserver::OnPointerDown(PointerEvent* event) {
    if (!event || !camera) return;
    isDrag = false;
    // Starts from where the camera really stands, as something else may have set it since the last
    // update.
    position = camera->GetNode()->Position();
    fingers.push_back({event->Finger, event->Position, event->Position});
}

void SceneObserver::OnDrag(PointerEvent* event) {
    isDrag = true;
    if (Finger* finger = event ? Find(event->Finger) : nullptr) finger->now = event->Position;
}

void SceneObserver::OnPointerUp(PointerEvent* event) {
    if (!event) return;
    // Adds the way since the last update, which the next one could no longer see once the finger
    // is erased.
    if (isDrag && fingers.size() == 1) MoveCamera(fingers[0].last, event->Position);
    std::erase_if(fingers, [&](const Finger& finger) { return finger.id == event->Finger; });
}

void SceneObserver::OnPointerClick(PointerEvent* event) {
    RayHit hit;
    if (!event || isDrag || !camera || !Raycast::Nearest(camera->ScreenRay(event->Position), hit)) return;
    OnClickSceneEntity(hit.collider->GetNode());
}

void SceneObserver::OnUpdate() {
    if (!camera) return;
    if (fingers.size() == 1) MoveCamera(fingers[0].last, fingers[0].now);
    if (fingers.size() > 1)
        ScaleCamera(Distance(fingers[0].now, fingers[1].now) - Distance(fingers[0].last, fingers[1].last));
    // Uses up the difference, so that a resting finger moves nothing and the finger left after a
    // zoom doesn't make the view jump.
    for (size_t i = 0; i < std::min<size_t>(fingers.size(), 2); ++i) fingers[i].last = fingers[i].now;
    if (fingers.empty()) isDrag = false;  // not at the release: the click comes after that
    if (!std::exchange(hasTurned, true)) camera->GetNode()->SetRotation(Quaternion::Euler(defaultAngles));
    camera->GetNode()->SetPosition(position);
    camera->FieldOfView = fieldOfView;
}

// The ground follows the finger.
void SceneObserver::MoveCamera(Vector2 from, Vector2 to) {
    if (!camera || from == to) return;
    // Start minus end, because the camera goes against the finger. With a yaw of -45 and a drag of
    // 100 pixels to the right, (-100, 0, 0) turns into about (-70.7, 0, -70.7), and moveSmooth
    // makes that -10.6 on x and on z.
    const Vector2 moved = from - to;
    const float yaw = camera->GetNode()->Rotation().EulerAngles().y;
    const Vector3 onGround = Quaternion::Euler(0, yaw, 0) * Vector3(moved.x, 0, moved.y);
    position = position + onGround * moveSmooth;
    // The height is the camera's own, so a drag can't change it.
    position = {std::clamp(position.x, xMin, xMax), camera->GetNode()->Position().y,
                std::clamp(position.z, zMin, zMax)};
}

// Fingers that part narrow the view: 50 pixels further apart take 16 degrees to 11, and another 50
// stop at fovMin.
void SceneObserver::ScaleCamera(float difference) {
    fieldOfView = std::clamp(fieldOfView - difference * scaleUnit, fovMin, fovMax);
}

void SceneObserver::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("xMin", xMin)("xMax", xMax)("zMin", zMin)("zMax", zMax);
}

// ---- triggers ----

void SceneTrigger::OnStart() {
    if (!TriggerCollider) TriggerCollider = GetNode()->Get<Collider>();
}

void SceneTrigger::EnterTrigger(Callback<SceneTriggerType> enterAction) {
    // The flag changes before the hook and the callback run, so both already see InTrigger() as
    // true, and a repeated entering reaches neither.
    if (std::exchange(isInside, true)) return;
    OnEnterTrigger();
    enterAction(triggerType);
}

void SceneTrigger::LeaveTrigger(Callback<SceneTriggerType> leaveAction) {
    if (!std::exchange(isInside, false)) return;
    OnLeaveTrigger();
    leaveAction(triggerType);
}

void SceneTrigger::ListFields(Fields& f) { f("triggerCollider", TriggerCollider)("triggerType", triggerType); }

void CaveEntrance::Open(bool open) {
    if (CaveRocks) CaveRocks->SetEnabled(open);
    for (const Ref<WorldRenderer>& rock : CliffRocks)
        if (rock) rock->SetEnabled(!open);
    if (CaveLight) CaveLight->SetActive(open);
    Ptr<Animator> roof = CaveRoof ? CaveRoof->Get<Animator>() : nullptr;
    // Rocks and light have been switched by now, so a cave without an animated roof or without a
    // type still gets these.
    if (roof == nullptr || triggerType == SceneTriggerType::None) return;
    // The roof's animator opens and closes it with 3 and 4, at the border of the cave with 1 and 2.
    const int32_t opening = triggerType == SceneTriggerType::CaveEvent ? 3 : 1, closing = opening + 1;
    roof->SetInteger("state", open ? opening : closing);
}

void CaveEntrance::ListFields(Fields& f) {
    SceneTrigger::ListFields(f);
    f("caveRoof", CaveRoof)("caveLight", CaveLight)("caveRocks", CaveRocks)("cliffRocks", CliffRocks);
}

// ---- CameraShaker ----

void CameraShaker::ShakeCameraByLevel(ShakeLevel level) {
    struct Config {
        double duration;
        float strength;
        int vibrato;
    };
    constexpr Config configs[] = {{0.1, 0.07f, 30}, {0.1, 0.1f, 40}, {0.13, 0.15f, 50}};
    const auto index = static_cast<size_t>(level);
    // The level is the row of the table, so the rows must keep the order of ShakeLevel. A negative
    // level becomes a huge index and ends here too.
    if (index >= std::size(configs)) return;
    const Config& config = configs[index];
    Tween::Shake(GetNode(), config.duration, config.strength, config.vibrato, /*randomness=*/0, /*fadeOut=*/true);
}

// ---- particles ----

void DirectionalTextureParticleControllerComponent::adjustFrame() {
    Ptr<ParticleSystem> particles = GetNode()->Get<ParticleSystem>();
    Ptr<Camera> camera = Camera::Main();
    if (particles == nullptr || camera == nullptr || GetNode()->Parent() == nullptr) return;
    float angle = GetNode()->Parent()->Rotation().EulerAngles().y - camera->GetNode()->Rotation().EulerAngles().y;
    // fmod keeps the sign, hence the full turn added first: a parent at 80 and a camera at 200
    // give -120, then 240. Of 8 rows that picks 5.33, cut to row 5.
    angle = std::fmod(angle + 360, 360.0f);
    particles->Sheet.Row = static_cast<int32_t>(angle / 360 * static_cast<float>(particles->Sheet.TilesY));
}
