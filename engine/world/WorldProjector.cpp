/*
 * Turns pieces of the world into flat meshes in pixels, with light and material colours worked
 * into the vertices. For each piece the vertices are placed, the triangles chosen and sorted, the
 * edges softened if asked, and the triangles added as indices. These steps share members that are
 * refilled every time, so their order matters. While triangles are added, places and mesh.vertices
 * grow together, so that one index means the same point in camera space and on the screen.
 */
#include "engine/world/WorldProjector.h"

#include "engine/core/Sort.h"
#include "engine/draw/MaterialEdges.h"
#include "engine/world/Light.h"

WorldProjector::WorldProjector(const Camera& camera)
    : camera(camera), toCamera(camera.WorldToCamera()), size(camera.PixelSize()) {
    // Half the view's width and height at depth 1; PixelOf multiplies them by the depth in
    // perspective.
    halfView = toCamera.Point(camera.ViewportToWorld({1, 1, 1})).XY();
    const Ptr<Light> light = Light::Current();
    if (!light) return;
    toLight = -light->GetNode()->Forward();
    lightIntensity = light->Intensity;
}

// If there are materials, a piece with a negative material number is drawn once with each, so two
// materials give two meshes; a number beyond the list gives none.
std::vector<ScreenMesh> WorldProjector::Project(const std::vector<WorldPiece>& pieces,
                                                const std::vector<Ref<Material>>& materials) {
    std::vector<ScreenMesh> all;
    for (const WorldPiece& piece : pieces) {
        if (materials.empty()) all.push_back(ProjectPiece(piece, nullptr));
        for (int i = 0; i < std::ssize(materials); ++i)
            if (piece.material < 0 || piece.material == i) all.push_back(ProjectPiece(piece, materials[i]));
    }
    return all;
}

ScreenMesh WorldProjector::ProjectPiece(const WorldPiece& piece, Ptr<Material> material) {
    Ptr<Texture> texture = material && material->MainTexture() ? material->MainTexture() : Ptr<Texture>(piece.texture);
    constexpr Vector4 wholeTexture{1, 1, 0, 0};
    tint = material ? material->GetColor("_Color") * material->GetColor("_TintColor") : Color();
    PlaceVertices(piece.vertices, material ? material->GetVector("_MainTex_ST", wholeTexture) : wholeTexture);
    ChooseTriangles(piece);
    // A picture is as bright from all sides, and plain colours aren't, unless the material's "_IsLit" says otherwise.
    const bool takesLight = material ? material->GetFloat("_IsLit", texture ? 0 : 1) > 0 : !texture;
    const bool isLit = piece.oneSided && takesLight;
    if (piece.oneSided && !isLit && !texture && material && material->GetFloat("_SoftEdges") > 0) SoftenEdges();
    // The soft fringe has its indices in the mesh by now, so the triangles are drawn over it.
    AddTriangles(piece, isLit);
    if (texture) mesh.RepeatTexture();
    if (!material) return {mesh, texture, BlendMode::Alpha, /*grey=*/false};
    CutToEdges(mesh, *material, size.y);
    return {mesh, texture, material->Blend(), material->GetFloat("_IsGray") > 0};
}

// Corners behind the camera get a pixel too, though it means nothing in perspective; later steps
// test IsInFrontOfCamera before they rely on it.
void WorldProjector::PlaceVertices(const std::vector<WorldVertex>& vertices, const Vector4& textureScaleOffset) {
    places.clear();
    mesh.Clear();
    lastShade.brightness = -1;  // none yet: the tint may differ
    for (const WorldVertex& vertex : vertices) {
        places.push_back(toCamera.Point(vertex.place));
        mesh.vertices.push_back({PixelOf(places.back()),
                                 {vertex.uv.x * textureScaleOffset.x + textureScaleOffset.z,
                                  1 - (vertex.uv.y * textureScaleOffset.y + textureScaleOffset.w)},
                                 ShadeOf(vertex.color, 1)});
    }
}

void WorldProjector::AddTriangles(const WorldPiece& piece, bool isLit) {
    reachesFar = false;
    for (const Triangle& triangle : visibleTriangles)
        if (isLit)
            AddLitTriangle(piece.vertices, triangle.corners);
        else
            AddTriangle(triangle.corners, piece.oneSided);
    if (reachesFar) mesh.CutTo(ConvexArea({{0, 0}, {size.x, 0}, size, {0, size.y}}));
}

