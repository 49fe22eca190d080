#pragma once
// The player's troops.

#include "app/KelBaseSystem.h"
#include "city/troops/ArmyModel.h"
#include "city/troops/WoundedController.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

struct BuildingConfigLine;
class SFSArray;
class TroopsSystem;

// Every kind that the training buildings can produce, and any other that the server names.
class ArmyController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;

    const OrderedMap<std::string, Ref<ArmyModel>>& ArmyData() const { return mArmyData; }
    Ptr<ArmyModel> GetArmyModelById(const std::string& id) const { return mArmyData.Get(id); }
    Ptr<ArmyModel> EnsureGetArmyModel(const std::string& armyId);  // none for an id without a row
    ClassifiedArmyDatas GetArmyDataClassified() const;
    int32_t GetMaxSpeed() const;                          // of all kinds of soldiers; 0 without any
    int64_t GetTotalUpKeep() const { return Unbuilt(); }  // food in an hour
    int32_t GetBasicTrainNumber() const { return Unbuilt(); }
    int64_t GetTotalArmy() const { return Unbuilt(); }
    int32_t GetMaxFortCapacity() const { return Unbuilt(); }
    int32_t GetAllHospitalMaxCureCapacity() const;
    int32_t GetArmyWeightByLevel(const std::string& level) const {
        return mArmyWeight.Get(level, 1);
    }  // in the shelter

    int32_t GetMaxSoldierTrain(ArmyType armyType) const { return Unbuilt(); }
    int32_t GetSingleHospitalMaxCureCapacity(int32_t buildingKey) const { return Unbuilt(); }

    bool ParsePushInit(const SFSObject& data);  // whether it tells troops at all
    void HandleArmyFreeAndMarchCountChanged(const std::string& armyId, int32_t freeCount, int32_t marchCount);
    void UpdateArmyCount(const std::string& armyId, int32_t count);
    void UpdateArmyCount(const SFSArray& troops);
    void AddArmyCount(const std::string& armyId, int32_t addCount);  // or takes, down to 0

private:
    void InitArmy();
    void CreateArmyModelFromBuilding(const BuildingConfigLine& row);
    void Fill(const SFSArray& troops);

    OrderedMap<std::string, Ref<ArmyModel>> mArmyData;
    OrderedMap<std::string, int32_t> mArmyWeight;
};

class TroopsSystem : public KelBaseSystem {
public:
    explicit TroopsSystem(KelSystemManager& manager);

    ArmyController& Army() { return *army; }
    WoundedController& Wounded() { return *wounded; }
    void ShowSpecialTrainView() { Unbuilt(); }
    struct {
        int64_t GetMaxSoldier() const { return Unbuilt(); }  // of one march
        void RequestLadderFormation(Callback<> onKnown) { Unbuilt(); }
        void RequestPeakBattleFormation(Callback<> onKnown) { Unbuilt(); }
    } Troop;

    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override { OnInitialize(data); }
    void OnAllSystemsLoaded() override;
    void OnAddPushCommandHandler() override;
    void ShowTrainView(Ptr<class BuildingLogic> logic) { Unbuilt(); }
    void ShowPromoteView(Ptr<class BuildingLogic> logic) { Unbuilt(); }
    void ShowSoldierStrengthView(Ptr<class BuildingLogic> logic) { Unbuilt(); }
    void ShowTroopsInfoView(Ptr<class BuildingLogic> logic) { Unbuilt(); }

private:
    void ReceiveArmyInfoUpdate(const SFSObject& data);

    Ref<ArmyController> army;
    Ref<WoundedController> wounded;
};
