// Maps of the world. People paint them: content/worldmaps/WorldMap.png has a pixel for each corner where four tiles
// meet, north at the top, in one of the colours below. From it come the map's config and, for the bundle with the
// ground's pictures, two bytes for each tile: its ground, and what stands on it.

#include <algorithm>
#include <filesystem>
#include <iterator>

#include "engine/draw/Texture.h"
#include "tools/pack/PackSteps.h"
#include "worldmap/tilemap/TileMapConfig.h"

namespace {

using Terrain = EnumTileMapTerrainType;

// Kinds of ground, by the gid where each begins in scene/bigmap/res/BigmapBackground. Grass has eight pictures. The
// others have fifteen, for the corners of a tile that they cover, and two more of a whole tile. 62 to 80 are kept for
// the ground that a tile lays round itself (TileOverrideInfo), 99 to 123 for what grows.
struct Ground {
    uint8_t gid;
    const char* name;  // the key of its text
    Terrain type;
};
constexpr Ground grounds[] = {
    {1, "terrain_grass", Terrain::Space}, {9, "terrain_meadow", Terrain::Space}, {26, "terrain_desert", Terrain::Space},
    {43, "terrain_snow", Terrain::Space}, {130, "terrain_water", Terrain::Stop}, {147, "terrain_ruins", Terrain::Space},
};
constexpr size_t grass = 0;  // the first of `grounds`, and of `lands`
constexpr uint8_t grassMix[] = {0, 1, 2, 7, 0, 1, 2, 7, 0, 1, 2, 7, 3, 4, 5, 6};  // few have flowers or stones
constexpr uint8_t grassPictures = 8, wholeTile = 15, wholePictures = 3;

// Red, green, blue and height, as the mini map shows them, and how much of it is land: none has no colour of its own.
using Relief = std::array<float, 5>;
constexpr size_t heightPart = 3, landPart = 4;
constexpr Relief water{};

// What grows on land, as the gids of scene/bigmapadorning, and how many of a thousand tiles have something. Those up to
// 110 cover four tiles. From far above, plants are less distinct.
struct Land {
    Color32 color;
    size_t ground;
    int32_t growth;
    std::vector<uint8_t> plants;
    Relief fromAbove;
};
const Land lands[] = {
    {{0x6a, 0xa0, 0x4a, 255}, 0, 90, {111, 112, 115, 116, 116, 117, 123}, {106, 160, 74, 0, 1}},  // grass
    {{0xa8, 0xc8, 0x60, 255}, 1, 35, {116, 115, 117}, {124, 172, 80, 0, 1}},                      // meadow
    {{0xdc, 0xc0, 0x80, 255}, 2, 60, {119, 119, 117, 118, 120}, {220, 192, 128, 0, 1}},           // desert
    {{0xe8, 0xf0, 0xf8, 255}, 3, 50, {121, 122}, {232, 240, 248, 0, 1}},                          // snow
    {{0x2c, 0x6c, 0x98, 255}, 4, 0, {}, water},                                                   // water
    {{0x8c, 0x8a, 0x80, 255}, 5, 0, {}, {140, 138, 128, 0, 1}},                                   // ruins
    {{0x2f, 0x60, 0x30, 255}, 0, 720, {112, 112, 111, 114, 113, 112}, {76, 132, 62, 1, 1}},       // forest
    {{0x6b, 0x55, 0x40, 255}, 0, 640, {99, 103, 103, 107}, {120, 120, 72, 3, 1}},                 // hills
    {{0x7f, 0xa8, 0xa0, 255}, 3, 560, {121}, {192, 212, 216, 1, 1}},                              // snowy forest
};
// Nothing can be placed on these mountains; hills (103) are no more in the way than trees.
constexpr uint8_t lastOfFour = 110, mountains[] = {99, 107};
constexpr size_t unknown = std::size(lands);

// The same for a tile in every run.
uint32_t Chance(uint32_t x, uint32_t y) {
    uint32_t mix = x * 0x9E3779B1u ^ y * 0x85EBCA77u;
    mix = (mix ^ mix >> 15) * 0x2C1B3C6Du;
    return mix ^ mix >> 13;
}

// The map from far above, in the light of a low sun.
class MiniMap {
public:
    MiniMap(std::vector<Relief> relief, int width, int height)
        : relief(std::move(relief)), width(width), height(height) {
        // So softly that woods and hills still differ, but the many ponds don't.
        const int reach = std::max(1, width / 200);
        for (int time = 0; time < 2; ++time) {
            for (int y = 0; y < height; ++y) SoftenLine(y * width, 1, width, reach);
            for (int x = 0; x < width; ++x) SoftenLine(x, width, height, reach);
        }
    }

