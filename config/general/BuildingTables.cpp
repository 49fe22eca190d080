/*
 * Works out what building rows mean for the current city: whether a kind is unlocked, what the
 * next level brings, and which seats must be bought. Rows keep lists as text, which is split at
 * each call, and the methods rely on the order in which the table lists its levels. IsUnlock also
 * reads the live city, so its answer changes as the player builds.
 */
#include "config/general/BuildingTables.h"

#include <set>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingModel.h"
#include "config/types/BuildingType.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

// Buildings are rebuilt from this base level on (the features' BuildingConstDefines::ExpandBaseLv). Until then, the
// model table doesn't show unlocks for later levels.
constexpr int32_t expandBaseLv = 30;

}  // namespace

std::string BuildingConfigLine::Icon() const { return Format("pic{0}_2", Id); }

// At present all rows ask for a level of the main building, whose own row asks for nothing.
bool BuildingConfigLine::IsUnlock() const {
    const BuildingDataProvider& city = City();
    const auto type = static_cast<EnumBuildingType>(Building.v1);
    // The main building's level is read from BaseLevel, without looking for a building model.
    if (type == EnumBuildingType::MAIN) return city.BaseLevel.Value() >= Building.v2;
    Ptr<BuildingModel> highest = city.getMaxLvBuildByType(type);
    return !highest || highest->Level >= Building.v2;  // a kind that he doesn't have locks nothing
}

std::vector<std::string_view> BuildingConfigLine::GetUnlockItemsByLevel(EnumBuildingType buildingType,
                                                                        int32_t level) const {
    const char separator = buildingType == EnumBuildingType::BATTLE_FLAG ? ';' : ',';
    const bool isBarracks = buildingType >= EnumBuildingType::BARRACK1 && buildingType <= EnumBuildingType::BARRACK4;
    // Returns the first match, not the lowest, so entries have to be listed by rising level. With
    // entries for 5 and 10, level 5 gives the one for 10.
    for (std::string_view entry : Unlock_Item) {
        if (entry.empty()) continue;
        std::vector<std::string_view> parts = Split(entry, separator);
        const int32_t unlockLevel = NumberOrZero(parts[0]);
        // For barracks, 99 marks troops that research unlocks. Without this check it would pass
        // for a level still ahead.
        if (level >= unlockLevel || (isBarracks && unlockLevel == ArmyUnlockByScienceLv)) continue;
        const bool hidden =
            buildingType == EnumBuildingType::MODEL_TABLE && unlockLevel > expandBaseLv && level < expandBaseLv;
        // A hidden entry ends the search. On the model table at level 29, an entry for 31 gives
        // nothing; at level 30 it is returned.
        return hidden ? std::vector<std::string_view>() : parts;
    }
    return {};
}

int32_t BuildingConfigLine::GetUnlockLevelByRtsTroopNumber(int32_t troopNumber) const {
    if (Type() != EnumBuildingType::RTS_CLIMB) return 0;
    int32_t reached = 0;
    for (std::string_view entry : Unlock_Item)
        for (auto [level, troops] : ParsePairs(entry, '|', ',')) {
            // Stops at the first step that needs more troops, so steps have to rise across all
            // entries. With "10,100|20,200", 150 troops give 10, 200 give 20 and 50 give 0.
            if (troops > troopNumber) return reached;
            reached = level;
        }
    return reached;
}

namespace {

std::set<int32_t> FindSeatsToBuy() {
    auto row = Need_Buy_TilesConfig::GetDataById(Need_Buy_TilesConfig::CONFIG_SHOULD_BUY_POS_ITEM_ID);
    // Without this row no seat has to be bought.
    if (!row) return {};
    const std::vector<int32_t> seats = ParseNumbers(row->Position, ';');
    return {seats.begin(), seats.end()};
}

}  // namespace

bool Need_Buy_TilesConfig::IsPositionNeedBuy(int32_t position) {
    return ConfigDb::Once<&FindSeatsToBuy>().contains(position);
}
