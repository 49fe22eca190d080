/*
 * Reads and writes a map's config: the size, then the terrains, then the tiles, each list after
 * its count. Read and Write have to agree on the order and width of the fields, so a change in one
 * needs the same change in the other. The map's name isn't among them; whoever reads the bytes
 * sets it.
 */
#include "worldmap/tilemap/TileMapConfig.h"

#include "assets/resources/SpecialDirectories.h"
#include "engine/io/Bytes.h"

namespace {
constexpr int32_t longestSide = 4096;  // the most that fits into a position in messages to the server
}

Ptr<const TileMapTerrainConfig> TileMapConfig::GetTerrainConfigForGid(int32_t gid) const {
    const TileMapTileConfig* tile = Tiles.Find(gid);
    // A tile that stores 0 has the terrain with id 1. An unknown gid, or a terrain that isn't
    // listed, gives null.
    return tile ? Terrians.Find(tile->TerrianId + 1) : nullptr;
}

std::string TileMapConfig::File(const std::string& mapName) {
    return std::string(LocalSpecialDirectorySpec::ConfigFolder) + "TileMap/" + mapName + ".cfg";
}

Ref<TileMapConfig> TileMapConfig::Read(std::string_view bytes) {
    ByteReader from(bytes);
    Ref<TileMapConfig> config = Make<TileMapConfig>();
    config->Width = from.Read<int32_t>();
    config->Height = from.Read<int32_t>();
    if (std::min(config->Width, config->Height) < 1 || std::max(config->Width, config->Height) > longestSide)
        throw BytesError("a map can't have this size");
    constexpr size_t minTerrainBytes = 9, tileBytes = 8;  // a terrain: two numbers and a text, of a byte at least
    for (size_t remaining = from.Count(minTerrainBytes); remaining; --remaining) {
        const auto id = from.Read<int32_t>(), type = from.Read<int32_t>();
        config->Terrians.Set(id, {id, std::string(from.Text()), static_cast<EnumTileMapTerrainType>(type)});
    }
    for (size_t remaining = from.Count(tileBytes); remaining; --remaining) {
        // Read in a statement of its own: as arguments of one call, the id and the terrain could
        // be read in either order.
        const auto id = from.Read<int32_t>();
        config->Tiles.Set(id, {id, from.Read<int32_t>()});
    }
    return config;
}

std::string TileMapConfig::Write() const {
    ByteWriter to;
    to.Write(Width);
    to.Write(Height);
    to.Write(static_cast<int32_t>(Terrians.Count()));
    for (const auto& [id, terrain] : Terrians) {
        to.Write(id);
        to.Write(static_cast<int32_t>(terrain.Type));
        to.Text(terrain.Name);
    }
    to.Write(static_cast<int32_t>(Tiles.Count()));
    for (const auto& [id, tile] : Tiles) {
        to.Write(id);
        to.Write(tile.TerrianId);
    }
    return std::move(to.bytes);
}
