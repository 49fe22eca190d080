/*
 * Keeps the state of the alliance's boss: one AllianceBossInfo for each kind, created on loading
 * and then only reset and refilled, together with rewards, summonings left and times.
 * RequestAllianceBossInfo fetches all this; the reply resets the bosses, places those it lists and
 * then notifies the observers. The red dot functions are computed from this state on each call.
 * Leaving the alliance clears it.
 */
#include "alliance/war/AllianceBossCtrl.h"

#include "alliance/core/AllianceCommon.h"
#include "alliance/war/AllianceBossDataSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Log.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"

// These values make IsPlaced false, which is how a boss counts as not on the map.
void AllianceBossInfo::Reset() {
    WorldMapPosition = -1;
    ConfigId = 0;
}

void AllianceBossInfo::ParseFrom(const SFSObject& data) {
    data.Take("pos", ConfigId);
    // The cast keeps the low 32 bits: 4294967301, which is 2^32 + 5, becomes 5. Without a "pid"
    // the position stays as it was, -1 after a Reset, and the boss isn't placed.
    if (data.ContainsKey("pid")) WorldMapPosition = static_cast<int32_t>(data.EnsureGetLong("pid"));
}

AllianceBossRewardModel::AllianceBossRewardModel() = default;

void AllianceBossRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("un_lv", UnLockLevel).Take("pos", AllianceBigBossId);
    KillRewardList = RewardItemFactory::CreateRewardItems(data.GetSFSArray("al_ra"));
    FightRewardList = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

void AllianceBossCtrl::OnLoaded() {
    using enum EnumAllianceBossType;
    BossList = {Make<AllianceBossInfo>(Knight, "entity_alboss_zhanchui", Lang::GetString(160774)),  // "Iron Knight"
                Make<AllianceBossInfo>(Pack, "entity_pack_main", Lang::GetString(160932)),          // "Pack Leader"
                Make<AllianceBossInfo>(Colossus, "guide_huimie", Lang::GetString(3000032))};        // "Colossus"
    Alliances::WhenWithoutAlliance({this, &AllianceBossCtrl::PurgeData}).AddTo(Disposables());
}

// The bosses are reset and not removed, as BossList is filled only in OnLoaded and views hold
// references to its entries.
void AllianceBossCtrl::PurgeData() {
    for (const Ref<AllianceBossInfo>& boss : BossList) boss->Reset();
    RewardCfgs.clear();
    RewardsByKind.clear();
    LeftCreateTime.SetValue(0);
    IsKilled.SetValue(false);
    RefreshTime.SetValue(0);
}

void AllianceBossCtrl::RequestAllianceBossInfo(Callback<> callback, EnumAllianceBossType bossType) {
    const auto onReply = [this, callback, bossType](const SFSObject& reply) {
        OnReceiveAllianceBossInfo(reply);
        // Has to follow OnReceiveAllianceBossInfo, which has just read this kind's rewards into
        // RewardCfgs. The caller's callback comes last and finds both up to date.
        RewardsByKind[bossType] = RewardCfgs;
        callback();
    };
    Command("get.alliance.boss.info").Put("type", static_cast<int32_t>(bossType)).Send({this, onReply});
}

void AllianceBossCtrl::OnReceiveAllianceBossInfo(const SFSObject& reply) {
    reply.Read("reward_cfg", RewardCfgs).Read("lct", LeftCreateTime);
    IsKilled.SetValue(reply.EnsureGetInt("kill") == 1);
    // From milliseconds to seconds, dividing before the cast: 1700000000000 doesn't fit into 32
    // bits, but 1700000000 does.
    RefreshTime.SetValue(static_cast<int32_t>(reply.EnsureGetLong("refresh_time") / 1000));
    reply.Take("power_level", mParentSystem.TerritoryDataProvider.AllianceBaseLevel);

    // Without the reset, a boss that the reply no longer lists would stay placed.
    for (const Ref<AllianceBossInfo>& boss : BossList) boss->Reset();
    for (const SFSObject& part : reply.GetSFSArray("boss_info").Objects()) PlaceBoss(part);
    // The value is always 0, so only a forced notification reaches the observers. It comes last,
    // as they read the bosses at once.
    BossDataChangeObservable.SetValueAndForceNotify(0);
}

void AllianceBossCtrl::PlaceBoss(const SFSObject& part) const {
    using namespace AllianceBossDataSpec;
    // Goes from part to formation to type. An id without a row gives 0, the type None, which no
    // entry of BossList has, so it ends in the log.
    const int32_t type = formationId_to_formationType(partId_to_formationId(part.EnsureGetInt("pos")));
    if (const Ref<AllianceBossInfo> boss = TryGetBossInfoByFormationType(EnumAllianceBossType{type}))
        boss->ParseFrom(part);
    else
        Log::Error(Format("Undefined alliance boss type : {0}", type));
}

void AllianceBossCtrl::ReceiveAttackAllianceBossTimes(const SFSObject& push) {
    push.Take("lat", Me().AllianceBossFightLeftCount);
    BossDataChangeObservable.SetValueAndForceNotify(0);
}

Ref<AllianceBossInfo> AllianceBossCtrl::TryGetBossInfoByFormationType(EnumAllianceBossType type) const {
    const auto found = std::ranges::find(BossList, type, [](const auto& boss) { return boss->FormationType; });
    return found == BossList.end() ? nullptr : *found;
}

Ref<AllianceBossInfo> AllianceBossCtrl::GetPlacedBoss() const {
    const auto found = std::ranges::find_if(BossList, [](const auto& boss) { return boss->IsPlaced(); });
    return found == BossList.end() ? nullptr : *found;
}

// By the kind that was asked for last: our game server gives all kinds the same levels.
int32_t AllianceBossCtrl::GetMinUnlockLevel() const {
    // With tiers from levels 3, 5 and 8 the result is 3. With no tiers it stays at the maximum,
    // which no base reaches, so IsOutOfReach holds and no red dot shows before the first reply.
    int32_t lowest = INT32_MAX;
    for (const Ref<AllianceBossRewardModel>& tier : RewardCfgs) lowest = std::min(lowest, tier->UnLockLevel);
    return lowest;
}

bool AllianceBossCtrl::IsOutOfReach() const {
    // A kill counts only while no boss is placed.
    return (IsKilled.Value() && !HasPlacedBoss()) ||
           mParentSystem.TerritoryDataProvider.AllianceBaseLevel.Value() < GetMinUnlockLevel() ||
           BaseLevel() < MinCityLevel;
}

// With a boss on the map, the dot means that the player has fights left. Without one, it means
// that the alliance can still summon and that he has the right to do it.
bool AllianceBossCtrl::ShowAllianceFunCellRedTip() const {
    if (IsOutOfReach()) return false;
    if (HasPlacedBoss()) return Me().AllianceBossFightLeftCount.Value() > 0;
    return LeftCreateTime.Value() > 0 && Alliances::May(EnumAllianceAuthority::OpenAllianceBoss);
}

// A placed boss limits the dot to its own kind. With none placed, every kind shows it, as any
// could be summoned.
bool AllianceBossCtrl::ShowAllianceNodeItemRedTip(EnumAllianceBossType bossType) const {
    const Ref<AllianceBossInfo> placed = GetPlacedBoss();
    return ShowAllianceFunCellRedTip() && (!placed || placed->FormationType == bossType);
}
