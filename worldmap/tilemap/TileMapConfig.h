#pragma once
// What a map's tiles are. A tile's number, its gid, says how the ground looks there, and so which terrain it is.

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

// On Stop only an alliance's boss can be placed; on Neutrally, no alliance holds or builds anything.
enum class EnumTileMapTerrainType { Space = 0, Stop = 1, Neutrally = 2 };

struct TileMapTerrainConfig {
    int32_t Id = 0;
    std::string Name;  // the key of its text
    EnumTileMapTerrainType Type{};
};

struct TileMapTileConfig {
    int32_t Id = 0;         // the gid
    int32_t TerrianId = 0;  // one less than the terrain's id
};

class TileMapConfig : public Counted {
public:
    std::string Name;
    int32_t Width = 0, Height = 0;  // in tiles
    OrderedMap<int32_t, TileMapTerrainConfig> Terrians;
    OrderedMap<int32_t, TileMapTileConfig> Tiles;

    Ptr<const TileMapTerrainConfig> GetTerrainConfigForGid(int32_t gid) const;

    static std::string File(const std::string& mapName);  // in the package
    static Ref<TileMapConfig> Read(std::string_view bytes);
    std::string Write() const;
};
