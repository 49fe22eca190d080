#pragma once
// The wounded of the hospital, and those of the virtual one that some events and battlefields keep apart.

#include "app/KelBaseSystem.h"
#include "city/troops/ArmyModel.h"
#include "engine/core/OrderedMap.h"

class TroopsSystem;
enum class EnumWorldResourceType : int32_t;

// One kind of troops in one hospital.
class WoundedModel : public ISFSModel {
public:
    std::string Id;
    int32_t Dead = 0;  // wounded who wait for a cure
    int32_t Heal = 0;  // wounded who are being cured
    int64_t FinishMillisecond = 0;

    void ParseFrom(const SFSObject& data) override;
    Ptr<const ArmsConfigLine> Config() const;
};

enum HOSPITAL_TOPTAB_INDEX { INDEX_TOPTAB_HOSPITAL = 0, INDEX_TOPTAB_VIRTUAL_HOSPITAL = 1 };

class WoundedController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;
    using Ward = OrderedMap<std::string, Ref<WoundedModel>>;  // by army id; none is ever removed
    using Counts = OrderedMap<std::string, int32_t>;

    Ward WoundedData, VirtualWoundedData;
    ReactiveProperty<int32_t> HospitalTopTabIndex;       // the tab of the panel: requests are for that hospital
    ReactiveProperty<int32_t> TotalWoundedCount;         // of both
    ReactiveProperty<bool> IsUseScoreCureWounded{true};  // the virtual one's instant cure costs score, not gold

    Ward& WardOf(bool isVirtual) { return isVirtual ? VirtualWoundedData : WoundedData; }
    bool IsVirtualTab() const { return HospitalTopTabIndex.Value() == INDEX_TOPTAB_VIRTUAL_HOSPITAL; }
    int32_t WoundedArmyCount() const;
    int32_t VirtualWoundedArmyCount() const;
    int32_t TotalWoundedArmy() const { return WoundedArmyCount() + VirtualWoundedArmyCount(); }
    int64_t GetSoldierCureResCost(EnumWorldResourceType type, const std::string& armyItemId, int32_t count) const;

    bool ParsePushInit(const SFSObject& data);  // whether it tells wounded at all
    void AddPushCommandHandlers();
    void UpdateWoundedData(const SFSArray& rows, bool isVirtual);

    // Nothing is sent for no counts.
    void HospitalCureNormal(const Counts& counts, bool isBuyRes, int32_t goldNum);  // the gold buys what is missing
    void HospitalCureCD(const Counts& counts);                                      // at once
    void HospitalFire(const std::string& id, int32_t fireNum);

    // ---- how the queue of a cure ends ----
    void HospitalCureDone(const std::string& uuid);
    void OnCureSpeedFinished();
    void CancelHospitalCure(const SFSObject& reply);

private:
    void OnRecieveHospotalUpdate(const SFSObject& data);
    void OnHospitalCureNormalResponse(const SFSObject& reply, const Counts& counts);
    void OnHospitalCureCDResponse(const SFSObject& reply);
    void OnTroopsHealed(const SFSObject& reply);
    void Recount() { TotalWoundedCount.SetValue(TotalWoundedArmy()); }
};
