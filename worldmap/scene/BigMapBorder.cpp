#include "worldmap/scene/BigMapBorder.h"

#include "foundation/utils/extensions/GameObjectExtension.h"

namespace {

constexpr const char *wholeBundle = "bigmap/prefab/bigmapborder", *cornerBundle = "bigmap/prefab/bigmapborder_coner",
                     *edgeBundle = "bigmap/prefab/bigmapborder_edge";
constexpr Vector2 standardSize{1201, 1201};
constexpr int32_t tilesPerEdge = 10;  // that an edge piece covers

// Pieces lie a little above the ground. Those that overlap are a hair apart, in height and sideways, and so don't
// flicker.
constexpr float height = 0.005f, lowerHeight = 0.003f;

// The sides in their order around the map, each with the corner where it begins. Edge pieces are placed at the near or
// the far end of what they cover.
struct Side {
    Vector2 corner;  // as a part of the size
    bool isAlongX, fromFarEnd;
    float turn;
    Vector3 edgeShift, restShift;
};
const Side borderSides[] = {
    {.corner = {0, 0}, .isAlongX = true, .fromFarEnd = true, .turn = 180, .edgeShift = {0, 0, -0.005f}},
    {.corner = {1, 0}, .isAlongX = false, .fromFarEnd = true, .turn = 90, .restShift = {0.005f, 0, 0}},
    {.corner = {1, 1}, .isAlongX = true, .fromFarEnd = false, .turn = 0, .restShift = {0, 0, 0.005f}},
    {.corner = {0, 1}, .isAlongX = false, .fromFarEnd = false, .turn = -90, .restShift = {-0.005f, 0, 0}},
};

// As many edge pieces as fit, and one more over the last tiles if some are left.
std::vector<Vector3> EdgePlaces(const Side& side, Vector2 size) {
    const Vector2 corner = size * side.corner;
    const auto placeFor = [&](int32_t firstTile, float lift) {
        const auto distance = static_cast<float>(side.fromFarEnd ? firstTile + tilesPerEdge : firstTile);
        return side.isAlongX ? Vector3(distance, lift, corner.y) : Vector3(corner.x, lift, distance);
    };
    const auto length = static_cast<int32_t>(side.isAlongX ? size.x : size.y);
    std::vector<Vector3> places;
    int32_t tile = 0;
    for (; tile + tilesPerEdge <= length; tile += tilesPerEdge)
        places.push_back(placeFor(tile, height) + side.edgeShift);
    if (tile < length) places.push_back(placeFor(length - tilesPerEdge, lowerHeight) + side.restShift);
    return places;
}

}  // namespace

void BigMapBorder::AddPiece(const char* bundle, Ptr<Node> parent, const Vector3& place, std::optional<float> turn) {
    Ref<AssetBundleRenderProperty> piece = Make<AssetBundleRenderProperty>(turn ? "BorderPart" : "Border");
    mPieces.push_back(piece);
    if (!piece->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle), "")) return;
    GameObjectExtension::SetParent(piece->Target(), parent);
    piece->Target()->SetLocalPosition(place);
    if (turn) piece->Target()->SetRotation(Quaternion::Euler(0, *turn, 0));
}

void BigMapBorder::LoadView(Vector2 size, Ptr<Node> parent) {
    Destory();
    if (size == standardSize) return AddPiece(wholeBundle, parent, {size.x, 0, 0}, {});  // its origin is that corner
    for (const Side& side : borderSides) {
        const Vector2 corner = size * side.corner;
        AddPiece(cornerBundle, parent, {corner.x, height, corner.y}, side.turn);
        for (const Vector3& place : EdgePlaces(side, size)) AddPiece(edgeBundle, parent, place, side.turn);
    }
}

void BigMapBorder::Destory() {
    for (const Ref<AssetBundleRenderProperty>& piece : std::exchange(mPieces, {})) piece->DestroyTarget();
}
