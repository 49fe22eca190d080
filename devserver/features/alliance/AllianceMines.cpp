// Gathering in the super mines that alliances build.

#include "config/general/AllianceTables.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "engine/text/Parse.h"

// Counts once, even when both the building at the point and the fortress over it are held by his
// alliance. Either may be missing.
void DevTerritory::CountGathering(DevPlayer& lord, int64_t point) {
    const DevValue *building = At(lord, point), *fortress = FortressOver(lord, point);
    if ((building && IsHolder(lord, *building)) || (fortress && IsHolder(lord, *fortress)))
        lord.Raise("deed", {{"kind", "allianceGather"}, {"count", 1}});
}

DevValue DevTerritory::FortressForMine() { return DevValue::List({1, 3, 2, 1}, SFSType::IntArray); }

double DevTerritory::MineBonus(MineEffect effect, int32_t level) {
    // K2 lists the bonus for each level, separated by commas, with level 1 first: "0.1,0.2" gives
    // 0.2 at level 2.
    const auto row = Territory_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    const auto ofLevels = row ? Split(row->K2, ',') : std::vector<std::string_view>();
    // Level 0 wraps around to a huge index, so the one check below catches it together with levels
    // beyond the list. Both give no bonus, as does a missing row.
    const auto index = static_cast<size_t>(level) - 1;
    return index < ofLevels.size() ? NumberOrZero<double>(ofLevels[index]) : 0;
}

double DevTerritory::SpeedIn(DevPlayer& lord, const DevValue& march, const DevValue& mine, double basic) {
    // Mines with a "tile" get no bonus for their level.
    const double bonus = mine.Has("tile") ? 0 : MineBonus(MineEffect::Gathering, mine["level"].Int());
    // The bonus is a share of the basic speed, not of the lord's improved one: a basic 10 with a
    // bonus of 0.2 adds 2.
    return DevMarches::GatheringSpeed(lord, march, EnumWorldResourceType{mine["resType"].Int()}, basic) + basic * bonus;
}

// Works out the record of a gathering that begins now. There must be a mine at the march's target,
// as it is read without a check.
DevValue DevTerritory::Gather(DevPlayer& lord, const DevValue& march, int64_t room) {
    constexpr double anHour = 3600;
    const DevValue& mine = *At(lord, march["dp"].Long());
    // Either the march's room or what the mine still has sets the end.
    const int64_t amount = std::min(room, mine["tq"].Long());
    // Per second: level 3 gives 60,000 an hour, or about 16.7. The end follows from the improved
    // speed: 1,000 at 20 a second take 50 seconds, so 50,000 ms.
    const double basic = 20'000 * mine["level"].Double() / anHour, speed = SpeedIn(lord, march, mine, basic);
    return {{"sdt", lord.Now()}, {"q", static_cast<int32_t>(amount)},
            {"spd", speed},      {"spdBasic", basic},
            {"tq", mine["tq"]},  {"et", lord.Now() + static_cast<int64_t>(static_cast<double>(amount) / speed * 1000)}};
}

void DevTerritory::Leave(DevPlayer& lord, DevValue& march, DevValue& building) {
    Refresh(lord, building, &march);
    // No gathering was begun, or it has already been settled, so there is nothing to hand out.
    if (!march.Has("sdt")) return;
    const double seconds = static_cast<double>(lord.Now() - march["sdt"].Long()) / 1000;
    // Rounded up, so that a march that stays to the end gets all of it.
    const int64_t amount = std::min(static_cast<int64_t>(seconds * march["spd"].Double()) + 1, march["q"].Long());
    const DevRewards load{{static_cast<EnumWorldResourceType>(building["resType"].Int()), amount}};
    march["kept"]["load"] = AsRecords(load);
    constexpr int32_t superMine = -1;  // as its level
    DevReports::TellGathering(lord, march, {{"l", superMine}, {"i", building["point"]}}, load, {});
    lord.Raise("deed", {{"kind", "gathered"}, {"count", amount}});
    // Only a march that got its whole amount counts here; one called back early still counts as
    // "gathered" above.
    if (amount == march["q"].Long()) CountGathering(lord, building["point"].Long());
    // Without these fields the march counts as not gathering, so another call stops at the check
    // for "sdt" and gives nothing twice.
    for (const char* key : {"sdt", "q", "spd", "spdBasic", "tq"}) march.Remove(key);
}
