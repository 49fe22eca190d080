#pragma once
// Draw particles and meshes between the parts of a view, instead of in the world. Each hides the renderer
// that it replaces.

#include "engine/ui/Graphic.h"

class MeshRenderer;
class ParticleSystem;
class ScrollArea;
struct Particle;

class ShurikenCanvasRenderer : public Graphic {
public:
    static constexpr int MAX_COUNT = 30;  // particles
    float SizeMultiplier = 100;           // canvas units for one of the particles'
    int32_t MyTick = 2;                   // it is redrawn every MyTick frames

    void OnWake() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    Ptr<Texture> MainTexture() const override;
    void ListFields(Fields& f) override;

private:
    void AddParticle(MeshBuilder& mesh, const Particle& particle) const;

    Ref<ParticleSystem> mParticles;
    int32_t mFramesSinceDrawn = 0;
};

// Its picture may be scrolled and tinted. No template has a mesh yet.
class ScrollUVMeshCanvasRenderer : public Graphic {
public:
    Vector4 MyMainTexST{1, 1, 0, 0};  // scale and offset of the picture
    Color MyTintColor;

    void OnStart() override;
    void OnUpdate() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    Ptr<Texture> MainTexture() const override;
    void ListFields(Fields& f) override;

private:
    Ref<MeshRenderer> mShape;
    Vector4 mShownST;
    Color mShownTint;
};

// Scrolled sideways only, by a clip or its template.
class MeshCanvasRenderer : public ScrollUVMeshCanvasRenderer {
public:
    float MainTexSTZ = 0;

    void OnUpdate() override;
    void ListFields(Fields& f) override;
};

// Plays particles only while their node is within the height of the list that it lies in. Nobody uses it yet.
class MaskParticleHelper : public Component {
public:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<ScrollArea> mList;
    bool mIsPlaying = false;
};
