/*
 * Builds a ribbon mesh anew each frame from places that two nodes have passed. OnLateUpdate
 * decides whether the trail grows, createTrail records a section when the first node has moved far
 * enough, and updateTrail drops expired sections and turns the rest into triangles. With
 * subdivision on, a second, denser list is kept beside the recorded sections, and SmoothNewest
 * lays a curve through its newest part. Both lists run from the oldest to the newest and lose
 * sections at the front as they expire.
 */
#include "foundation/toolkit/WeaponTrail.h"

#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"

namespace {

constexpr size_t sectionsOfCurve = 4;
constexpr int32_t slices = 4;

// A section goes only when it is older than the life time; at exactly that age it stays for one
// more mesh, with age 1.
void RemoveExpired(std::vector<TrailSection>& sections, float lifeTime) {
    std::erase_if(sections, [&](const TrailSection& each) { return Clock::GameTime() > each.CreateTime + lifeTime; });
}

}  // namespace

// Returns 1 + (points - 1) * (slices + 1) points, so 4 points with 4 slices give 16; fewer than
// two points give none. The curve passes through each given point: at t = 1 the weights of the
// four points are 0, 0, 1, 0. Halfway, at t = 0.5, they are -0.0625, 0.5625, 0.5625, -0.0625.
std::vector<Vector3> NewCatmullRom(const std::vector<Vector3>& points, int32_t slices) {
    if (points.size() < 2) return {};
    std::vector<Vector3> curve{points[0]};
    const size_t last = points.size() - 1;
    for (size_t start = 0; start < last; ++start) {
        // The first and last stretch lack a neighbour, so the end point stands in for it.
        const Vector3 &previous = points[start ? start - 1 : 0], &from = points[start], &to = points[start + 1],
                      &next = points[std::min(start + 2, last)];
        for (int32_t step = 1; step <= slices + 1; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(slices + 1), t2 = t * t, t3 = t2 * t;
            curve.push_back(previous * (t2 - 0.5f * t3 - 0.5f * t) + from * (1.5f * t3 - 2.5f * t2 + 1) +
                            to * (2 * t2 - 1.5f * t3 + 0.5f * t) + next * (0.5f * t3 - 0.5f * t2));
        }
    }
    return curve;
}

void WeaponTrail::OnWake() {
    mMesh = Make<Mesh>();
    Ptr<MeshRenderer> renderer = GetNode()->GetOrAdd<MeshRenderer>();
    // The renderer is given the mesh once; updateTrail later changes that same mesh in place.
    renderer->SetMesh(mMesh);
    renderer->Glows = true;
}

// The animator is looked up only here, so the clip binding has to be switched on before this runs.
// Without an animator IsClipEmitting stays false. A clip name that the controller lacks is only
// logged.
void WeaponTrail::OnStart() {
    if (!m_IsBindAnimationClip) return;
    mAnimator = GetNode()->GetAbove<Animator>();
    if (!mAnimator || !mAnimator->Controller()) return;
    const std::vector<Ref<AnimationClip>> clips = mAnimator->Controller()->Clips();
    for (const TrailEmitClip& emitClip : m_EmitClipL)
        if (std::none_of(clips.begin(), clips.end(), [&](const auto& clip) { return clip->Name() == emitClip.Name; }))
            Log::Error("The animator has no clip {0}", emitClip.Name);
}

void WeaponTrail::OnLateUpdate() {
    // When bound to clips, m_IsEmit is overwritten each frame, so a value set by hand doesn't
    // last.
    if (m_IsBindAnimationClip)
        m_IsEmit = std::any_of(m_EmitClipL.begin(), m_EmitClipL.end(),
                               [this](const TrailEmitClip& clip) { return IsClipEmitting(clip); });
    if (m_IsEmit) createTrail();
    // Runs even when nothing is emitted, so that the rest of the trail fades out. It comes after
    // createTrail, so that a new section shows in the same frame.
    updateTrail();
}

bool WeaponTrail::IsClipEmitting(const TrailEmitClip& clip) const {
    if (!mAnimator) return false;
    for (const Ref<AnimationClip>& playing : mAnimator->PlayingClips(clip.Layer)) {
        if (playing->Name() != clip.Name) continue;
        // The state time is taken as a share of the clip: 0.5 of a clip of 2 seconds at 30 frames
        // a second is frame 30. Both the start and the end frame count as inside.
        const float frame = mAnimator->StateTime(clip.Layer) * playing->FrameRate * playing->Length;
        return static_cast<float>(clip.StartFrame) <= frame && frame <= static_cast<float>(clip.EndFrame);
    }
    return false;
}

