#pragma once
// The boss that an alliance summons: which kind is on the map, its rewards, and who may fight it.

#include <map>

#include "app/KelBaseSystem.h"
#include "engine/core/Callback.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class AllianceSystem;
class ItemPresenterInfo;

enum class EnumAllianceBossType : int32_t { None = 0, Knight, Pack, Colossus };

struct AllianceBossInfo : ISFSModel {
    AllianceBossInfo(EnumAllianceBossType type, std::string picture, std::string name)
        : FormationType(type), Monster2DImgName(std::move(picture)), BossName(std::move(name)) {}

    const EnumAllianceBossType FormationType;
    const std::string Monster2DImgName, BossName;
    int32_t WorldMapPosition = -1;  // the low half of its position
    int32_t ConfigId = 0;           // its main part, a row of Alliance_Big_Boss

    bool IsPlaced() const { return ConfigId > 0 && WorldMapPosition > 0; }
    void Reset();
    void ParseFrom(const SFSObject& data) override;
};

// A reward that is available from a level of the alliance's base on.
struct AllianceBossRewardModel : ISFSModel {
    AllianceBossRewardModel();

    int32_t UnLockLevel = 0;
    int32_t AllianceBigBossId = 0;  // the part whose summoning earns it
    RefList<ItemPresenterInfo> KillRewardList, FightRewardList;

    void ParseFrom(const SFSObject& data) override;
};

class AllianceBossCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t MinCityLevel = 4;  // of those who fight it

    RefList<AllianceBossInfo> BossList;                                              // one of each kind
    RefList<AllianceBossRewardModel> RewardCfgs;                                     // of the kind asked for last
    std::map<EnumAllianceBossType, RefList<AllianceBossRewardModel>> RewardsByKind;  // of all asked for
    ReactiveProperty<int32_t> LeftCreateTime;  // how often it can still be summoned
    ReactiveProperty<bool> IsKilled;
    ReactiveProperty<int32_t> RefreshTime;               // world seconds
    ReactiveProperty<int32_t> BossDataChangeObservable;  // always 0; notifies of every change

    // Only the rewards are those of the kind, for None of the first one: the rest of the reply is about all.
    void RequestAllianceBossInfo(Callback<> callback, EnumAllianceBossType bossType);
    void ReceiveAttackAllianceBossTimes(const SFSObject& push);  // the fights that he has left

    Ref<AllianceBossInfo> TryGetBossInfoByFormationType(EnumAllianceBossType type) const;
    Ref<AllianceBossInfo> GetPlacedBoss() const;
    bool HasPlacedBoss() const { return bool(GetPlacedBoss()); }
    int32_t GetMinUnlockLevel() const;  // of the alliance's base; INT32_MAX while nothing can be won
    bool ShowAllianceFunCellRedTip() const;
    bool ShowAllianceNodeItemRedTip(EnumAllianceBossType bossType) const;

private:
    void OnLoaded() override;
    void OnReceiveAllianceBossInfo(const SFSObject& reply);
    void PlaceBoss(const SFSObject& part) const;
    void PurgeData();
    bool IsOutOfReach() const;  // it was killed, or the alliance or his city has too low a level
};
