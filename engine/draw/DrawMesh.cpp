#include "engine/draw/DrawMesh.h"

namespace {

using Polygon = std::vector<DrawVertex>;

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

DrawVertex Between(const DrawVertex& a, const DrawVertex& b, float t) {
    auto channel = [t](uint8_t from, uint8_t to) { return static_cast<uint8_t>(std::lround(from + (to - from) * t)); };
    return {a.position + (b.position - a.position) * t,
            a.uv + (b.uv - a.uv) * t,
            {channel(a.color.r, b.color.r), channel(a.color.g, b.color.g), channel(a.color.b, b.color.b),
             channel(a.color.a, b.color.a)}};
}

// Where a cut crosses the line between two corners, from their distances to it. Their order doesn't matter, so that
// neighbours stay joined.
DrawVertex Crossing(const DrawVertex& a, float distanceOfA, const DrawVertex& b, float distanceOfB) {
    if (distanceOfB < distanceOfA) return Crossing(b, distanceOfB, a, distanceOfA);
    return Between(a, b, distanceOfA / (distanceOfA - distanceOfB));
}

// Keeps the side on which `distance` is not below 0.
template <class Distance>
void Cut(Polygon& polygon, Polygon& scratch, Distance&& distance) {
    scratch.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
        const DrawVertex &here = polygon[i], &next = polygon[(i + 1) % polygon.size()];
        float a = distance(here), b = distance(next);
        if (a >= 0) scratch.push_back(here);
        if ((a >= 0) != (b >= 0)) scratch.push_back(Crossing(here, a, next, b));
    }
    polygon.swap(scratch);
}

// Takes off the side on which `distance` is not above 0. Both sides have the same corners where they meet: what lies
// behind would shine through the slightest gap.
template <class Distance>
void TakeOff(Polygon& taken, Polygon& polygon, Polygon& scratch, Distance&& distance) {
    taken.clear();
    scratch.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
        const DrawVertex &here = polygon[i], &next = polygon[(i + 1) % polygon.size()];
        float a = distance(here), b = distance(next);
        if (a <= 0) taken.push_back(here);
        if (a >= 0) scratch.push_back(here);
        if ((a < 0 && b > 0) || (a > 0 && b < 0)) {
            taken.push_back(Crossing(here, a, next, b));
            scratch.push_back(taken.back());
        }
    }
    polygon.swap(scratch);
}

void AddPolygon(DrawMesh& mesh, const Polygon& polygon) {
    int first = static_cast<int>(mesh.vertices.size());
    if (polygon.size() < 3) return;
    mesh.vertices.insert(mesh.vertices.end(), polygon.begin(), polygon.end());
    mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2});
    for (int i = 3; i < static_cast<int>(polygon.size()); ++i)
        mesh.indices.insert(mesh.indices.end(), {first + i - 1, first + i, first});
}

// Two triangles as AddQuad puts them.
bool IsQuad(const std::vector<int>& indices, size_t i) {
    return i + 5 < indices.size() && indices[i + 3] == indices[i + 2] && indices[i + 5] == indices[i];
}

// Runs `change` on each piece as a polygon and builds the mesh anew from what it adds. Quads stay whole: the renderer
// draws upright ones more exactly than two triangles.
template <class Change>
void Rebuild(DrawMesh& mesh, Change&& change) {
    DrawMesh old;
    std::swap(old, mesh);
    Polygon polygon;
    const auto corner = [&old](size_t i) { return old.vertices[old.indices[i]]; };
    for (size_t i = 0; i + 2 < old.indices.size(); i += 3) {
        polygon = {corner(i), corner(i + 1), corner(i + 2)};
        if (IsQuad(old.indices, i)) {
            polygon.push_back(corner(i + 4));
            i += 3;
        }
        change(polygon);
    }
}

// Cuts a polygon into cells, wherever `where` is a whole number, and passes each to `use` with its numbers.
template <class Where, class Use>
void CutIntoCells(Polygon& polygon, Where&& where, Use&& use) {
    Polygon scratch, row, cell;
    Vector2 low = where(polygon[0]), high = low;
    for (const DrawVertex& vertex : polygon) {
        const Vector2 at = where(vertex);
        low = LowCorner(low, at);
        high = HighCorner(high, at);
    }
    // A polygon without height or width still gets a cell.
    for (float y = std::floor(low.y); y < high.y || y == low.y; ++y) {
        TakeOff(row, polygon, scratch, [&](const DrawVertex& vertex) { return where(vertex).y - (y + 1); });
        for (float x = std::floor(low.x); x < high.x || x == low.x; ++x) {
            TakeOff(cell, row, scratch, [&](const DrawVertex& vertex) { return where(vertex).x - (x + 1); });
            use(cell, x, y);
        }
    }
}

}  // namespace