void WeaponTrail::createTrail() {
    const TrailSection section{m_BeginTransform->Position(), m_EndTransform->Position(), Clock::GameTime()};
    const bool isFirst = mSections.empty();
    // Only the first point is measured, so turning the blade around it adds no section. Squared
    // lengths spare the root.
    if (!isFirst &&
        (section.BeginPoint - mSections.back().BeginPoint).SquaredLength() <= m_MinVertexDistance * m_MinVertexDistance)
        return;
    mSections.push_back(section);
    if (!m_MeshSubdivision) return;
    // As many as the curve has up to here, so that it can take their places.
    mSmoothedSections.insert(mSmoothedSections.end(), isFirst ? 1 : slices + 1, section);
    if (mSections.size() >= sectionsOfCurve) SmoothNewest();
}

// The curve through the newest sections takes the place of what stood between them.
void WeaponTrail::SmoothNewest() {
    std::vector<Vector3> begins, ends;
    const auto from = mSections.end() - sectionsOfCurve;
    for (auto section = from; section != mSections.end(); ++section) {
        begins.push_back(section->BeginPoint);
        ends.push_back(section->EndPoint);
    }
    begins = NewCatmullRom(begins, slices);
    ends = NewCatmullRom(ends, slices);
    // The times are spread evenly over the curve, so that it fades smoothly from its old end
    // instead of in whole sections.
    const double span = mSections.back().CreateTime - from->CreateTime;
    // The oldest points of the curve may have faded before their section.
    const size_t count = begins.size(), remaining = std::min(count, mSmoothedSections.size());
    // The curve is lined up with the end of the list. If 14 of 16 points remain, i runs from 2 to
    // 15 and fills places 0 to 13.
    for (size_t i = count - remaining; i < count; ++i)
        mSmoothedSections[mSmoothedSections.size() - count + i] = {
            begins[i], ends[i], from->CreateTime + span * static_cast<double>(i) / static_cast<double>(count)};
}

void WeaponTrail::updateTrail() {
    RemoveExpired(mSections, m_LifeTime);
    RemoveExpired(mSmoothedSections, m_LifeTime);
    // Emptied before the size check below, so that a trail with fewer than two sections leaves
    // nothing on screen.
    mMesh->Vertices.clear();
    mMesh->Uv.clear();
    mMesh->Colors.clear();
    mMesh->Triangles.clear();
    const std::vector<TrailSection>& sections = m_MeshSubdivision ? mSmoothedSections : mSections;
    if (sections.size() < 2) return;
    // Sections are kept in the world, but the mesh is drawn from its node. Without this the old
    // part of the ribbon would move along with the weapon.
    const Matrix toLocal = GetNode()->ToWorld().Inverse();
    for (const TrailSection& section : sections) {
        // 0 for a new section and 1 for one about to go: after 0.1 of 0.25 seconds it is 0.4. It
        // drives both the texture coordinate and the colour.
        const float age = std::clamp(static_cast<float>(Clock::GameTime() - section.CreateTime) / m_LifeTime, 0.f, 1.f);
        mMesh->Vertices.push_back(toLocal.Point(section.BeginPoint));
        mMesh->Vertices.push_back(toLocal.Point(section.EndPoint));
        mMesh->Uv.insert(mMesh->Uv.end(), {{age, 0}, {age, 1}});
        mMesh->Colors.insert(mMesh->Colors.end(), 2, Lerp(m_StartColor, m_EndColor, age));
    }
    // Even vertices are begin points and odd ones end points. Each pair of neighbouring sections
    // gives two triangles wound the same way: 0, 1, 2 and 2, 1, 3, then 2, 3, 4 and 4, 3, 5.
    for (int32_t i = 0; i + 2 < static_cast<int32_t>(mMesh->Vertices.size()); i += 2)
        mMesh->Triangles.insert(mMesh->Triangles.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
}

// Mesh, animator and sections aren't listed, as they are made while the trail runs.
void WeaponTrail::ListFields(Fields& f) {
    f("lifeTime", m_LifeTime)("beginTransform", m_BeginTransform)("endTransform", m_EndTransform);
    f("minVertexDistance", m_MinVertexDistance)("startColor", m_StartColor)("endColor", m_EndColor);
    f("meshSubdivision", m_MeshSubdivision)("isBindAnimationClip", m_IsBindAnimationClip);
    f("isEmit", m_IsEmit)("emitClips", m_EmitClipL);
}
