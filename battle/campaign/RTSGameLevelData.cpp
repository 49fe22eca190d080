/*
 * Turns the server's records into level data and works out what the records don't state: the
 * position on the map, the name and the description. A dynamic level can be parsed again from a
 * partial record, so its reward lists are replaced only if their keys are present. An alliance's
 * base passes one record both to its inner level and to its own fields.
 */
#include "battle/campaign/RTSGameLevelData.h"

#include "app/localization/Lang.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "city/rewards/RewardItemFactory.h"

namespace {

bool HasHero(const SFSArray& rewards) {
    for (const SFSObject& reward : rewards.Objects())
        if (reward.EnsureGetInt("type") == static_cast<int32_t>(EnumRewardType::R_HEROBOX)) return true;
    return false;
}

SFSArray ArrayIn(const SFSObject& data, const char* key) { return data.GetData(key).Elements(); }

// Numbers beyond the map's last place start again at the first.
int32_t IndexOfPlace(int32_t pos) {
    constexpr int32_t places = ClimbRoomDefines::SPRITE_TOTAL;
    const int32_t remainder = pos % places;
    // With 54 places, 54 stays 54, 55 becomes 1 and 108 becomes 54. A remainder of 0 means the
    // last place, and a negative one is raised to 1, so the result is within 1 to 54.
    return remainder == 0 ? places : std::max(remainder, 1);
}

}  // namespace

void RTSMainlineGameLevelData::Parse(const SFSObject& data) {
    data.Read("id", Id).Read("l", Level);
    Rewards = RewardItemFactory::CreateRewardItems(ArrayIn(data, "rewards"));
}

std::string RTSDynamicGameLevelData::NameOf(int32_t id) {
    const std::string name = Lang::Find(Format("rts_name_{0}", id));
    return name.empty() ? Lang::GetString("rts_name_defualt") : name;
}

void RTSDynamicGameLevelData::Parse(const SFSObject& data) {
    data.Take("id", Id).Take("ver", Version);
    const SFSArray rewards = ArrayIn(data, "ra"), more = ArrayIn(data, "pra"), ofAlliance = ArrayIn(data, "gra");
    // Once true it stays true, since a later partial record may lack the rewards. The random ones
    // in "pra" don't count.
    IsRewardsHasHero = IsRewardsHasHero || HasHero(rewards) || HasHero(ofAlliance);
    if (data.ContainsKey("ra")) RewardsInfo = RewardItemFactory::CreateRewardItems(rewards);
    if (data.ContainsKey("pra")) ProbabilityRewardsInfo = RewardItemFactory::CreateRewardItems(more);
    // Only an alliance's base has "gra": for destroying it. Its "ra" is then for each attack.
    if (data.ContainsKey("gra")) {
        // Must come before the next line: RewardsInfo still holds the "ra" rewards here, and "gra"
        // then overwrites them.
        if (data.ContainsKey("ra")) GveAttackRewardsInfo = RewardsInfo;
        RewardsInfo = RewardItemFactory::CreateRewardItems(ofAlliance);
    }
    data.Take("l", Level).Take("pos", Pos).Take("lock", UnLockLv).Take("wp", WinPoint);
    data.Take("abbr", AllianceName).Take("allianceId", AllianceId).Take("plan_level", UnLockRTSBuildLv);
    // Derived after the fields are read, so a record without "pos" or "id" gives the same place
    // and texts as before.
    Index = IndexOfPlace(Pos);
    Name = NameOf(Id);
    Desc = Lang::Find(Format("rts_desc_{0}", Id));
}

void RTSGVEData::Parse(const SFSObject& data) {
    if (!data) return;
    // The inner level reads its own level from "l", while the difficulty below comes from "i".
    // Both read "pos".
    GameLevelData->Parse(data);
    data.Take("pos", Pos).Take("cb", CurBlood).Take("mb", MaxBlood).Take("att", IsAttacking).Take("i", Level);
}

void RTSStageData::setStageState(int32_t index, int32_t state) {
    // An index without a reward is ignored. A state above 0 makes IsClaimed true.
    if (RewardData* reward = Data.Find(index)) reward->State = state;
}