void DrawMesh::AddQuad(const DrawVertex (&corners)[4]) {
    int first = static_cast<int>(vertices.size());
    vertices.insert(vertices.end(), corners, corners + 4);
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void DrawMesh::CutTo(const ConvexArea& area) {
    if (area.points.empty()) return Clear();
    bool isInside = std::all_of(vertices.begin(), vertices.end(),
                                [&](const DrawVertex& vertex) { return area.Contains(vertex.position); });
    if (isInside) return;
    Polygon scratch;
    Rebuild(*this, [&](Polygon& polygon) {
        for (size_t edge = 0; edge < area.points.size() && !polygon.empty(); ++edge)
            Cut(polygon, scratch, [&](const DrawVertex& vertex) { return area.SideOf(edge, vertex.position); });
        AddPolygon(*this, polygon);
    });
}

void DrawMesh::CutToTexture(const Vector4& part) {
    Polygon scratch;
    Rebuild(*this, [&](Polygon& polygon) {
        Cut(polygon, scratch, [&](const DrawVertex& vertex) { return vertex.uv.x - part.x; });
        Cut(polygon, scratch, [&](const DrawVertex& vertex) { return part.z - vertex.uv.x; });
        Cut(polygon, scratch, [&](const DrawVertex& vertex) { return vertex.uv.y - part.y; });
        Cut(polygon, scratch, [&](const DrawVertex& vertex) { return part.w - vertex.uv.y; });
        AddPolygon(*this, polygon);
    });
}

void DrawMesh::RepeatTexture() {
    // Beyond these limits the texture isn't repeated: only its border is seen there.
    constexpr int maxShowings = 4096;
    constexpr float farthest = 1 << 22;  // beyond it, steps of one get lost
    if (indices.empty()) return;
    Vector2 min = vertices[indices[0]].uv, max = min;
    for (const int corner : indices) {  // other vertices may belong to another part of a model
        const Vector2 uv = vertices[corner].uv;
        min = LowCorner(min, uv);
        max = HighCorner(max, uv);
    }
    if (std::min(min.x, min.y) >= 0 && std::max(max.x, max.y) <= 1) return;
    if (!((max.x - min.x + 1) * (max.y - min.y + 1) < maxShowings)) return;  // NaN, too
    if (std::min(min.x, min.y) < -farthest || std::max(max.x, max.y) > farthest) return;
    Rebuild(*this, [this](Polygon& polygon) {
        const auto uv = [](const DrawVertex& vertex) { return vertex.uv; };
        CutIntoCells(polygon, uv, [this](Polygon& cell, float x, float y) {
            for (DrawVertex& vertex : cell)  // a hair beyond the texture, and nothing would be drawn
                vertex.uv = {std::clamp(vertex.uv.x - x, 0.0f, 1.0f), std::clamp(vertex.uv.y - y, 0.0f, 1.0f)};
            AddPolygon(*this, cell);
        });
    });
}

// ---- convex areas ----

ConvexArea::ConvexArea(std::vector<Vector2> around) : points(std::move(around)) {
    float size = 0;
    for (size_t i = 0; i < points.size(); ++i) size += Cross(points[i], points[(i + 1) % points.size()]);
    if (points.size() < 3 || size == 0) points.clear();
    if (size < 0) std::reverse(points.begin(), points.end());
}

float ConvexArea::SideOf(size_t edge, Vector2 point) const {
    Vector2 from = points[edge], to = points[(edge + 1) % points.size()];
    return Cross(to - from, point - from);
}

bool ConvexArea::Contains(Vector2 point) const {
    for (size_t edge = 0; edge < points.size(); ++edge)
        if (SideOf(edge, point) < 0) return false;
    return !points.empty();
}

ConvexArea ConvexArea::Overlap(const ConvexArea& other) const {
    Polygon polygon, scratch;
    for (Vector2 point : points) polygon.push_back({point, {}, {}});
    for (size_t edge = 0; edge < other.points.size(); ++edge)
        Cut(polygon, scratch, [&](const DrawVertex& vertex) { return other.SideOf(edge, vertex.position); });
    std::vector<Vector2> shared;
    if (!other.points.empty())
        for (const DrawVertex& vertex : polygon) shared.push_back(vertex.position);
    return ConvexArea(std::move(shared));
}
