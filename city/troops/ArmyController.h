#pragma once
// All kinds of troops that the training buildings can produce, and others that the server sends:
//
//   OwnTroops().GetArmyModelById("107000")->Free.Value()     how many of that kind are at home

#include <optional>

#include "app/KelBaseSystem.h"
#include "city/troops/ArmyModel.h"
#include "engine/core/OrderedMap.h"

struct BuildingConfigLine;
class BuildingModel;
class Command;
class SFSObject;
class TroopsSystem;

class ArmyController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t ArmyMaxLevel = 11;

    // Signals that training, a promotion or special training has changed the troops. Their values mean nothing.
    ReactiveProperty<int32_t> SoldierProductionDataObservable, SoldierPromoteDataObservable,
        SoldierSpecialTrainDataObservable;

    // ---- kinds. A model stays as long as this, so that windows can watch it ----
    bool ParsePushInit(const SFSObject& data);  // false: `data` has no troops
    const OrderedMap<std::string, Ref<ArmyModel>>& ArmyData() const { return mTroops; }
    const OrderedMap<std::string, int32_t>& ArmyWeight() const { return mArmyWeight; }  // by level
    Ptr<ArmyModel> GetArmyModelById(const std::string& id) const { return mTroops.Get(id); }
    Ptr<ArmyModel> EnsureGetArmyModel(const std::string& armyId);        // null if the id has no row
    Ptr<ArmyModel> GetPromotionArmyModel(const ArmyModel& model) const;  // what a promotion turns it into, or null
    Ptr<ArmyModel> GetArmyModelNextLevel(const ArmyModel& current) const;
    Ptr<ArmyModel> GetArmyModelPreviousLevel(const ArmyModel& current) const;
    ClassifiedArmyDatas GetArmyDataClassified() const;      // the newest kinds first
    ClassifiedArmyDatas GetSpecialTrainClassified() const;  // those that can be trained specially, likewise
    RefList<ArmyModel> GetArmyDatasByBuild(const BuildingModel& building) const;  // what it offers, even if locked
    // How much room a soldier of this level takes in the shelter.
    int32_t GetArmyWeightByLevel(const std::string& level) const { return mArmyWeight.Get(level, 1); }
    static std::string GetArmyLevelRomanString(int32_t level);
    struct Recipe {
        int32_t Count = 0;  // items for each soldier; 0: the item doesn't work for these troops
        std::string TrainArmyId;
    };
    static Recipe GetTrainSkillGoodCount(const std::string& armyId, int32_t itemId);  // of a special training

    // ---- counts; those at home never fall below 0 ----
    // Use these for replies and pushes. They may name a kind that he has never had: it is added to `ArmyData`.
    void UpdateArmyCount(const std::string& armyId, int32_t count) { SetCounts(EnsureGetArmyModel(armyId), count); }
    void UpdateArmyCount(const SFSArray& troops);  // for each "id" its "free"
    void HandleArmyFreeAndMarchCountChanged(const std::string& armyId, int32_t freeCount, int32_t marchCount) {
        SetCounts(EnsureGetArmyModel(armyId), freeCount, marchCount);
    }
    void AddArmyCount(const std::string& armyId, int32_t addCount);
    void ReduceArmyCount(const std::string& armyId, int32_t count) { AddArmyCount(armyId, -count); }
    // Use these for marches, whose troops he has already: an unknown kind isn't added, and they return false.
    bool CommitMarchTroops(const std::string& id, int32_t count);  // `count` leave
    bool RevertMarchTroops(const std::string& id, int32_t count) { return CommitMarchTroops(id, -count); }
    bool SetTroopsFree(const std::string& id, int32_t count) { return SetCounts(GetArmyModelById(id), count); }
    bool SetTroopsInMarch(const std::string& id, int32_t count) { return SetCounts(GetArmyModelById(id), {}, count); }

    int64_t GetTotalArmy(int32_t fromLevel = 0) const;  // soldiers at home and on their way
    int64_t GetTotalFree() const;
    int32_t GetTotalFortNum() const;
    int32_t GetUnlockArmyMaxLevel() const;
    float GetUserHighArmyPercent() const;  // share of the three highest levels

    // ---- limits and locks (ArmyLimits.cpp). "Basic" ones are before effects ----
    int32_t GetMaxSoldierTrain(ArmyType armyType) const;  // in one order
    int32_t GetMaxFortTrain() const;
    int32_t GetMaxFortCapacity() const;
    int32_t GetBasicWallTrapCapacityNumber() const;             // nothing calls it
    int32_t getResourceTrainMax(const ArmyModel& model) const;  // as many as he can pay
    int32_t GetBasicTrainNumber() const;
    int32_t GetBasicCureNumber() const;
    int32_t GetAllHospitalMaxCureCapacity() const;
    int32_t GetSingleHospitalMaxCureCapacity(int32_t buildingKey) const;
    // With his effects; seconds is the time without them.
    int32_t GetTrainTime(int32_t seconds, const ArmyModel& model) const;
    int64_t GetTotalUpKeep() const;              // food per hour
    int32_t GetMaxSpeed() const;                 // of all kinds of soldiers, even if he has none of them
    float GetMinMarchSpeedForAllTroops() const;  // likewise, before effects
    float GetMinMarchSpeed(const OrderedMap<std::string, int32_t>& armyIds) const;
    bool IsArmyLock(const std::string& armyId) const { return IsArmyLock(GetArmyModelById(armyId)); }
    bool IsArmyLock(Ptr<ArmyModel> model) const;
    bool IsLevel11Unlock(const std::string& armyId) const;
    static int32_t GetMainCityunLockLevel(const std::string& armyId);
    ArmyModelUnlockInfo GetArmyModelUnlockTip(const ArmyModel& model) const;

    // ---- orders (ArmyOrders.cpp). `goldForMissing`: the price of the missing resources; 0: nothing is missing ----
    void TryTrain(const std::string& armyId, int32_t count, int32_t goldForMissing);
    void TryTrainTrap(const std::string& armyId, int32_t count, bool buysMissing);
    // `sendMax` adds the flag "max" to the request; the barracks always do. `shownPrice`: what he agreed to pay in
    // gold.
    void InstantTrain(const std::string& armyId, int32_t count, bool sendMax, int32_t shownPrice, Callback<> onTrained);
    // `isAwaited`: he has paid for the troops at once, and waits until they are there.
    void CollectArmy(const std::string& queueUuid, const std::string& armyId, bool isAwaited);
    // `itemUuid`: the stack of the items that it uses.
    void SendArmySpecialTrainCommand(const std::string& armyId, const std::string& trainArmyId, int32_t count,
                                     const std::string& itemUuid, int32_t itemId, Callback<> onTrained);
    void SendPromote(const std::string& armyId, int32_t count, int32_t goldForMissing);
    void SendImmediatePromote(const ArmyModel& from, const ArmyModel& to, int32_t count, int32_t shownPrice);
    void SendPromoteComplete(const std::string& armyId, const std::string& queueUuid, bool isAwaited);
    void SendFireArmy(const ArmyModel& model, int32_t count);  // dismisses them
    // How many he ordered last of this kind, kept on this device; -1: none.
    static void SavaTrainSoldierNum(const std::string& armyId, int32_t count);
    static int32_t GetTrainSoldierNum(const std::string& armyId);

private:
    void InitArmy();
    void CreateArmyModelFromBuilding(const BuildingConfigLine& row);
    // All changes of counts are made here. A number that isn't given stays. False: `model` is null.
    static bool SetCounts(Ptr<ArmyModel> model, std::optional<int32_t> free, std::optional<int32_t> marching = {});
    void CollectAtOnce(const SFSObject& record);
    void SendCollect(const char* command, const std::string& queueUuid, const std::string& armyId, bool isAwaited,
                     const Callback<SFSObject>& onReply, bool asksAgain = true);
    void OnTrainingBegun(const SFSObject& reply, const std::string& armyId, int32_t count);
    void OnPromotionBegun(const SFSObject& reply, const std::string& armyId, int32_t count);
    void OnCollected(const SFSObject& reply, ArmyModel& model);
    void OnPromotionCollected(const SFSObject& reply, const std::string& armyId);
    static void OnCollectArmySuccess(ArmyModel& model, int32_t freeCount);

    OrderedMap<std::string, Ref<ArmyModel>> mTroops;
    OrderedMap<std::string, int32_t> mArmyWeight;
};

ArmyController& OwnTroops();
