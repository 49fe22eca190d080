/*
 * Turns simple shapes (boxes, drums, balls, domes, rods, spots, shadows) into coloured triangles
 * and writes them as JSON. A solid is first cut into rings from its foot to its far end; the rings
 * are then joined by sides and closed by ends, with the light already worked into the vertex
 * colours. Shapes come in layers, and each layer has one part for dark outlines and one for the
 * shapes themselves. A layer must be added before the spots that lie on it, as these look for
 * their shape in the layer below. Fields finally joins the parts in order of their number.
 */
#include "tools/pack/ModelMesh.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/math/Rotation.h"
#include "engine/text/Format.h"

namespace {

// Shapes with more sides than this are shaded smoothly, the others flat.
constexpr int boxSides = 4;

// As if lit from above and a little from ahead. What would be brighter than its colour can be becomes whiter.
Color Lit(const Color& color, const Vector3& normal) {
    // Straight up gives 1.34, a level side 0.82 to 0.90 depending on how far it looks ahead,
    // straight down 0.52.
    const float light = 0.82f + 0.08f * normal.z + (normal.y > 0 ? 0.52f : 0.3f) * normal.y;
    const float peak = std::max({color.r, color.g, color.b}) * light;
    // The light is no reason to change how transparent a colour is, so alpha is put back.
    if (peak <= 1) return (color * light).WithAlpha(color.a);
    // First scales the brightest channel to 1, then goes towards white by the excess. Red 0.9,
    // green 0.3, blue 0 seen from above has a peak of 1.206: it becomes 1, 0.33, 0 and then about
    // 1, 0.47, 0.21.
    return Lerp(color * (light / peak), Color(), peak - 1).WithAlpha(color.a);
}

std::string TextOf(float value) {
    // Enough for %g, which writes at most 12 characters for a float.
    char text[16];
    // Rounds to thousandths. Adding zero turns -0 into 0, so that -0.0004 is written as 0 and not
    // as -0.
    std::snprintf(text, sizeof text, "%g", std::round(value * 1000) / 1000 + 0.0f);
    return text;
}

std::string TextOf(const Vector3& place) {
    return "[" + TextOf(place.x) + "," + TextOf(place.y) + "," + TextOf(place.z) + "]";
}

std::string TextOf(const Color& color) {
    char text[16];
    std::snprintf(text, sizeof text, "\"#%08x\"", color.ToHex());
    return text;
}

// Away from the middle of a shape that is round, or nearly so.
Vector3 OutwardsAt(const Vector3& place, const ModelShape& shape) {
    const float halfHeight = shape.size[1] / 2;
    const Vector3 away = place - shape.places[0] - Vector3{0, halfHeight, 0};
    // The slope of an ellipsoid: dividing by the squared size turns the direction towards the
    // flatter axis. With sizes 4 and 2, a place 1.41 sideways and 0.71 up gives 0.088 and 0.177,
    // so it looks up more than sideways.
    const auto part = [](float distance, float size) { return distance / (size * size); };
    return Vector3{part(away.x, shape.size[0]), part(away.y, shape.size[1]), part(away.z, shape.size[2])}.Normalized();
}

// ---- cuts through the shapes ----

// Its middle, and how far it reaches to two sides.
struct Ring {
    // The two directions are as long as the reach itself, not of length 1. Both zero makes the
    // ring a point, which other code recognises by right alone.
    Vector3 middle, right, forward;

