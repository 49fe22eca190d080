// Equipment, components and pilots as rewards.
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"

namespace RewardItemFactory {

namespace {

// Null if no table has the id.
template <class Thing, class Source>
Reward ThingToShow(const Source& source, std::optional<int64_t> count = {}) {
    const Ref<Thing> thing = Make<Thing>(source);
    if (!thing->Config) return nullptr;
    if (count) thing->Count.SetValue(*count);
    return thing;
}

}  // namespace

Reward CreateAirforceEquip(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    if (isMyGotReward) return Systems().Airforce()->EquipCtr.UpdateOrAddToDict(value);
    return ThingToShow<AirplaneEquipInfo>(value);
}

Reward CreateAirTetrisComponet(const SFSObject& record, bool isMyGotReward) {
    // Live servers may send "itemObj", ours sends "value" as for all rewards.
    const bool hasOwnKey = record.GetData("itemObj").Type() == SFSType::Object;
    const SFSObject value = record.GetSFSObject(hasOwnKey ? "itemObj" : "value");
    if (isMyGotReward) return Systems().Airforce()->PluginsCtl.UpdateOrAddToDict(value);
    return ThingToShow<AirforceComponentInfo>(value);
}

Reward CreateAirplanePilot(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    // A record without a value would add a pilot of no type.
    if (isMyGotReward && value) return Systems().Airforce()->PilotCtl.HandleNewPilot(value);
    return ThingToShow<PilotInfo>(value);
}

Reward CreateAirforceEquip(const std::string& id, int64_t count) {
    return ThingToShow<AirplaneEquipInfo>(NumberOrZero(id), count);
}

Reward CreateAirTetrisComponet(const std::string& id, int64_t count) {
    return ThingToShow<AirforceComponentInfo>(NumberOrZero(id), count);
}

Reward CreateAirplanePilot(const std::string& id, int64_t count) {
    return ThingToShow<PilotInfo>(NumberOrZero(id), count);
}

}  // namespace RewardItemFactory
