#pragma once
// The wounded in the hospital, and those in the virtual hospital that some events and battlefields use.

#include "app/KelBaseSystem.h"
#include "city/troops/ArmyModel.h"
#include "engine/core/OrderedMap.h"

class TroopsSystem;
enum class EnumWorldResourceType : int32_t;

// One kind of troops in one hospital.
class WoundedModel : public ISFSModel {
public:
    std::string Id;
    int32_t Dead = 0;               // wounded who wait for healing
    int32_t Heal = 0;               // wounded who are being healed
    int64_t FinishMillisecond = 0;  // nothing reads it: the queue knows its end

    void ParseFrom(const SFSObject& data) override;
    Ptr<const ArmsConfigLine> Config() const;
};

enum HOSPITAL_TOPTAB_INDEX { INDEX_TOPTAB_HOSPITAL = 0, INDEX_TOPTAB_VIRTUAL_HOSPITAL = 1 };

class WoundedController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;
    using Ward = OrderedMap<std::string, Ref<WoundedModel>>;  // by army id; a kind without wounded may stay
    using Counts = OrderedMap<std::string, int32_t>;

    Ward WoundedData, VirtualWoundedData;
    ReactiveProperty<int32_t> HospitalTopTabIndex;       // the panel's tab; requests are for its hospital
    ReactiveProperty<int32_t> TotalWoundedCount;         // of both hospitals
    ReactiveProperty<bool> IsUseScoreCureWounded{true};  // the virtual hospital's instant healing costs score

    Ward& WardOf(bool isVirtual) { return isVirtual ? VirtualWoundedData : WoundedData; }
    bool IsVirtualTab() const { return HospitalTopTabIndex.Value() == INDEX_TOPTAB_VIRTUAL_HOSPITAL; }
    int32_t WoundedArmyCount() const;
    int32_t VirtualWoundedArmyCount() const;
    int32_t TotalWoundedArmy() const { return WoundedArmyCount() + VirtualWoundedArmyCount(); }
    int64_t GetSoldierCureResCost(EnumWorldResourceType type, const std::string& armyItemId, int32_t count) const;

    bool ParsePushInit(const SFSObject& data);  // false: `data` has no wounded
    void AddPushCommandHandlers();
    void UpdateWoundedData(const SFSArray& rows, bool isVirtual);

    // Both cures send nothing if `counts` is empty. `shownPrice`: that of the missing resources, in gold.
    void HospitalCureNormal(const Counts& counts, bool buysMissing, int32_t shownPrice);
    void HospitalCureCD(const Counts& counts);                // at once
    void HospitalFire(const std::string& id, int32_t count);  // dismisses them

    // ---- how the queue of a cure ends ----
    void HospitalCureDone(const std::string& uuid, bool asksAgain = true);  // asks for the healed
    void OnCureSpeedFinished();                                             // all who are being healed are well
    void CancelHospitalCure(const SFSObject& reply);

private:
    void ReadWounded(const SFSObject& data);
    void OnHospitalCureNormalResponse(const SFSObject& reply, const Counts& counts);
    void OnHospitalCureCDResponse(const SFSObject& reply);
    void OnTroopsHealed(const SFSObject& reply);
    void Recount() { TotalWoundedCount.SetValue(TotalWoundedArmy()); }
};
