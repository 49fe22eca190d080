#pragma once
// The requests of buildings whose replies other features handle.

#include "net/Command.h"

// At present each boost takes an item.
inline Command AddOutputCmd(const std::string& buildingUuid, const std::string& itemUuid) {
    Command command = Command("building.addOutPut").PutUtfString("uuid", buildingUuid);
    return itemUuid.empty() ? command : command.PutUtfString("goods", itemUuid);
}

// ---- the wall ----
inline Command CityDefenseIncreaseCmd() { return Command("world.user.rcd"); }
inline Command CityDefenseExtinguishCmd() { return Command("buy.citydef"); }

// ---- the blueprint workshop ----
inline Command BluePrintEnterCmd() { return Command("drawing.mix.data.prepare"); }        // before its window opens
inline Command BluePrintEnterDrawViewCmd() { return Command("drawing.mix.pulp.panel"); }  // for the tab where he draws
inline Command BluePrintDrawCmd(int32_t itemId) {
    return Command("drawing.mix.get.pulp").PutUtfString("id", std::to_string(itemId));
}
inline Command BluePrintMakePreviewCmd(int32_t type) { return Command("drawing.mix.panel.get").PutInt("t", type); }
inline Command BluePrintMakeCmd(const std::string& specId) {
    return Command("drawing.mix.troop.design.item").PutUtfString("d_id", specId);
}

// ---- the guns of towers ----
inline Command ActiveTowerItemCommand(const std::string& buildingUid, int32_t towerId) {
    return Command("building.ability.active")
        .PutUtfString("b_uuid", buildingUid)
        .PutUtfString("a_id", std::to_string(towerId));
}
inline Command TowerItemUpStarCommand(const std::string& buildingUid, int32_t towerId) {
    return Command("building.ability.star.up")
        .PutUtfString("b_uuid", buildingUid)
        .PutUtfString("a_id", std::to_string(towerId));
}
