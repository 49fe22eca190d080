/*
 * Holds an alliance building's data as the server last sent it, and works out the present values
 * from it. Parsing stores the defence and quantity that were valid at StartTime; the Live methods
 * add or subtract what has changed since then at BuildSpeed. They never write the result back, so
 * they can be called as often as needed, and a change isn't counted twice.
 */
#include "worldmap/territory/influence/AreaTileModelComponent.h"

#include <algorithm>

#include "engine/math/Round.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/properties/values/DataReaderProperty.h"

// ---- now ----

bool AreaTileModelComponent::IsBeingBuilt() const {
    return AreaState == EnumAreaState::Astate_Building || AreaState == EnumAreaState::Astate_BeforeBuild;
}

bool AreaTileModelComponent::IsUnderWay() const {
    return AreaState == EnumAreaState::Astate_Building || AreaState == EnumAreaState::Astate_FixIng ||
           AreaState == EnumAreaState::Astate_Destroy;
}

int32_t AreaTileModelComponent::SecondsLeft() const {
    // UpdateTime is in milliseconds: 90500 at world second 60 gives 90 - 60 = 30. An overdue state
    // gives 0, not a negative number.
    return static_cast<int32_t>(std::max<int64_t>(UpdateTime / 1000 - TimeHelper::GetWorldTimestampInSec(), 0));
}

double AreaTileModelComponent::ChangeSinceStart() const {
    // At a speed of 0.002, 5000 milliseconds make 10. A StartTime still ahead of the clock counts
    // as no change.
    return BuildSpeed *
           static_cast<double>(std::max<int64_t>(TimeHelper::GetWorldTimestampInMilliSec() - StartTime, 0));
}

int32_t AreaTileModelComponent::LiveDefence() const {
    if (!IsUnderWay()) return CurDef;
    const int64_t change = Truncate64(ChangeSinceStart());
    // With CurDef 100 and a change of 30, a building under attack has 70 left, and one being built
    // or repaired has 130 if MaxDef allows it.
    const int64_t defence = CurDef + (AreaState == EnumAreaState::Astate_Destroy ? -change : change);
    // Where the server tells no maximum, MaxDef is 0.
    return static_cast<int32_t>(std::clamp<int64_t>(defence, 0, std::max(MaxDef, CurDef)));
}

int32_t AreaTileModelComponent::LiveQuantity() const {
    if (AreaState != EnumAreaState::Astate_Destroy) return Tq;
    // The inner std::max keeps the upper bound from falling below 0, as std::clamp needs its
    // bounds in order.
    return static_cast<int32_t>(std::clamp<int64_t>(Tq - Truncate64(ChangeSinceStart()), 0, std::max(Tq, 0)));
}

// ---- data from the server ----

void AreaTileModelComponent::Parse(const SFSObject& data) {
    data.Take("maxSoldier", MaxSoldier).Take("alreadySoldier", AlreadySoldier);
    data.Take("curDef", CurDef).Take("maxDef", MaxDef).Take("tq", Tq);
    data.Take("startTime", StartTime).Take("updateTime", UpdateTime);
    // Without the key, the last speed stays. The default of 0.0 would freeze the live values.
    if (data.ContainsKey("buildingSpd")) BuildSpeed = data.EnsureGetNumericByCast("buildingSpd", 0.0);  // also a text
    data.Take("allianceName", AllianceName).Take("allianceAbbr", AllianceAbbr);
}

void AreaTileModelComponent::ParseAreaMine(const IDataReader& reader) {
    reader.Take("trdef", CurDef).Take("trdefmax", MaxDef);
    // These keys are in seconds and the fields in milliseconds: 1700 becomes 1700000.
    if (reader.Contains("trstime")) StartTime = reader.EnsureGetLong("trstime") * 1000;
    if (reader.Contains("trutime")) UpdateTime = reader.EnsureGetLong("trutime") * 1000;
}

void AreaTileModelComponent::ParseFromMarch(const SFSObject& march) {
    // The state and its two times belong together, so a march that lacks one of them changes none.
    if (!march.ContainsKey("territoryStartTime") || !march.ContainsKey("territoryUpdateTime") ||
        !march.ContainsKey("territoryStat"))
        return;
    const int64_t start = march.EnsureGetLong("territoryStartTime"), end = march.EnsureGetLong("territoryUpdateTime");
    const int32_t state = march.EnsureGetInt("territoryStat");
    // State 0 is also Astate_Building, so it is ignored only if both times are 0 as well.
    if (start == 0 && end == 0 && state == 0) return;  // the server doesn't know
    AreaState = EnumAreaState{state};
    StartTime = start;
    UpdateTime = end;
}

void AreaTileModelComponent::ParseFromTerritoryUpdate(const SFSObject& push) {
    // A time of 0 or less leaves the old one in place, while the state is taken regardless of the
    // times.
    if (const int64_t start = push.EnsureGetLong("startTime"); start > 0) StartTime = start;
    if (const int64_t end = push.EnsureGetLong("updateTime"); end > 0) UpdateTime = end;
    push.Take("stat", AreaState);
}

void AllianceAreaDetailModelArea::ParseFrom(const SFSObject& data) {
    AllianceAreaDetailModel::ParseFrom(data);
    data.Take("recycle_supplies", RecycleSupplies).Take("repairCd", RepairCd).Take("repairValue", RepairValue);
    data.Take("alreadyNpcSoldier", AlreadyNpcSoldier).Take("maxNpcSoldier", MaxNpcSoldier);
    data.TakeSeconds("npcRecoverTime", NpcRecoverTime).TakeSeconds("protectTime", ProtectTime);
    data.TakeSeconds("repairTime", RepairTime);
}
