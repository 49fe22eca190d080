/*
 * Gives the throne its own kind of tile, with the times its state goes by, and names the views
 * opened for it. Each view is a type with a static Open, so callers need no instance and pass only
 * what the view starts from.
 */
#pragma once
// The throne's tile, and the views of the kingdom that the map opens.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/TileModels.h"

// The numbers run on from 0, so WarTime is 4; a new state in the middle would shift those after
// it.
enum class EnumBigThroneState { NotOpen = 0, OpenNoKing, PeaceTime, ReadyTime, WarTime };

class BigThroneTileModel : public HaveOwnerTileModel {
public:
    // Fixes the tile type, so a model of this class can't be made for another kind of tile.
    explicit BigThroneTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::Throne) {}

    int64_t OpenTimeStamp = 0, ReadyTimeStamp = 0, StartTimeStamp = 0, EndTimeStamp = 0;  // world milliseconds
    EnumBigThroneState BigThroneState() const { return Unbuilt(); }
};

struct BigThroneWarNotice {
    static void Open() { Unbuilt(); }
};

struct BigMapBigThroneView {
    static void Open(const Ref<BigThroneTileModel>& model) { Unbuilt(); }
};

enum class EnumBigThroneStatusType { King = 0 };

struct BigThroneStatusView {
    static void Open(EnumBigThroneStatusType statusType) { Unbuilt(); }
};

struct BigThroneApopointView {
    static void Open(const std::string& uid, int64_t location, bool havePosition) { Unbuilt(); }
};

struct CountryChooseFlagView {
    static void Open(const std::string& curFlag) { Unbuilt(); }
};