    // One side looks forward. A box is as wide as it says between its sides, others are between their corners.
    Vector3 Corner(int i, int sides) const {
        // For a box, corner 0 is at 135 degrees, which the root of two brings to exactly -right +
        // forward; corner 3 is at +right + forward, and the side between them looks forward. With
        // two sides the corners are -right and +right. Since angles repeat, i may be sides or
        // more.
        const float angle = Pi / 2 + Pi * static_cast<float>(2 * i + 1) / static_cast<float>(sides);
        const float reach = sides == boxSides ? std::sqrt(2.0f) : 1;
        return middle + (right * std::cos(angle) + forward * std::sin(angle)) * reach;
    }
};
using Rings = std::vector<Ring>;

Rings RingsOfColumn(const ModelShape& shape, float margin) {
    // The first place is the middle of the foot, not of the shape.
    const Vector3 foot = shape.places[0], below{0, margin, 0}, height{0, shape.size[1], 0};
    const float right = shape.size[0] / 2, forward = shape.size[2] / 2;
    // The margin is added after scaling by top, so an outline is equally wide at both ends. A top
    // of 0 without margin gives a point.
    return {{foot - below, {right + margin, 0, 0}, {0, 0, forward + margin}},
            {foot + height + below, {right * shape.top.x + margin, 0, 0}, {0, 0, forward * shape.top.y + margin}}};
}

// Without what can't be seen from above. A dome is the upper half.
Rings RingsOfBall(const ModelShape& shape, float margin) {
    const bool isDome = shape.kind == ModelShape::Kind::Dome, isOutline = margin > 0;
    // The radius upwards: a dome has its whole height above its centre, a ball half of it.
    const float up = (isDome ? shape.size[1] : shape.size[1] / 2), right = shape.size[0] / 2 + margin,
                forward = shape.size[2] / 2 + margin;
    const Vector3 center = shape.places[0] + Vector3{0, isDome ? 0 : up, 0};
    Rings rings;
    // Angles above the horizon. A ball 2 high has its ring of 50 degrees 0.77 above the centre,
    // with 0.64 of the full width.
    for (const float degrees : {isDome ? 0.0f : -40.0f, isDome ? 25.0f : 10.0f, 50.0f}) {
        const float height = std::sin(degrees * Pi / 180) * (up + margin), wide = std::cos(degrees * Pi / 180);
        rings.push_back({center + Vector3{0, height, 0}, {right * wide, 0, 0}, {0, 0, forward * wide}});
    }
    // The tip is a ring of no size, which later makes the shape count as pointed. An outline stays
    // open at the top instead.
    if (!isOutline) rings.push_back({center + Vector3{0, up, 0}, {}, {}});
    return rings;
}

Rings RingsOfRod(const ModelShape& shape, float margin) {
    const std::vector<Vector3>& places = shape.places;
    // A rod needs at least two places, because share below divides by this.
    const int last = static_cast<int>(places.size()) - 1;
    Rings rings;
    for (int i = 0; i <= last; ++i) {
        // At a bend this runs from the place before to the one after, so the ring stands midway
        // between both directions. At the ends one of the two is the place itself.
        const Vector3 along = (places[std::min(i + 1, last)] - places[std::max(i - 1, 0)]).Normalized();
        Vector3 right = Cross({0, 1, 0}, along).Normalized();
        // An upright rod is parallel to the up axis and the cross product vanishes, so any level
        // direction will do.
        if (right == Vector3()) right = {1, 0, 0};
        const float share = static_cast<float>(i) / static_cast<float>(last);
        // Tapers evenly by place, not by length: size 0.4 and top 0.5 over three places give half
        // widths of 0.2, 0.15 and 0.1.
        const float width = shape.size[0] / 2 * LerpUnclamped(1.0f, shape.top.x, share) + margin;
        // The outline also has to stick out beyond both ends.
        const float beyond = i == 0 ? -margin : i == last ? margin : 0;
        rings.push_back({places[i] + along * beyond, right * width, Cross(right, along) * width});
    }
    return rings;
}

Rings RingsOf(const ModelShape& shape, float margin) {
    if (shape.kind == ModelShape::Kind::Ball || shape.kind == ModelShape::Kind::Dome) return RingsOfBall(shape, margin);
    return shape.kind == ModelShape::Kind::Rod ? RingsOfRod(shape, margin) : RingsOfColumn(shape, margin);
}

// ---- what they are covered with ----

// The same shape, larger, dark and inside out: only its far sides are seen.
void AddOutline(ModelPart& part, const ModelShape& shape, const Rings& rings) {
    const Color dark = Color::FromHex(0x17202bff);
    // Several shapes share a part, so corner numbers start after the vertices already there.
    const int first = static_cast<int>(part.vertices.size()), sides = shape.sides;
    for (const Ring& ring : rings)
        for (int i = 0; i < sides; ++i) part.Add(ring.Corner(i, sides), dark);
    const auto corner = [&](size_t ring, int i) { return first + static_cast<int>(ring) * sides + i % sides; };
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring)
        for (int i = 0; i < sides; ++i)
            part.AddFan({corner(ring, i), corner(ring, i + 1), corner(ring + 1, i + 1), corner(ring + 1, i)});
    // Both ends run opposite to those of AddEnd, just as the sides above run opposite to those of
    // AddSides. That is what turns the outline inside out.
    std::vector<int> foot, farEnd;
    for (int i = 0; i < sides; ++i) {
        foot.push_back(corner(0, sides - 1 - i));
        farEnd.push_back(corner(rings.size() - 1, i));
    }
    part.AddFan(shape.kind == ModelShape::Kind::Rod ? farEnd : foot);
}

