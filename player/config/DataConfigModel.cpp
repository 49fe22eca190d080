/*
 * Fills the tuning values from the data of a login, and gives the rest of the game one place to
 * read them. Most keys go straight into a field or a group, while the last few need their text
 * turned into numbers first.
 */
#include "player/config/DataConfigModel.h"

#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "player/PlayerSystem.h"

// Without data this returns before the first Read, so even the single values keep what they had.
void DataConfigModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Read("shield_base_2", ShieldBase2)
        .Take("invite_cost", InviteCost)
        .Take("resources_weight", ResourcesWeight)
        .Take("alliance_territory1", AllianceTerritory1)
        .Take("function_on5", FunctionOn5)
        .Take("world_alliancewar", WorldAlliancewar)
        .Take("building_base", BuildingBase)
        .Take("cross_arena", CrossArena)
        .Take("cd_toycoin", CdToycoin)
        .Read("monster_count", MonsterCount)
        .Take("function_on", FunctionOn)
        .Take("alliance_science", AlScienceCfg)
        .Take("pve_world_rally", WorldRally)
        .Take("world_rally", PVPWorldRally)
        .Take("head_ban", HeadBan)
        .Take("alliance_cost", AllianceCost)
        .Take("ranking", RankingCfg)
        .Read("cityDefInterval", CityDefInterval)
        .Take("alliance_gift", AllianceGift)
        .Read("chatShieldMax", ChatShieldMax)
        .Take("wb_condition", WbCondition)
        .Take("world_fire2", WorldFire2)
        .Take("world_fire1", WorldFire1)
        .Take("world_marchtime", WorldMarchtime)
        .Read("resKey", ResKey)
        .Take("notice", Notice)
        .Take("player_max", PlayerMax)
        .Take("account", Account);
    BossMaxMember = TypeExtension::ToInt(data.EnsureGetUtfString("boss_max_member"));
    FreeSpeedUpTime.ParseOnInit(data);
    // Two numbers in one text: "1;360" would give 1 point in 360 seconds. With any other count
    // both fields stay as they are.
    if (const auto interval = ParseNumbers(data.EnsureGetUtfString("monster_interval"), ';'); interval.size() == 2) {
        StamineIntervalNum = interval[0];
        StamineIntervalTime = interval[1];
    }
}

// A reference to the player's own copy, so a later ParseFrom shows through it.
DataConfigModel& Tuning() { return Systems().Player()->DataConfig; }
