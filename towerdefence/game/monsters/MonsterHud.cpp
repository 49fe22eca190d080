/*
 * Draws a monster's bar of hit points and flies its damage numbers. BloodCtrl builds two flat
 * strips along the camera's right and up axes. MonsterHud hands each hit to a HurtNumber whose
 * node is inactive; that one moves and grows on its own, then switches its node off and so is free
 * again.
 */
#include "towerdefence/game/monsters/MonsterHud.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/towers/TowerMover.h"

namespace TD {
namespace {

Vector3 RandomOffset(const Vector3& spread, float from, float to) {
    return spread * Vector3{Random::Range(from, to), Random::Range(from, to), Random::Range(from, to)};
}

// Interpolates direction and length separately.
Vector3 AlongSphere(const Vector3& from, const Vector3& to, float t) {
    t = std::min(t, 1.0f);
    // A zero vector has no direction to turn from or to, so these are mixed in a straight line.
    if (from == Vector3::Zero || to == Vector3::Zero) return Lerp(from, to, t);
    const Quaternion rotation = Quaternion::Slerp({}, Quaternion::FromToRotation(from, to), t);
    return rotation * from.Normalized() * Lerp(from.Length(), to.Length(), t);
}

}  // namespace

void BloodCtrl::Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const {
    const Vector3 middle = GetNode()->Position(), right = camera.GetNode()->Right(), up = camera.GetNode()->Up();
    WorldPiece& piece = pieces.emplace_back();
    const auto strip = [&](float share, float rim, const Color& color) {
        // With a width of 0.6 and a share of 0.25 the strip runs from -0.3 to -0.15, so the bar
        // empties towards the left.
        const float left = -Size.x / 2 - rim, end = Size.x * (share - 0.5f) + rim, top = Size.y / 2 + rim;
        // Both strips share one piece, so the corners of the second must count from the vertices
        // already there.
        const int first = static_cast<int>(piece.vertices.size());
        for (Vector2 corner : {Vector2{left, top}, {end, top}, {end, -top}, {left, -top}})
            piece.vertices.push_back({middle + right * corner.x + up * corner.y, {}, color});
        for (int corner : {0, 1, 2, 0, 2, 3}) piece.triangles.push_back(first + corner);
    };
    strip(1, Size.y / 4, Ground);
    strip(Value, 0, Value < ShowRedThreshold ? Red : Green);
}

void BloodCtrl::ListFields(Fields& f) {
    WorldRenderer::ListFields(f);
    f("size", Size)("green", Green)("red", Red)("ground", Ground)("redBelow", ShowRedThreshold);
}

void HurtNumber::Play(const std::string& hit, const Color& color) {
    const Vector3 offset = RandomOffset(m_PosOffset, -1, 1.5f), extraScale = RandomOffset(m_ScaleOffset, 0, 4);
    // The start gets half of the random offset and the target all of it, so numbers spread as they
    // fly.
    mStart = m_StartTarget->LocalPosition() + offset / 2;
    mTarget = m_Target->LocalPosition() + offset;
    mStartScale = m_StartTarget->LocalScale() + extraScale / 2;
    mTargetScale = m_Target->LocalScale() + extraScale;
    mPassedSeconds = 0;
    m_txtHurt->Words = hit;
    m_txtHurt->Shade = color;
    SetActive(true);
    // Sets the first pose now, or the text would keep the one where its last flight ended.
    OnUpdate();
}

void HurtNumber::OnUpdate() {
    mPassedSeconds += static_cast<float>(Clock::FrameTime());
    if (mPassedSeconds > m_TotalTime) return SetActive(false);
    if (Ptr<Camera> camera = TowerMover::GetCamera()) GetNode()->SetRotation(camera->GetNode()->Rotation());
    // It arrives after two thirds of its time; then only its size changes.
    m_txtHurt->GetNode()->SetLocalPosition(AlongSphere(mStart, mTarget, mPassedSeconds * 1.5f / m_TotalTime));
    m_txtHurt->GetNode()->SetLocalScale(AlongSphere(mStartScale, mTargetScale, mPassedSeconds / m_TotalTime));
}

void HurtNumber::ListFields(Fields& f) {
    f("text", m_txtHurt)("from", m_StartTarget)("to", m_Target)("spread", m_PosOffset)("growth", m_ScaleOffset);
    f("seconds", m_TotalTime);
}

void MonsterHud::ShowNumber(const std::string& hit, const Color& color) {
    for (const Ref<HurtNumber>& number : m_HurtNumbers)
        if (!number->IsPlaying()) return number->Play(hit, color);
    // Reached only when all numbers are flying. The copy stays in the list for later hits, and
    // Play overwrites the pose and words it took from the first.
    Ptr<Node> first = m_HurtNumbers.at(0)->GetNode();
    m_HurtNumbers.emplace_back(first->Clone(first->Parent())->Get<HurtNumber>())->Play(hit, color);
}

}  // namespace TD
