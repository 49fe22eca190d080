#pragma once
// Where UI is drawn. The topmost canvas of a tree fills the screen or the view of a camera. Those below it group a part
// of it: they can be switched off with everything they hold, and may sort on their own.
//
// What is drawn later is hit first: by camera, then by sort number, then by place in the tree.
//
// The UI is 640 units wide, whatever the screen; its height follows the screen's shape. 100 units are one world unit.

#include "engine/object/Node.h"
#include "engine/ui/UiPart.h"

class Camera;
class Graphic;
struct DrawOrder;

enum class CanvasMode {
    LeadsCamera,    // stays where it is; its camera stands before it and shows exactly the canvas
    FollowsCamera,  // fills the view of its camera, wherever that goes
    InWorld         // a thing in the world, with a size of its own
};
ENUM_NAMES(CanvasMode, LeadsCamera, FollowsCamera, InWorld)

class Canvas : public Component {
public:
    static constexpr UiPart PartKind = UiPart::Canvas;
    static constexpr float UnitsInWorldUnit = 100;

    Canvas();
    ~Canvas() override;

    // The one on the node, or the nearest above it.
    static Ptr<Canvas> Of(Ptr<Node> node);
    Ptr<Canvas> Root();

    // Camera, mode and size count only on the root. Without a camera, it is drawn on the screen itself, over what
    // cameras show.
    Ptr<Camera> GetCamera();
    void SetCamera(Ptr<Camera> newCamera);
    CanvasMode Mode() const { return mode; }
    void SetMode(CanvasMode newMode);  // only tests call it
    // The size in units; a height of 0 follows from the screen's shape, and so does a width of 0.
    void SetUnits(Vector2 newUnits);
    float PixelScale();  // screen pixels for one unit

    // Its own, or that of the canvas above.
    int SortNumber();
    void SetSortNumber(int number);  // sorts on its own from now on
    bool SortsOnItsOwn() const { return ownSort; }
    void SetSortsOnItsOwn(bool own);
    bool IsPixelPerfect() const { return pixelPerfect; }
    void SetPixelPerfect(bool perfect) { pixelPerfect = perfect; }

    // The hit targets under a screen point, the front one first: invisible ones too, cut by clips, alpha groups and
    // their own filters.
    static std::vector<Ref<Graphic>> GraphicsAt(Vector2 screenPoint);
    // The places of all hit targets, the front one last: the bounds of what clips leave of them, which may be empty.
    struct HitPlace {
        Node* node;
        Rect area;  // on the screen
    };
    static std::vector<HitPlace> HitPlaces();

    // A screen point in a node's own points, on its plane; false when the plane is seen from the side.
    static bool LocalPoint(Ptr<Node> node, Vector2 screenPoint, Vector2& point);

    // What surrounds the graphics on a node has changed: alpha groups, masks.
    static void MarkStale(Ptr<Node> node);

    // ---- the engine's frame ----
    // Updates everything that has changed on the canvases: places, sizes, meshes. Can also be called in the middle of a
    // frame.
    static void UpdateAll();
    // What this camera shows, brought to the pixels of its screen; none: what lies on the screen itself.
    static std::vector<Canvas*> PlaceAll(Ptr<Camera> seenBy);
    static void Draw(Ptr<Camera> seenBy);  // those that this camera shows; none: those on the screen itself
    // Whether solid pictures on them, such as a page's background, leave nothing to be seen of what lies below.
    static bool FillsScreen(Ptr<Camera> seenBy);
    // A canvas in the world with a sort number below 0 is a backdrop: everything else in the world stands before it.
    static void DrawBackdrops(Ptr<Camera> seenBy);

    void ListFields(Fields& f) override;
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnBelowChanged() override;
    void OnAnimated() override;

private:
    static std::vector<Canvas*> InOrder();  // those with an order of their own, from back to front
    static std::vector<Canvas*> InReach();  // of these, the ones that are on the screen
    void Fit();
    void FollowCamera(float height);  // in units
    void LeadCamera(float height);
    Matrix WorldToPixels();                // which count from the top left, as they are drawn
    Vector2 FromTop(Vector2 screenPoint);  // the same pixel: screen points count from the bottom left
    Ptr<Camera> ViewCamera();
    void AddHitPlaces(std::vector<HitPlace>& places);
    void AddGraphicsAt(Vector2 screenPoint, std::vector<Ref<Graphic>>& hits);
    bool IsBackdrop() const { return mode == CanvasMode::InWorld && sortNumber < 0; }

    Ref<Camera> camera;
    Vector2 units{640, 0};  // as SetUnits got them
    CanvasMode mode = CanvasMode::LeadsCamera;
    int32_t sortNumber = 0;
    bool ownSort = false, pixelPerfect = false;
    std::unique_ptr<DrawOrder> order;
};

// Fades everything on its node and below, and can switch off presses and controls there.
class AlphaGroup : public Component {
public:
    static constexpr UiPart PartKind = UiPart::AlphaGroup;

    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha);
    bool TakesHits() const { return takesHits; }
    void SetTakesHits(bool takes);
    // Controls ask IsInteractable(node), which answers for all groups above.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool allow) { interactable = allow; }
    static bool IsInteractable(Ptr<Node> node);

    void OnAnimated() override;
    void ListFields(Fields& f) override;

private:
    float alpha = 1;
    bool interactable = true, takesHits = true;
};