Vector3 NormalOf(const Rings& rings, size_t ring, int side, int sides) {
    const Vector3 low = rings[ring].Corner(side, sides), nextLow = rings[ring].Corner(side + 1, sides),
                  high = rings[ring + 1].Corner(side, sides), nextHigh = rings[ring + 1].Corner(side + 1, sides);
    // Crossing the diagonals instead of two edges still works where the upper ring is a point and
    // its two corners coincide.
    return Cross(nextHigh - low, nextLow - high).Normalized();
}

// What ends in a point fades to its lid's colour.
Color ColorAt(const ModelShape& shape, const Rings& rings, size_t ring) {
    const bool isPointed = rings.back().right == Vector3();
    if (!isPointed || !shape.lid) return shape.color;
    // A dome with its four rings gets 0, 1/3, 2/3 and all of the lid's colour.
    return Lerp(shape.color, *shape.lid, static_cast<float>(ring) / static_cast<float>(rings.size() - 1));
}

void AddPlainSides(ModelPart& part, const ModelShape& shape, const Rings& rings) {
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring)
        for (int side = 0; side < shape.sides; ++side) {
            const Vector3 normal = NormalOf(rings, ring, side, shape.sides);
            // Both sides of a ribbon are the same face seen from opposite directions; only the one
            // that doesn't look down is kept.
            const bool isBelowRibbon = shape.sides == 2 && normal.y < 0;
            if (isBelowRibbon) continue;
            const auto add = [&](size_t at, int corner) {
                return part.Add(rings[at].Corner(corner, shape.sides), Lit(ColorAt(shape, rings, at), normal));
            };
            // Each side has its own four vertices, so neighbours don't share a colour and edges
            // stay sharp.
            part.AddFan({add(ring, side), add(ring + 1, side), add(ring + 1, side + 1), add(ring, side + 1)});
        }
}

// Shades off around the shape: a corner has the mean light of the sides that meet there.
void AddSides(ModelPart& part, const ModelShape& shape, const Rings& rings) {
    const int first = static_cast<int>(part.vertices.size()), sides = shape.sides;
    const auto corner = [&](size_t ring, int i) { return first + static_cast<int>(ring) * sides + i % sides; };
    for (size_t ring = 0; ring < rings.size(); ++ring)
        for (int i = 0; i < sides; ++i) {
            Vector3 normal;
            // The bands that touch this ring: ring 0 of four has only band 0, ring 1 has 0 and 1,
            // ring 3 only 2. From each come the sides left and right of the corner; adding sides -
            // 1 instead of subtracting 1 keeps the number from going negative.
            for (size_t band = ring > 0 ? ring - 1 : 0; band <= ring && band + 1 < rings.size(); ++band)
                normal += NormalOf(rings, band, i, sides) + NormalOf(rings, band, i + sides - 1, sides);
            part.Add(rings[ring].Corner(i, sides), Lit(ColorAt(shape, rings, ring), normal.Normalized()));
        }
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring)
        for (int i = 0; i < sides; ++i)
            part.AddFan({corner(ring, i), corner(ring + 1, i), corner(ring + 1, i + 1), corner(ring, i + 1)});
}

