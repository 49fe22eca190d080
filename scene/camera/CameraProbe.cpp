/*
 * Decides whether the ground that a camera sees lies inside a polygon and clear of its holes, and
 * offers the polygon's edges as directions to move along. InBorders scales the polygon if asked,
 * casts the view's corners onto the ground and then tests them. The view stays stored, so the
 * size, point and line queries answer for the last InBorders call and find nothing before the
 * first. Edge directions are taken once from the unscaled corners, since scaling doesn't turn
 * them.
 */
#include "scene/camera/CameraProbe.h"

#include <algorithm>

#include "engine/world/Camera.h"

namespace {

// This order is kept in the stored view: GetCameraSizeOnGround measures from corner 0 to its
// neighbours 1 and 3.
constexpr Vector2 viewCorners[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
constexpr float slideAngle = 80;  // degrees between a move and the edge that it may follow

float CrossOf(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// The corners of a unit quad, taken through the node's position, rotation and scale. A quad lying
// flat at (50, 0, 50) with scale 100 gives corners from 0 to 100 on both axes.
CameraProbeProperty::Polygon CornersOf(Ptr<Node> quad) {
    CameraProbeProperty::Polygon corners;
    for (Vector2 corner : {Vector2{-0.5f, -0.5f}, Vector2{0.5f, -0.5f}, Vector2{0.5f, 0.5f}, Vector2{-0.5f, 0.5f}}) {
        Vector3 place = quad->WorldPoint(corner);
        corners.push_back({place.x, place.z});
    }
    return corners;
}

}  // namespace

CameraProbeProperty::CameraProbeProperty(Ptr<Node> quad, Ptr<Node> scale, const std::vector<Ref<Node>>& holeQuads)
    : CameraProbeProperty(quad->Name(), CornersOf(quad)) {
    if (scale) scaleRange = scale->LocalScale().XY();
    for (const Ref<Node>& hole : holeQuads) holes.push_back(CornersOf(hole));
}

// Members are initialized in the order of their declaration, so `corners` is filled before
// `cornersInUse` copies it. The modulo below closes the ring: the last edge leads back to the
// first corner.
CameraProbeProperty::CameraProbeProperty(std::string name, Polygon points)
    : name(std::move(name)), corners(std::move(points)), cornersInUse(corners) {
    for (size_t i = 0; i < corners.size(); ++i)
        edges.push_back((corners[(i + 1) % corners.size()] - corners[i]).Normalized());
}

// Sums cross products around the ring, which gives twice the signed area. The sign depends on the
// winding, hence the absolute value; the area must exceed half a square unit.
bool CameraProbeProperty::HasRoom() const {
    float twiceTheArea = 0;
    for (size_t i = 0; i < corners.size(); ++i) twiceTheArea += CrossOf(corners[i], corners[(i + 1) % corners.size()]);
    return std::abs(twiceTheArea) > 1;
}

Vector2 CameraProbeProperty::Middle() const {
    Vector2 sum;
    for (Vector2 corner : cornersInUse) sum += corner;
    return sum / static_cast<float>(cornersInUse.size());
}

bool CameraProbeProperty::InBorders(const Camera& camera, float scale, bool grows) {
    if (grows) ScaleBorders(scale);
    StoreView(camera);
    return HoldsView();
}

// The border grows and shrinks from one corner, which stays where it is.
void CameraProbeProperty::ScaleBorders(float scale) {
    // std::clamp needs an upper bound that isn't below the lower one, hence the max. With a range
    // of 1 to 1.6, a scale of 9 becomes 1.6, and a corner at x 0 with the fixed one at 100 moves
    // to -60.
    if (scaleRange) scale = std::clamp(scale, scaleRange->x, std::max(scaleRange->x, scaleRange->y));
    const Vector2 fixedCorner = corners[2];
    // Starts from the unscaled corners, so repeated calls don't add up.
    for (size_t i = 0; i < corners.size(); ++i) cornersInUse[i] = fixedCorner + (corners[i] - fixedCorner) * scale;
}

void CameraProbeProperty::StoreView(const Camera& camera) {
    view.clear();
    for (Vector2 corner : viewCorners) {
        Ray ray = camera.ViewportRay(corner);
        float distance = 0;
        Vector3 place = ray.Plane(Vector3::Up, Vector3::Zero, distance) ? ray.At(distance) : Vector3::Zero;
        view.push_back({place.x, place.z});
    }
}

bool CameraProbeProperty::HoldsView() const {
    auto within = [](const Polygon& polygon) { return [&](Vector2 point) { return PolygonHolds(polygon, point); }; };
    if (!std::all_of(view.begin(), view.end(), within(cornersInUse))) return false;
    // Both directions are needed: a small hole in the middle of the view holds none of the view's
    // corners, and a hole around the whole view has none of its own corners in it.
    return std::none_of(holes.begin(), holes.end(), [&](const Polygon& hole) {
        return std::any_of(hole.begin(), hole.end(), within(view)) ||
               std::any_of(view.begin(), view.end(), within(hole));
    });
}

Vector2 CameraProbeProperty::GetCameraSizeOnGround() const {
    return view.size() == 4 ? Vector2{Distance(view[0], view[1]), Distance(view[0], view[3])} : Vector2();
}

bool CameraProbeProperty::IsPointInCameraGround(Vector2 point) const {
    return !view.empty() && PolygonHolds(view, point);
}

bool CameraProbeProperty::IsLineInCameraGround(Vector2 start, Vector2 end) const {
    // Catches a line that begins or ends in the view; the loop below finds one that crosses it
    // with both ends outside.
    if (IsPointInCameraGround(start) || IsPointInCameraGround(end)) return true;
    Vector2 meeting;
    for (size_t i = 0; i < view.size(); ++i)
        if (LineSegementsIntersect(start, end, view[i], view[(i + 1) % view.size()], meeting)) return true;
    return false;
}

Vector2 CameraProbeProperty::FindNearestDirection(Vector2 forward) const {
    float smallestAngle = 360;
    Vector2 nearest;
    for (Vector2 edge : edges) {
        // An edge counts both ways here. For (-1, 0.1) the edge (1, 0) is about 174 degrees off,
        // so its slope is about 6 and it is returned turned round, as (-1, 0).
        float angle = Angle(forward, edge), slope = std::min(angle, 180 - angle);
        if (slope >= smallestAngle) continue;
        smallestAngle = slope;
        nearest = angle > 90 ? -edge : edge;
    }
    return nearest;
}

void CameraProbeProperty::FindTwoSmallerDirection(Vector2 forward, Vector2& first, Vector2& second) const {
    std::vector<std::pair<float, Vector2>> found;
    // Unlike above, edges count only in their own direction. On a square, (3, 1) finds (0, 1) at
    // about 72 degrees and (1, 0) at about 18, which are then swapped.
    for (Vector2 edge : edges)
        if (float angle = Angle(forward, edge); angle < slideAngle && found.size() < 2) found.push_back({angle, edge});
    if (found.size() == 2 && found[1].first < found[0].first && found[1].first > 0) std::swap(found[0], found[1]);
    first = !found.empty() ? found[0].second : Vector2();
    second = found.size() > 1 ? found[1].second : Vector2();
}

bool CameraProbeProperty::LineSegementsIntersect(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, Vector2& meeting) {
    meeting = {};
    const Vector2 first = p2 - p1, second = p4 - p3, between = p3 - p1;
    const float cross = CrossOf(first, second);
    // Parallel stretches would divide by zero below.
    if (cross == 0) return false;
    // As parts of each stretch.
    const float onFirst = CrossOf(between, second) / cross, onSecond = CrossOf(between, first) / cross;
    if (onFirst < 0 || onFirst > 1 || onSecond < 0 || onSecond > 1) return false;
    meeting = p1 + first * onFirst;
    return true;
}
