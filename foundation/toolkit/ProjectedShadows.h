#pragma once
// Shadows of chosen objects on flat ground. What an object's "body" shows is laid flat along the light into one
// picture, as the main camera sees it, and the ground shows that picture: shadows that meet don't darken one another.
// No scene has them yet.

#include <optional>

#include "engine/draw/DrawMesh.h"
#include "engine/world/WorldRenderer.h"

class GroundShadows : public WorldRenderer {
public:
    float ShadowStrength = 1;
    Color shadowColor{0, 0, 0, 1};

    Bounds WorldBounds() const override { return mArea.value_or(Bounds()); }
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    void ListFields(Fields& f) override;
    void OnDisable() override;

protected:
    struct Caster {
        RefList<WorldRenderer> renderers;
        Vector2 shadowShift;  // on the ground, for each unit of height
        float alpha = 1;
    };
    void Show(const std::vector<Caster>& casters, float groundHeight);

    // The size of the picture: a share of the screen's, but never wider than 1280.
    static Vector2 ImageSize(Vector2 screen, float share);
    float mShareOfScreen = 1;

private:
    void DrawShadow(const Camera& camera, const Caster& caster, float groundHeight);
    // A piece's shadow in the picture; none for one that reaches behind the view.
    std::optional<DrawMesh> FlattenOntoGround(const Camera& camera, const Caster& caster, const WorldPiece& piece,
                                              float groundHeight);
    WorldPiece PictureOnGround(const Camera& camera) const;

    Ref<RenderTexture> mPicture;
    std::optional<Bounds> mArea;  // of all shadows; flat
    std::vector<WorldPiece> mShown;
};

// The shadows of many objects, as long as these are near the middle of the view.
class ShadowGenerator : public GroundShadows {
public:
    static constexpr const char* shadowGeneratorPath = "scenecommon/prefab/ShadowGenerator";

    static void AddRenderObject(Ptr<Node> obj);
    static void RemoveRenderObject(Ptr<Node> obj);

    RefList<Node> DefaultRenderObj;  // registered while it is on
    Vector2 maxRenderVerticalRange{-5, 15}, maxRenderHorizontalRange{-10, 10};
    float ShadowDirectionScaleX = 15, ShadowDirectionScaleZ = 30;  // how far the shadow of something 30 high falls
    float shadowheight = 0.2f;
    float delta = 0;  // real seconds between two updates

    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void ListFields(Fields& f) override;

private:
    bool IsVisibleDis(const Vector3& place, const Vector3& center) const;
    RefList<Node> VisibleBodies(const Camera& camera) const;

    double mLastRender = 0;  // real time
};

// The shadow of one object, along the scene's light.
class ShadowContainer : public GroundShadows {
public:
    ShadowContainer() { mShareOfScreen = 0.75f; }

    static constexpr const char* shadowGeneratorPath = "scenecommon/prefab/ShadowContainer";

    void SwitchShadow(bool bOpen) { mIsSwitchedOn = bOpen; }
    void SetLookAt(Ptr<Node> lookat) { mLookAt = lookat; }

    void OnLateUpdate() override;
    void ListFields(Fields& f) override;

private:
    Ref<Node> mLookAt;
    bool mIsSwitchedOn = true;
};