Color32 WorldProjector::ShadeOf(Color32 color, float brightness) {
    if (lastShade.vertexColor != color || lastShade.brightness != brightness)
        lastShade = {color, brightness, Color(color) * tint * Color{brightness, brightness, brightness, 1}};
    return lastShade.result;
}

// At intensity 1 a face turned to the light gets 1, one turned 60 degrees off 0.775 and one turned
// away 0.55.
float WorldProjector::BrightnessOf(const Vector3& a, const Vector3& b, const Vector3& c) const {
    constexpr float inShade = 0.55f, fromLight = 0.45f;
    const Vector3 normal = Cross(b - a, c - a).Normalized();
    return std::min(inShade + fromLight * std::max(Dot(normal, toLight), 0.0f) * lightIntensity, 1.0f);
}

// On a target of 200 by 100 with a half view of 1 by 0.5, a point at 1, 0 and depth 2 in
// perspective has a half view of 2 by 1 around it and lands on 150, 50. Pixels count down from the
// top, so y is turned over at the end.
Vector2 WorldProjector::PixelOf(const Vector3& place) const {
    const Vector2 halfViewThere = camera.Orthographic ? halfView : halfView * place.z;
    const Vector2 pixel = Vector2{place.x / halfViewThere.x + 1, place.y / halfViewThere.y + 1} * size / 2;
    return {pixel.x, size.y - pixel.y};
}

// Twice the signed area on the screen, where y points down: corners 0,0 then 10,0 then 0,10 give
// 100 and show the front, the reverse order gives -100. Zero, a triangle seen edge-on, counts as a
// back.
bool WorldProjector::ShowsItsBack(int a, int b, int c) const {
    const Vector2 from = mesh.vertices[a].position, first = mesh.vertices[b].position - from,
                  second = mesh.vertices[c].position - from;
    return first.x * second.y - first.y * second.x <= 0;
}

bool WorldProjector::MissesTheScreen(const int* corners) const {
    const Vector2 a = mesh.vertices[corners[0]].position, b = mesh.vertices[corners[1]].position,
                  c = mesh.vertices[corners[2]].position, low = LowCorner(LowCorner(a, b), c),
                  high = HighCorner(HighCorner(a, b), c);
    return high.x < 0 || high.y < 0 || low.x > size.x || low.y > size.y;
}

void WorldProjector::ChooseTriangles(const WorldPiece& piece) {
    visibleTriangles.clear();
    for (size_t i = 0; i + 2 < piece.triangles.size(); i += 3) {
        const int* corners = &piece.triangles[i];
        // A triangle that reaches behind the camera can't be judged by its pixels yet; it stays,
        // and AddTriangle cuts it first.
        const bool isWhole =
            IsInFrontOfCamera(corners[0]) && IsInFrontOfCamera(corners[1]) && IsInFrontOfCamera(corners[2]);
        if (isWhole && piece.oneSided && ShowsItsBack(corners[0], corners[1], corners[2])) continue;
        if (isWhole && MissesTheScreen(corners)) continue;
        visibleTriangles.push_back({places[corners[0]].z + places[corners[1]].z + places[corners[2]].z, corners});
    }
    // Two-sided pieces keep their own order: pictures, texts, things that glow.
    if (piece.oneSided)
        SortBy(visibleTriangles, [](const Triangle& a, const Triangle& b) { return a.depth > b.depth; });
}

// Two triangles that turn the same way run along their common side in opposite directions, so a
// side is shared when its reverse is already listed under the other corner. Triangles 0, 1, 2 and
// 2, 1, 3 share the side from 1 to 2, and four sides remain. Corners are matched by index: equal
// places with separate vertices don't count as joined.
void WorldProjector::FindEdges() {
    sides.clear();
    rims.assign(places.size(), {});
    const auto isOfNeighbour = [&](int from, int to) {
        for (int i = rims[to].lastSide; i >= 0; i = sides[i].next)
            if (sides[i].to == from) return sides[i].isShared = true;
        return false;
    };
    for (const Triangle& triangle : visibleTriangles)
        for (int i = 0; i < 3; ++i) {
            const int from = triangle.corners[i], to = triangle.corners[(i + 1) % 3];
            if (isOfNeighbour(from, to)) continue;
            sides.push_back({from, to, rims[from].lastSide, /*isShared=*/false});
            rims[from].lastSide = static_cast<int>(sides.size()) - 1;
        }
    // Erasing moves the sides, so the links between them no longer hold after this.
    std::erase_if(sides, [&](const Side& side) {
        return side.isShared || !IsInFrontOfCamera(side.from) || !IsInFrontOfCamera(side.to);
    });
}

