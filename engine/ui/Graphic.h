#pragma once
// What is drawn on a canvas and can be hit there: the base of images, texts and the game's own.
//
// A graphic marks what has changed (with the Set...Dirty calls; its setters do it) and fills its mesh anew once, before
// the next drawing. If nothing has changed, the old mesh is drawn. Overridden hooks call those of the base.

#include "engine/core/SafeAction.h"
#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"
#include "engine/object/Node.h"
#include "engine/ui/MeshBuilder.h"
#include "engine/ui/UiPart.h"

class Camera;
class Canvas;
struct ScreenView;
struct Surroundings;

class Graphic : public Component {
public:
    static constexpr UiPart PartKind = UiPart::Graphic;

    const Color& GetColor() const { return color; }
    virtual void SetColor(const Color& newColor);
    // An alpha for everything that it draws, on top of its colour's.
    float DrawnAlpha() const { return drawnAlpha; }
    void SetDrawnAlpha(float alpha) { drawnAlpha = alpha; }
    // Its own, or the plain one that all others share; none clears its own.
    virtual Ptr<Material> GetMaterial() const;
    virtual void SetMaterial(Ptr<Material> newMaterial);
    bool HasOwnMaterial() const { return static_cast<bool>(material); }
    // The picture that its mesh leads into; none is plain colour.
    virtual Ptr<Texture> MainTexture() const;

    // Whether pointers can hit it; one that draws nothing still takes hits.
    bool IsHitTarget() const { return hitTarget; }
    void SetHitTarget(bool take) { hitTarget = take; }
    // Asked for a screen point inside the rectangle.
    virtual bool IsHitAt(Vector2 screenPoint, Ptr<Camera> camera) { return true; }
    // The area in which a mask with this graphic shows others: a convex line around it.
    virtual std::vector<Vector2> Outline() const;

    virtual void SetAllDirty();
    virtual void SetLayoutDirty();  // the sizes that it asks for may be others
    virtual void SetVerticesDirty();
    virtual void SetMaterialDirty();
    SafeAction<> OnVerticesDirty, OnMaterialDirty;

    // Fills an empty mesh; the base gives its rectangle in its colour.
    virtual void OnPopulateMesh(MeshBuilder& mesh);

    Ptr<Canvas> GetCanvas() const;
    // Moved to whole pixels on a pixel-perfect canvas, else as they are.
    Vector2 AdjustedToPixels(Vector2 point) const;
    Rect AdjustedRect() const;

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;
    void OnMoved() override;
    void OnAnimated() override;

    static void RebuildDirty();  // the engine's frame

protected:
    // Letters are sharp where their pixels meet those of the screen.
    virtual bool SnapsToPixels() const { return false; }

private:
    friend struct DrawOrder;

    struct Vertex {
        Vector3 position;
        Vector2 uv;
        Color32 color;
    };
    void Queue();
    void Rebuild();
    void CacheMesh(const MeshBuilder& mesh);
    int CachedIndex(int meshIndex, const MeshBuilder& mesh);
    void CacheOutlined(const std::vector<const UiVertex*>& corners);
    void Place(const ScreenView& view, const Surroundings& around);
    bool MustBePlaced(const Surroundings& around) const;
    void Draw() const;
    bool IsGrey() const;
    // Was destroyed while it is still drawn with: a plain area would be seen.
    bool IsTextureGone() const { return texture != nullptr && !texture; }

    Color color;
    Ref<Material> material;
    float drawnAlpha = 1;
    bool hitTarget = true;

    bool isQueued = false;  // for Rebuild
    // The cached mesh in its own coordinates, and what it is drawn with.
    std::vector<Vertex> vertices;
    std::vector<int> indices;
    Ref<Texture> texture;
    Ref<Material> drawnMaterial;  // none until the mesh was filled once
    // The same on the screen, and what it was placed by.
    DrawMesh drawn;
    bool isPlaced = false;
    uint32_t placedMaterialVersion = 0, placedCutNumber = 0;
    float placedAlpha = 1;
};