// The ends get vertices of their own, so the light breaks sharply at the rim. The far end is
// walked backwards so that it faces outwards; a ribbon has two corners here and gets no triangle.
void AddEnd(ModelPart& part, const ModelShape& shape, const Ring& ring, bool isFarEnd) {
    const Vector3 outwards = Cross(ring.forward, ring.right).Normalized() * (isFarEnd ? 1.0f : -1.0f);
    const Color color = Lit(isFarEnd ? shape.lid.value_or(shape.color) : shape.color, outwards);
    std::vector<int> corners;
    for (int i = 0; i < shape.sides; ++i)
        corners.push_back(part.Add(ring.Corner(isFarEnd ? shape.sides - i : i, shape.sides), color));
    part.AddFan(corners);
}

// It looks away from the shape below, or from the nearer one of a pair.
void AddSpot(ModelPart& part, const ModelShape& spot, const std::vector<ModelShape>& below) {
    const Vector3 place = spot.places[0];
    const auto distance = [&](const ModelShape& shape) { return Distance(place, shape.places[0]); };
    const auto nearest = std::ranges::min_element(below, {}, distance);
    // An empty layer below ends up here as well. Three sizes are needed because OutwardsAt reads
    // all of them.
    if (nearest == below.end() || nearest->size.size() < 3)
        throw std::runtime_error("a spot lies on a box, drum, ball or dome");
    const Vector3 normal = OutwardsAt(place, *nearest);
    Vector3 right = Cross({0, 1, 0}, normal).Normalized();
    if (right == Vector3()) right = {1, 0, 0};
    // With this order of the cross product, corners taken in rising order face along the normal.
    const Ring ring{place, right * (spot.size[0] / 2), Cross(normal, right) * (spot.size[1] / 2)};
    std::vector<int> corners;
    for (int i = 0; i < spot.sides; ++i)
        corners.push_back(part.Add(ring.Corner(i, spot.sides), Lit(spot.color, normal)));
    part.AddFan(corners);
}

// Soft: it fades towards its rim.
void AddShadow(ModelPart& part, const ModelShape& shadow) {
    const Color dark = Color::FromHex(0x10182070), faded = dark.WithAlpha(0);
    // Lies level, whatever is above it.
    const Ring ring{shadow.places[0], {shadow.size[0] / 2, 0, 0}, {0, 0, shadow.size[1] / 2}};
    const int center = part.Add(ring.middle, dark);
    std::vector<int> rim;
    for (int i = 0; i < shadow.sides; ++i) rim.push_back(part.Add(ring.Corner(i, shadow.sides), faded));
    // Taking the next corner before the current one makes the triangles face up.
    for (int i = 0; i < shadow.sides; ++i) part.AddFan({center, rim[(i + 1) % shadow.sides], rim[i]});
}

}  // namespace

ModelShape ModelShape::Mirrored() const {
    ModelShape mirrored = *this;
    // Places are enough: the faces are built from them later and so keep their direction.
    for (Vector3& place : mirrored.places) place.x = -place.x;
    return mirrored;
}

void ModelShape::Move(float scale, const Vector3& place) {
    for (float& number : size) number *= scale;
    // Scales around the origin first and shifts afterwards. The ratios in top stay as they are.
    for (Vector3& each : places) each = each * scale + place;
}