    std::string ToPng() const {
        constexpr int side = 400;
        const Ref<Texture> picture = Texture::Create(side, side);
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x)
                picture->SetPixel(x, y, ColorAt((x + 0.5f) * width / side - 0.5f, (y + 0.5f) * height / side - 0.5f));
        return picture->ToPng();
    }

private:
    // Each value becomes the mean of those up to `reach` away.
    void SoftenLine(int first, int step, int length, int reach) {
        std::vector<Relief> line(length);
        for (int i = 0; i < length; ++i) line[i] = relief[first + i * step];
        const auto at = [&](int i) -> const Relief& { return line[std::clamp(i, 0, length - 1)]; };
        for (size_t part = 0; part < line.front().size(); ++part) {
            float sum = 0;
            for (int i = -reach; i <= reach; ++i) sum += at(i)[part];
            for (int i = 0; i < length; ++i) {
                relief[first + i * step][part] = sum / static_cast<float>(2 * reach + 1);
                sum += at(i + reach + 1)[part] - at(i - reach)[part];
            }
        }
    }

    float At(float x, float y, size_t part) const {
        x = std::clamp(x, 0.0f, static_cast<float>(width - 1));
        y = std::clamp(y, 0.0f, static_cast<float>(height - 1));
        const int left = static_cast<int>(x), below = static_cast<int>(y);
        const int right = std::min(left + 1, width - 1), above = std::min(below + 1, height - 1);
        const auto inRow = [&](int row) {
            return std::lerp(relief[row * width + left][part], relief[row * width + right][part], x - left);
        };
        return std::lerp(inRow(below), inRow(above), y - below);
    }

    // The mini map lies turned: there the light comes from the upper left.
    Color32 ColorAt(float x, float y) const {
        constexpr float steepness = 0.35f, shadow = 0.65f, shine = 1.35f;
        constexpr float lake[] = {44, 108, 152}, atShore = 0.4f, shore = 0.12f;  // where land ends, and how softly
        const float slope = At(x + 1, y, heightPart) - At(x - 1, y, heightPart);
        const float light = std::clamp(1 + steepness * slope, shadow, shine);
        const float land = At(x, y, landPart), isLand = std::clamp((land - atShore) / shore + 0.5f, 0.0f, 1.0f);
        const auto part = [&](size_t i) {
            const float ground = At(x, y, i) / std::max(land, 0.01f) * light;
            return static_cast<uint8_t>(std::clamp(std::lerp(lake[i], ground, isLand), 0.0f, 255.0f));
        };
        return {part(0), part(1), part(2), 255};
    }

    std::vector<Relief> relief;  // from the bottom left
    int width, height;
};

class MapPainter {
public:
    MapPainter(PackRun& run, const std::string& file) : run(run), file(file) {
        Ref<Texture> picture = Texture::FromPicture(run.Read(file));
        width = picture->Width();
        height = picture->Height();
        ReadLands(picture->Pixels());
        std::vector<Relief> relief;
        for (const uint8_t land : corners) relief.push_back(lands[land].fromAbove);
        miniMap = MiniMap(std::move(relief), width, height).ToPng();
        Separate();
    }

    void Write(const std::string& name) {
        std::string ground, plants(static_cast<size_t>(width) * height, '\0');
        ground.reserve(plants.size());
        for (int y = height - 1; y >= 0; --y)
            for (int x = 0; x < width; ++x) {
                ground += static_cast<char>(GroundAt(x, y));
                Plant(plants, x, y);
            }
        run.AddContent("scene/bigmap/res/" + name + "Tiles0.bytes", std::move(ground));
        run.AddContent("scene/bigmap/res/" + name + "Tiles1.bytes", std::move(plants));
        run.AddFile(TileMapConfig::File(name), Config()->Write());
        run.AddContent("ui/bigmapview/sprites/minimap_" + name + ".png", std::move(miniMap));
    }

private:
    void ReadLands(const std::string& pixels) {
        corners.reserve(pixels.size() / 4);
        for (size_t i = 0; i < pixels.size(); i += 4) {
            const std::string_view pixel = std::string_view(pixels).substr(i, 3);
            if (i && pixel == std::string_view(pixels).substr(i - 4, 3)) {
                corners.push_back(corners.back());
                continue;
            }
            size_t land = LandOf(pixel);
            if (land == unknown) {
                run.Complain(file, 0, "no land has the colour at " + Where(i / 4));
                land = 0;
            }
            corners.push_back(static_cast<uint8_t>(land));
        }
    }
    static size_t LandOf(std::string_view pixel) {
        const auto hasColor = [&](const Land& land) {
            return static_cast<char>(land.color.r) == pixel[0] && static_cast<char>(land.color.g) == pixel[1] &&
                   static_cast<char>(land.color.b) == pixel[2];
        };
        return static_cast<size_t>(std::ranges::find_if(lands, hasColor) - lands);
    }
    std::string Where(size_t corner) const {
        return std::to_string(corner % width) + ", " + std::to_string(height - 1 - corner / width) +
               " from the top left";
    }

