/*
 * Turns a server reply into the layer's unit configs, life ratios and bonuses. One routine parses
 * the JSON text under "data" into whichever config list its caller passes, and notes in
 * PreparationData which background the same list names. Attack and editor replies differ in the
 * list they fill and in that only the former resets the damage and bonus containers.
 */
#include "battle/flow/UnitParser.h"

#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "engine/data/JsonValue.h"

namespace {

// If a list can't be read, it counts as missing, and the battle reports that it is empty.
bool ParseUnits(BattleMapArrangement& arrangement, const SFSObject& reply, RefList<BattleUnitConfig>& units) {
    units.clear();
    BattleMapPreparationData& data = *arrangement.PreparationData;
    // Reset before anything can fail, so a background from an earlier reply doesn't outlive one
    // that names none.
    data.UseMapDataBackGroundName = false;
    if (!reply.ContainsKey("data")) return false;
    const std::string text = reply.EnsureGetUtfStringAnyway("data");
    const JsonValue list = JsonValue::Parse(text);
    if (list.GetKind() != JsonValue::Kind::List) {
        Log::Error("the units of a battle can't be read: {0} characters", text.size());
        return false;
    }
    for (const JsonValue& item : list.Items()) {
        // An element with "map_type" describes the ground and never becomes a unit config. If
        // several are valid, the last one wins.
        if (!item.Has("map_type")) {
            units.push_back(Make<BattleUnitConfig>());
            units.back()->ParseFrom(item);
            continue;
        }
        const int32_t ground = item["map_type"].ToInt(-1);
        // Keeps the cast below within the enum: valid numbers run from 0 to Length - 1, and others
        // leave the flag and the name untouched.
        if (ground < 0 || ground >= static_cast<int32_t>(EnumRtsBackgroundName::Length)) continue;
        data.UseMapDataBackGroundName = true;
        data.BackgroundName = static_cast<EnumRtsBackgroundName>(ground);
    }
    return true;
}

}  // namespace

bool UnitParser::OnResponseClimbAttack(BattleMapArrangement& arrangement, const SFSObject& reply) {
    Ptr<RTSBattleLayer> layer = arrangement.BattleLayer();
    if (!layer) return false;
    // Cleared before parsing, so even a reply without a list leaves nothing of an earlier battle
    // here.
    layer->Buffs->DefendersLifeRatio.Clear();
    layer->Buffs->DefenderBuffs.Clear();
    return ParseUnits(arrangement, reply, layer->UnitConfigs->DefenderConfigs);
}

bool UnitParser::OnResponseClimbEditor(BattleMapArrangement& arrangement, const SFSObject& reply) {
    Ptr<RTSBattleLayer> layer = arrangement.BattleLayer();
    return layer && ParseUnits(arrangement, reply, layer->UnitConfigs->EditorConfigs);
}

void BattleBuffParser::OnResponseClimbAttack(BattleMapArrangement& arrangement, const SFSObject& reply) {
    constexpr float percent = 0.01f;
    constexpr float ratioIfInvalid = 0.01f;
    BattleBuffContainer& buffs = *arrangement.BattleLayer()->Buffs;
    for (const SFSObject& building : reply.GetData("damaged").Elements().Objects()) {
        const float lifeRatio = building.EnsureGetFloat("cur");
        const int32_t id = building.EnsureGetInt("id");
        // The first entry for an id wins and later duplicates are ignored. A ratio outside 0 to 1
        // is stored as 0.01: 1.5 becomes 0.01, while 0 stays 0.
        if (!buffs.DefendersLifeRatio.Find(id))
            buffs.DefendersLifeRatio.Set(id, lifeRatio >= 0 && lifeRatio <= 1 ? lifeRatio : ratioIfInvalid);
    }
    const SFSValue value = reply.GetData("buff");
    if (!value || !value.Is<SFSObject>()) return;
    const SFSObject buff = value.As<SFSObject>();
    // The server sends percentages and the container holds factors, so 20 becomes 1.2.
    buffs.DefenderBuffs.Set(EnumBattleBuffType::RTSBUFFType_Defender_Attack,
                            1 + buff.EnsureGetFloat("defender_attack_buff") * percent);
    buffs.DefenderBuffs.Set(EnumBattleBuffType::RTSBUFFType_Defender_HP,
                            1 + buff.EnsureGetFloat("defender_hp_buff") * percent);
}
