#pragma once
// The ground that a scene's camera may show: a polygon of four corners, with holes that the view must not touch. Points
// of the ground are (world x, world z).

#include <optional>

#include "engine/math/Rotation.h"
#include "engine/object/Node.h"

class Camera;

class CameraProbeProperty : public Counted {
public:
    using Polygon = std::vector<Vector2>;

    // From a quad that lies on the ground, with quads as holes. The scale's node tells by its local scale x and y how
    // far the polygon may shrink and grow with the zoom.
    CameraProbeProperty(Ptr<Node> quad, Ptr<Node> scale, const std::vector<Ref<Node>>& holeQuads);
    // From corners: left top, right top, right bottom, left bottom.
    CameraProbeProperty(std::string name, Polygon corners);

    const std::string& Name() const { return name; }
    const Polygon& CameraProbeVertexList() const { return corners; }

    bool HasRoom() const;  // else no view fits in
    Vector2 Middle() const;

    // Whether the camera's view lies inside. Each call also stores that view, for the functions below. With `grows`, as
    // in battles only, the polygon is scaled first, around its third corner.
    bool InBorders(const Camera& camera, float scale, bool grows);

    // ---- the view that InBorders has stored last ----
    Vector2 GetCameraSizeOnGround() const;  // the lengths of its far edge and its left edge
    bool IsPointInCameraGround(Vector2 point) const;
    bool IsLineInCameraGround(Vector2 start, Vector2 end) const;

    // ---- directions to slide along ----
    Vector2 FindNearestDirection(Vector2 forward) const;  // the edge most parallel to it, pointing the same way
    // The first two edges within 80 degrees, the nearer one first, unless it runs exactly that way; zero for what is
    // missing.
    void FindTwoSmallerDirection(Vector2 forward, Vector2& first, Vector2& second) const;

    // Where two stretches meet; ends count, parallel ones never do.
    static bool LineSegementsIntersect(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, Vector2& meeting);

private:
    void ScaleBorders(float scale);
    void StoreView(const Camera& camera);
    bool HoldsView() const;

    std::string name;
    Polygon corners, cornersInUse, edges, view;
    std::vector<Polygon> holes;
    std::optional<Vector2> scaleRange;
};
