/*
 * Fills a war's building from the server's data, after putting every field but TerritoryType back
 * to its default, so that nothing is left over from an earlier parse.
 */
#include "worldmap/territory/TerritoryDisplayModel.h"

#include "app/localization/Lang.h"
#include "engine/text/Format.h"

void TerritoryDisplayModel::ParseFrom(const SFSObject& data) {
    *this = {.TerritoryType = TerritoryType};
    data.Take("type", TerritoryBuildingType).Take("pic", TerritoryPic).Take("allianceAbbr", TerritoryAlAbbr);
    data.Take("stat", TerritoryStat).Take("level", TerritoryLevel);
    // Milliseconds become whole seconds: 9,500 gives 9.
    TerritoryCrashTime = static_cast<int32_t>(data.EnsureGetLong("updateTime") / 1000);

    // A name that was sent wins over those made up from type or count.
    if (data.ContainsKey("name"))
        TerritoryName = data.EnsureGetUtfString("name");
    else if (TerritoryBuildingType == EnumTileType::AllianceWeapon)
        TerritoryName = Lang::GetString(Lang::SuperWeapon);
    else if (data.ContainsKey("count"))
        TerritoryName = Lang::GetString(Lang::FortressOf, data.EnsureGetInt("count"));
    else if (TerritoryType == "tower")  // only live servers send it
        TerritoryName = Lang::GetString(Lang::FortressOf, 1);
}
