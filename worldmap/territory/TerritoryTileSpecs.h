#pragma once
// How marches to an alliance's building or boss behave.

#include "worldmap/marches/TileSpecs.h"

class AllianceBuildingTileModel;

const DefaultTileSpec* FindTerritoryTileSpec(EnumTileType type);  // none for other types

// What is happening to a building: on its plate and its page, and for those who stand there.
namespace AreaStateTexts {
std::string StateOf(const AllianceBuildingTileModel& building);
std::string MarchStateOf(const AllianceBuildingTileModel& building, bool isOwn);
}  // namespace AreaStateTexts