// The number returned counts within this part only. Both lists must grow together, as Fields
// writes them side by side.
int ModelPart::Add(const Vector3& place, const Color& color) {
    vertices.push_back(place);
    colors.push_back(color);
    return static_cast<int>(vertices.size()) - 1;
}

void ModelPart::AddFan(const std::vector<int>& corners) {
    for (size_t i = 2; i < corners.size(); ++i) {
        const int a = corners[0], b = corners[i - 1], c = corners[i];
        // Drops triangles without area. Where a side ends in a point, its two upper corners
        // coincide: the first triangle goes and the second covers the side.
        if (Near(vertices[a], vertices[b]) || Near(vertices[b], vertices[c]) || Near(vertices[c], vertices[a]))
            continue;
        triangles.insert(triangles.end(), {a, b, c});
    }
}

void ModelMesh::Add(const std::vector<ModelShape>& shapes, size_t layer) {
    if (layer >= MaxLayers) throw std::runtime_error(Format("no more than {0} shapes lie one on the other", MaxLayers));
    for (const ModelShape& shape : shapes) AddShape(shape, layer);
    // Kept for spots of the next layer. A later call for the same layer replaces it, so those
    // spots have to be added before that.
    last[layer] = shapes;
}

void ModelMesh::AddShape(const ModelShape& shape, size_t layer) {
    // Part 0 also holds the outlines of layer 0. In general layer n has its outlines in part 2n
    // and its shapes in 2n + 1, so a spot of layer 1 goes to part 3.
    if (shape.kind == ModelShape::Kind::Shadow) return AddShadow(parts[0], shape);
    if (shape.kind != ModelShape::Kind::Spot) return AddSolid(shape, layer);
    if (layer == 0) throw std::runtime_error("a spot stands below the shape on which it lies");
    AddSpot(parts[2 * layer + 1], shape, last[layer - 1]);
}

void ModelMesh::AddSolid(const ModelShape& shape, size_t layer) {
    const bool isOutlined = edge > 0 && !shape.isBare, isRod = shape.kind == ModelShape::Kind::Rod;
    if (isOutlined) AddOutline(parts[2 * layer], shape, RingsOf(shape, edge));
    ModelPart& part = parts[2 * layer + 1];
    const Rings rings = RingsOf(shape, 0);
    if (shape.sides > boxSides)
        AddSides(part, shape, rings);
    else
        AddPlainSides(part, shape, rings);
    const bool isPointed = rings.back().right == Vector3();
    // A pointed shape is closed by its sides already.
    if (!isPointed) AddEnd(part, shape, rings.back(), /*isFarEnd=*/true);
    if (isRod && !isOutlined) AddEnd(part, shape, rings.front(), /*isFarEnd=*/false);  // or one would look through it
}

std::string ModelMesh::Fields() const {
    std::string vertices, colors, triangles, starts;
    size_t vertexCount = 0, cornerCount = 0;
    const auto add = [](std::string& list, const std::string& item) { list += (list.empty() ? "" : ",") + item; };
    for (const auto& [number, part] : parts) {
        for (const Vector3& vertex : part.vertices) add(vertices, TextOf(vertex));
        for (const Color& color : part.colors) add(colors, TextOf(color));
        for (const int corner : part.triangles)
            add(triangles, std::to_string(vertexCount + static_cast<size_t>(corner)));
        vertexCount += part.vertices.size();
        cornerCount += part.triangles.size();
        const bool isLast = number == parts.rbegin()->first;
        // Writes where each part after the first begins. Parts with 12, 36 and 6 corners give 12
        // and 48, the last one reaching to the end of the list; a single part of 12 gives its own
        // end, 12.
        if (!isLast || parts.size() == 1)
            add(starts, std::to_string(cornerCount));  // each material shows a single part
    }
    return R"({"vertices":[)" + vertices + R"(],"colors":[)" + colors + R"(],"triangles":[)" + triangles +
           R"(],"subMeshes":[)" + starts + "]}";
}
