#pragma once
// The tower bases of the city, and the towers that the player has raised there. A base's active tower is the kind that
// it gives to the battle; the star of the tower centre's own item is the level at which towers are bought.

#include <optional>

#include "config/types/BuildingType.h"
#include "engine/reactive/Subject.h"
#include "towerdefence/system/SaveData.h"
#include "towerdefence/system/TDEffectProvider.h"

struct TowerItemStarLimit {
    int32_t LimitTowerItemId = 0, LimitTowerItemStar = 0;
};

struct TowerItemStarAttr {
    int32_t Star = 0;
    GameEffect AttrType{};
    int32_t AttrValue = 0;
};

struct TowerItemCfg {
    explicit TowerItemCfg(int32_t id);  // without a row it has no stars to gain

    std::string Name, Pic;
    std::vector<TowerItemStarLimit> StarLimits;
    std::vector<TowerItemStarAttr> StarAttrs;
    int32_t MaxStar = 0, CardItem = 0;  // CardItem: what he collects for its stars
};

struct TowerItemUpStarConsume {
    int32_t ConsumeId = 0, ConsumeNum = 0;
    bool IsEnough() const;
};

class TowerItemInfo : public Counted {
public:
    explicit TowerItemInfo(int32_t id) : Id(id), Cfg(id) {}

    const int32_t Id;
    const TowerItemCfg Cfg;
    int32_t CurStar = 0;
    bool IsActive = false;

    std::vector<TowerItemUpStarConsume> NextStarConsumes() const;
    bool CanPayNextStar() const;
    Ptr<const TowerItemStarLimit> MissingStars() const;  // what it still waits for
    bool IsUnlock() const { return !MissingStars(); }
    bool CanUpgrade() const { return IsUnlock() && CurStar < Cfg.MaxStar && CanPayNextStar(); }
};

struct TowerBaseBuildingCfg {
    explicit TowerBaseBuildingCfg(EnumBuildingType type);

    std::vector<int32_t> TowerIds;
    std::vector<int32_t> UnLockChipPosLevels;  // of the building, for each slot
};

// An effect that a base gives once enough of its towers have enough stars.
struct TowerBaseStarAttrCfg {
    int32_t Star = 0, Count = 0;
    GameEffect GameEffectId{};
    int32_t AttrValue = 0;

    int32_t ActiveCount(const RefList<TowerItemInfo>& towerItems) const;
    bool IsActive(const RefList<TowerItemInfo>& towerItems) const { return ActiveCount(towerItems) >= Count; }
};

class TowerBaseModel : public Counted {
public:
    explicit TowerBaseModel(EnumBuildingType type);

    const EnumBuildingType BuildingType;
    const TowerBaseBuildingCfg Cfg;
    std::string BuildingUUid;  // nothing reads it yet
    RefList<TowerItemInfo> TowerItems;
    std::vector<TowerBaseStarAttrCfg> TowerBaseStarAttrCfgs;

    void ParseServerData(const SFSObject& data);
    Ptr<TowerItemInfo> Item(int32_t towerId) const;
    Ptr<TowerItemInfo> ActiveItem() const;
};

class TDBuildingDataProvider : public TDEffectProvider {
public:
    using Cards = OrderedMap<int32_t, Save_TowerLevelInfo>;
    static constexpr int32_t TowerCenterID = 6001;

    explicit TDBuildingDataProvider(TDSystem& system)
        : TDEffectProvider(system, SystemEffectType::TowerDefenceBuilding) {}
    std::string Name() const override { return "塔防建筑"; }  // the towers' buildings

    Subject<> RefreshTowerStatus;  // after a push, an activation or a new star, and when he comes back to a page

    void InitTowerBaseModels(const SFSObject* data);
    void RegisterPush();

    Ptr<TowerBaseModel> GetModel(EnumBuildingType type) const { return mBases.Get(type); }
    Ptr<TowerItemInfo> FindTowerItem(int32_t towerId) const;  // in any base
    Ptr<TowerItemInfo> TowerCenterItem() const;
    std::vector<TowerItemUpStarConsume> GetUpStarConsumes(int32_t towerId, int32_t star) const;  // from it to the next

    // ---- for the battle's save ----
    Cards GetAllTowerItems() const;           // those with a star
    Cards GetDefaultActiveTowerList() const;  // one of each base whose first tower he has won
    // The base's active tower, or else its first. The first of these two gives none before he has won `stage`.
    std::optional<Save_TowerLevelInfo> GetDefaultActiveTowerByMaxStage(int32_t stage, EnumBuildingType type) const;
    Save_TowerLevelInfo GetDefultActivedTowerByBuildingType(EnumBuildingType type) const;
    EnumBuildingType GetBuildingTypeByTowerId(int32_t towerId) const;
    int32_t GetActivedTowerIdByBuildingType(EnumBuildingType type) const;  // -1: none
    int32_t GetInitTowerLv() const;                                        // at which towers are bought

    // ---- for red dots and bubbles ----
    bool CanAnyTowerItemUpgrade() const;
    bool CanTowerCenterUpgrade() const;
    bool CanTowerBaseUpgrade(EnumBuildingType type) const;

    // Asks the server to make it the base's active one.
    void ActiveTower(EnumBuildingType type, const std::string& buildingUid, int32_t towerId,
                     Callback<> callback = nullptr);
    void TowerItemUpStar(EnumBuildingType type, const std::string& buildingUid, int32_t towerId,
                         Callback<> callback = nullptr);

private:
    void InitTowerBaseModel(const SFSObject& data);
    void OnStarRaised(TowerBaseModel& base, int32_t towerId, const SFSObject& reply);
    void RefreshEffects();

    OrderedMap<EnumBuildingType, Ref<TowerBaseModel>> mBases;
};
