#pragma once
// The swoosh behind a swung weapon: a ribbon between two points of its blade, which fades after a short life. It shows
// in the mesh renderer of its own node, while it is told to, or during given frames of given clips of the figure.
// Only tests use it.

#include "engine/world/MeshRenderer.h"

class Animator;

struct TrailSection {
    Vector3 BeginPoint, EndPoint;  // in the world
    double CreateTime = 0;
};

// The frames of a clip during which a trail grows.
struct TrailEmitClip {
    std::string Name;
    int32_t Layer = 0, StartFrame = 0, EndFrame = 0;
    void ListFields(Fields& f) { f("name", Name)("layer", Layer)("startFrame", StartFrame)("endFrame", EndFrame); }
};

class WeaponTrail : public Component {
public:
    float m_LifeTime = 0.25f;  // of a section, in seconds
    Ref<Node> m_BeginTransform, m_EndTransform;
    float m_MinVertexDistance = 0.1f;  // the first point moves farther before the next section
    Color m_StartColor, m_EndColor{1, 1, 1, 0};
    bool m_MeshSubdivision = false;  // a curve through the sections
    bool m_IsBindAnimationClip = false;
    bool m_IsEmit = false;
    std::vector<TrailEmitClip> m_EmitClipL;

    Ptr<Mesh> GetMesh() const { return mMesh; }

    void OnWake() override;
    void OnStart() override;
    void OnLateUpdate() override;  // the figure has taken its pose
    void ListFields(Fields& f) override;

private:
    bool IsClipEmitting(const TrailEmitClip& clip) const;
    void createTrail();
    void SmoothNewest();
    void updateTrail();

    Ref<Animator> mAnimator;
    Ref<Mesh> mMesh;
    std::vector<TrailSection> mSections, mSmoothedSections;  // the oldest first
};

// A curve through points, with so many more between each two.
std::vector<Vector3> NewCatmullRom(const std::vector<Vector3>& points, int32_t slices);
