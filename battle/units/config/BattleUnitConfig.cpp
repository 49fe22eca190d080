/*
 * Fills a unit's map entry from JSON and keeps its deployed position within the map; the two
 * methods work on different fields, the cell and the float position.
 */
#include "battle/units/config/BattleUnitConfig.h"

#include <algorithm>

#include "engine/data/JsonValue.h"

void BattleUnitConfig::ParseFrom(const JsonValue& json) {
    if (json.IsNull()) return;
    // A key that is absent or not an integer leaves the field's earlier value.
    auto take = [&](const char* key, int32_t& value) {
        if (json[key].GetKind() == JsonValue::Kind::Integer) value = json[key].ToInt();
    };
    UnitForce = json["UTYPE"].ToText() == "attack" ? EnumUnitForce::Attacker : EnumUnitForce::Defender;
    take("ID", ID);
    take("CID", ConfigID);
    if (json.Has("X") && json.Has("Y")) {  // the data's Y is the map's x
        take("X", PosZ);
        take("Y", PosX);
    }
    take("P1", Param1);
    take("P2", Param2);
    take("P3", Param3);
    HeroUuid = json["UUID"].ToText(HeroUuid);
}

void BattleUnitConfig::ValidatePosition(int32_t mapSize) {
    // A map of 40 allows 0 to 50 on both axes.
    const float maxCoordinate = static_cast<float>(mapSize + 10);  // the grid reaches a little beyond the ground
    FPosX = std::clamp(FPosX, 0.0f, maxCoordinate);
    FPosZ = std::clamp(FPosZ, 0.0f, maxCoordinate);
}