    // A tile shows grass and one other ground: where two others would meet, grass comes between them.
    void Separate() {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) SeparateGrounds(CornersOf(x, y));
    }
    static void SeparateGrounds(const std::array<uint8_t*, 4>& corners) {
        size_t other = grass;
        for (uint8_t* corner : corners) {
            const size_t ground = lands[*corner].ground;
            if (ground == grass || ground == other) continue;
            if (other == grass)
                other = ground;
            else
                *corner = grass;
        }
    }
    std::array<uint8_t*, 4> CornersOf(int x, int y) {
        const int right = std::min(x + 1, width - 1), up = std::min(y + 1, height - 1);
        return {&corners[y * width + x], &corners[y * width + right], &corners[up * width + x],
                &corners[up * width + right]};
    }

    uint8_t GroundAt(int x, int y) {
        int covered = 0, bit = 1;
        size_t other = grass;
        for (uint8_t* corner : CornersOf(x, y)) {
            if (const size_t ground = lands[*corner].ground; ground != grass) {
                other = ground;
                covered |= bit;
            }
            bit *= 2;
        }
        const uint32_t chance = Chance(x, y);
        if (!covered) return static_cast<uint8_t>(grounds[grass].gid + grassMix[chance % std::size(grassMix)]);
        const uint32_t variant = covered == wholeTile ? chance % wholePictures : 0;
        return static_cast<uint8_t>(grounds[other].gid + covered - 1 + variant);
    }

    // Only where the whole tile, or all four tiles of a large object, have the same land.
    void Plant(std::string& plants, int x, int y) {
        const Land& land = lands[corners[y * width + x]];
        const uint32_t chance = Chance(x + 7919, y);  // not the one that has chosen its ground
        if (static_cast<int32_t>(chance % 1000) >= land.growth) return;
        const uint8_t gid = land.plants[chance / 1000 % land.plants.size()];
        const int side = gid <= lastOfFour ? 2 : 1;
        if (side == 2 && (x % 2 || y % 2)) return;
        if (!IsAll(land, x, y, side)) return;
        auto at = [&](int atX, int atY) -> char& { return plants[(height - 1 - atY) * width + atX]; };
        if (side == 1) {
            at(x, y) = static_cast<char>(gid);
            return;
        }
        at(x + 1, y) = static_cast<char>(gid);  // it carries the object
        at(x, y) = static_cast<char>(gid + 1);
        at(x, y + 1) = static_cast<char>(gid + 2);
        at(x + 1, y + 1) = static_cast<char>(gid + 3);
    }

    // Whether a square of tiles, with all its corners, has this land.
    bool IsAll(const Land& land, int x, int y, int side) const {
        if (x + side >= width || y + side >= height) return false;
        for (int cornerY = y; cornerY <= y + side; ++cornerY)
            for (int cornerX = x; cornerX <= x + side; ++cornerX)
                if (&lands[corners[cornerY * width + cornerX]] != &land) return false;
        return true;
    }

    Ref<TileMapConfig> Config() const {
        Ref<TileMapConfig> config = Make<TileMapConfig>();
        config->Width = width;
        config->Height = height;
        int32_t id = 0;
        auto add = [&](const char* name, Terrain type, int32_t first, int32_t count) {
            config->Terrians.Set(id + 1, {id + 1, name, type});
            for (int32_t gid = first; gid < first + count; ++gid) config->Tiles.Set(gid, {gid, id});
            ++id;
        };
        for (const Ground& ground : grounds)
            add(ground.name, ground.type, ground.gid,
                ground.gid == grounds[grass].gid ? grassPictures : wholeTile + wholePictures - 1);
        for (uint8_t mountain : mountains) add("terrain_mountain", Terrain::Stop, mountain, 4);
        return config;
    }

    PackRun& run;
    const std::string file;
    int width, height;
    std::vector<uint8_t> corners;  // an index of `lands` each, from the bottom left
    std::string miniMap;
};

}  // namespace

void PackWorldMaps(PackRun& run) {
    for (const std::string& file : run.FilesIn("worldmaps"))
        MapPainter(run, file).Write(std::filesystem::path(file).stem().string());
}
