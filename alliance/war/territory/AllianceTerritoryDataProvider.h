#pragma once
// The alliance's buildings on the map, those that it could build, and the effects of its territory on the player. There
// is a model for each fortress and each mine, even if it isn't built.

#include <map>

#include "app/KelBaseSystem.h"
#include "config/types/GameEffect.h"
#include "config/types/ResourceType.h"
#include "effects/EffectProviders.h"
#include "engine/core/Callback.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class AllianceSystem;
class TerritoryModel;

struct ConditionModel {  // of a fortress
    int32_t Num = 0;     // members that the alliance must have
    int32_t Power = 0;   // nothing asks for it

    void ParseFrom(const SFSObject& data) { data.Take("num", Num).Take("power", Power); }
};

struct ResConditionModel {    // of a mine
    int32_t UnlockLevel = 0;  // of the alliance's best fortress
    int32_t NeedSupply = 0;
};

class AllianceTerritoryDataProvider : public KelSystemController<AllianceSystem>,
                                      public ISystemEffectProviderInterface {
public:
    explicit AllianceTerritoryDataProvider(AllianceSystem& system);

    // In the order in which they are shown. There is none for food.
    static constexpr EnumWorldResourceType AllSuperMine[] = {EnumWorldResourceType::Wood, EnumWorldResourceType::Iron,
                                                             EnumWorldResourceType::Stone};

    // ---- by "territory.check" ----
    std::map<int32_t, Ref<TerritoryModel>> mTerritoryAreas;  // by their TerritoryId
    std::map<EnumWorldResourceType, Ref<TerritoryModel>> mTerritoryRes;
    std::map<int32_t, ConditionModel> AreaConditions;  // of fortresses, by their TerritoryId
    std::map<EnumWorldResourceType, ResConditionModel> ResConditions;
    std::map<EnumWorldResourceType, int32_t> InitResResources;  // what a new mine holds
    int32_t Num = 0;                                            // nothing asks for it
    std::vector<int32_t> BuildRS;                               // supplies to build each fortress
    std::vector<int32_t> Ranges;                                // by a fortress's level, from 1 on
    std::vector<int32_t> ResMaxLv;                              // by a mine's level, from 0 on
    bool TerritoryAreaActive = false;     // a fortress has been built, or came without a state; only picks a tip
    int32_t MyTerritoryAreaMaxLevel = 0;  // the highest since he joined; for the current one use GetMaxTerritoryLevel

    int32_t ConfigTerritoryAreaMaxLevel() const { return static_cast<int32_t>(Ranges.size()); }
    int32_t RangeOfLevel(int32_t level) const;  // of a fortress
    int32_t FortressLevelToUpgradeMine(int32_t level) const;
    int32_t GetMaxTerritoryLevel() const;  // of the fortresses that stand
    Ref<TerritoryModel> GetTerritoryModelByAreaId(int32_t id) const;
    Ref<TerritoryModel> GetTerritoryModelByResType(EnumWorldResourceType type) const;
    std::vector<int64_t> TerritoryResPoints() const;  // the positions of its mines

    // The alliance's own level, which unlocks its bosses and comes with their data. Our game server sends the level of
    // its gifts.
    ReactiveProperty<int32_t> AllianceBaseLevel;
    Subject<int32_t> UpgradeSucceedProperty;  // the number says nothing: it is always 1

    void RequestTerritoryData(Callback<> callback, bool leadsOn = false);  // leadsOn: another window opens next
    void RequestAreaUpgradeTerritory(int64_t pointId, const std::string& uuid, Callback<> callback);
    void RequestAreaResUpgradeTerritory(int64_t pointId, const std::string& uuid, Callback<> callback);
    // Asks whether a member has resources in the alliance's store. Whoever leaves loses them.
    void RequestCheckIfStorageInTerritory(Callback<bool> callback);
    void RequestKickoutMemberCheckIfStorageInTerritory(const std::string& uid, Callback<bool> callback);

    // ---- its effects ----
    // Of each login, also after a lost line. Its data come in parts: a later one without the effects changes nothing.
    void InitEffect(const SFSObject& data);
    void UpdateEffect(const SFSObject& push);
    bool IsActivedNormalEffect() const { return mPositiveFactor > 0; }
    bool IsActiviedGatherEffect() const { return mPositiveFactor > 0; }  // the server sends one number for both
    // The city stands on another alliance's ground.
    bool IsActiviedNegativeEffect() const { return mNegativeFactor > 0; }

    std::string Name() const override { return "领地增益(联盟堡垒提供)"; }  // "Territory, by the fortresses"
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

private:
    void OnLoaded() override;
    void OnUnloaded() override { PurgeData(); }
    void ReceiveAllianceTerritoryData(const SFSObject& reply);
    void ParseConditions(const SFSObject& reply);
    void ParseBuildings(const SFSObject& reply);
    void AddPlaceholders(const SFSObject& reply);
    void LoadEffectConfig();
    int32_t FactorOf(GameEffect effect) const;
    void PurgeData();

    int32_t mPositiveFactor = 0, mNegativeFactor = 0;  // factors of the two effects; 0: inactive
    bool mHasData = false;
    std::map<GameEffect, float> mEffectValues;
};
