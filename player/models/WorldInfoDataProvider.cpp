/*
 * Keeps the player's city on the world map and his stamina up to date from server data. A full
 * parse sets the place and the state of the city and passes through UpdateFrom, which replies with
 * only stamina and wall can use alone. The provider adds the limits, which depend on configuration
 * and effects.
 */
#include "player/models/WorldInfoDataProvider.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

void CurPlayerWorldInfo::ParseFrom(const SFSObject& world) {
    using enum EnumPlayerWorldMapCityState;
    constexpr int64_t notPlaced = -100;  // only live servers send it: ours gives each city a place at once
    if (!world) return;
    world.Read("planet", Planet).Read("point", SelfLocationId).Read("camp", Camp);
    world.Read("planetType", PlanetType).Read("gridType", GridType);
    CityFireStamp = static_cast<int32_t>(world.EnsureGetLong("ft") / 1000);
    // The wall's value comes with this same message, so it is dated now.
    CityStartFireStamp = TimeHelper::GetWorldTimestampInSec();
    UpdateFrom(world);
    // A place of 0 means that the city is destroyed. The -100 of an unplaced city would pass as
    // Normal here, so the next line has to come after.
    WorldMapCityState = SelfLocationId == 0 ? Destoried : Normal;
    if (SelfLocationId == notPlaced) WorldMapCityState = None;
}

void CurPlayerWorldInfo::UpdateFrom(const SFSObject& data) {
    data.Take("stamina", Stamina).Take("lastStaminaTime", LastStaminaTime).Take("cityDefValue", CityDefValue);
    // Set only when the moment itself was sent; a stamina value alone leaves it.
    if (data.ContainsKey("lastStaminaTime")) ServerStamina = true;
    data.TakeSeconds("lastCityDefTime", LastCityDefTime);
}

// Only the value goes back: LastStaminaTime and ServerStamina stay as they are.
void CurPlayerWorldInfo::ReceivePushStaminaRollback(const SFSObject& data) { data.Take("stamina", Stamina); }

void WorldInfoDataProvider::ParseFrom(const SFSObject& data) {
    data.Take("world", WorldInfo).Take("march_army_max", MarchArmyMax);
}

int32_t WorldInfoDataProvider::GetStaminaMax() const {
    const int32_t count = mSystem.DataConfig.MonsterCount;
    Ptr<BuffComputationSystem> effects = mSystem.Manager().BuffComputation();
    // Without the effects system the configured count is the limit. A count of 120 gives 120, or
    // 12000 when a point is counted in hundredths.
    const int32_t most = effects ? effects->GetAttributeValue(AttributeType::StaminaUpperLimit, count) : count;
    return most * StaminaUnit();
}

int32_t WorldInfoDataProvider::StaminaUnit() const {
    return mSystem.DataConfig.Switch.ItemSwitch.GiftMonsterChange ? 100 : 1;
}

std::string WorldInfoDataProvider::GetPointStr(float posX, float posY, int32_t serverId) {
    // A server id of 0 or less is left out, and so is the pair when either coordinate is 0.
    return (serverId > 0 ? Format("G{0}", serverId) : "") +
           (posX != 0 && posY != 0 ? Format("[{0}:{1}]", posX, posY) : "");
}