void WorldProjector::SoftenEdges() {
    FindEdges();
    for (const Side& side : sides) {
        const Vector2 along = (mesh.vertices[side.to].position - mesh.vertices[side.from].position).Normalized();
        // Front faces run clockwise on the screen, so this points away from them: for an edge that
        // runs right it is up.
        for (const int corner : {side.from, side.to}) rims[corner].outwards += Vector2{along.y, -along.x};
    }
    const auto faded = [&](int corner) {
        Rim& rim = rims[corner];
        if (rim.faded >= 0) return rim.faded;
        // A pixel away from both edges that meet there, but not far beyond a sharp corner.
        DrawVertex vertex = mesh.vertices[corner];
        // Two edges in line add up to length 2, and 2 * 2 / 4 moves the corner 1 pixel; a right
        // angle moves it 1 pixel away from each edge. No corner moves more than 2.
        vertex.position += rim.outwards * (2 / std::max(Dot(rim.outwards, rim.outwards), 1.0f));
        vertex.color.a = 0;
        rim.faded = static_cast<int>(places.size());
        places.push_back(Vector3(places[corner]));
        mesh.vertices.push_back(vertex);
        return rim.faded;
    };
    for (const auto& [from, to, next, isShared] : sides)
        mesh.indices.insert(mesh.indices.end(), {from, to, faded(to), faded(to), faded(from), from});
}

// Each triangle gets vertices of its own, as neighbours that share a corner may differ in
// brightness.
void WorldProjector::AddLitTriangle(const std::vector<WorldVertex>& vertices, const int* corners) {
    const WorldVertex &a = vertices[corners[0]], &b = vertices[corners[1]], &c = vertices[corners[2]];
    const float brightness = BrightnessOf(a.place, b.place, c.place);
    const int first = static_cast<int>(places.size());
    for (int i = 0; i < 3; ++i) {
        const int corner = corners[i];
        places.push_back(Vector3(places[corner]));
        mesh.vertices.push_back(
            {mesh.vertices[corner].position, mesh.vertices[corner].uv, ShadeOf(vertices[corner].color, brightness)});
    }
    const int ownCorners[] = {first, first + 1, first + 2};
    AddTriangle(ownCorners, /*oneSided=*/true);
}

void WorldProjector::AddTriangle(const int* corners, bool oneSided) {
    Corners remaining{{corners[0], corners[1], corners[2]}, 3};
    if (!IsInFrontOfCamera(corners[0]) || !IsInFrontOfCamera(corners[1]) || !IsInFrontOfCamera(corners[2])) {
        remaining = CutAtCamera(corners);
        if (remaining.count < 3) return;
        if (oneSided && ShowsItsBack(remaining.at[0], remaining.at[1], remaining.at[2])) return;
    }
    for (int i = 0; i < remaining.count; ++i) {
        const Vector2 pixel = mesh.vertices[remaining.at[i]].position;
        reachesFar |= std::max(std::abs(pixel.x), std::abs(pixel.y)) > maxPixel;
    }
    // A fan from the first corner: four corners give 0, 1, 2 and 0, 2, 3.
    for (int i = 2; i < remaining.count; ++i)
        for (int corner : {remaining.at[0], remaining.at[i - 1], remaining.at[i]}) mesh.indices.push_back(corner);
}

// Walks round the triangle, keeps the corners in front and adds a point where a side crosses the
// near plane. One corner in front leaves 3 points, two leave 4 and none leaves nothing. The order
// of the corners is kept, so ShowsItsBack works on the result.
WorldProjector::Corners WorldProjector::CutAtCamera(const int* corners) {
    Corners remaining{};
    for (int i = 0; i < 3; ++i) {
        const int a = corners[i], b = corners[(i + 1) % 3];
        if (IsInFrontOfCamera(a)) remaining.Add(a);
        if (IsInFrontOfCamera(a) == IsInFrontOfCamera(b)) continue;
        // With Near at 1, depths of 3 and -1 give -2 / -4 = 0.5, halfway along the side.
        const float t = (camera.Near - places[a].z) / (places[b].z - places[a].z);
        const DrawVertex from = mesh.vertices[a], to = mesh.vertices[b];
        remaining.Add(static_cast<int>(places.size()));
        places.push_back(LerpUnclamped(places[a], places[b], t));
        mesh.vertices.push_back({PixelOf(places.back()), LerpUnclamped(from.uv, to.uv, t),
                                 LerpUnclamped(Color(from.color), Color(to.color), t)});
    }
    return remaining;
}
