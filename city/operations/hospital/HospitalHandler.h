#pragma once
// The hospital's panel: which wounded troops the player has chosen, and the price of healing them.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/OrderedMap.h"

struct ArmsConfigLine;
class BuildingHospitalView;
class WoundedController;
enum class EnumWorldResourceType : int32_t;

WoundedController& Wards();  // his wounded, in both hospitals

// The wounded of one kind.
struct BuildingHospitalItemData : Counted {
    std::string ID, ItemName;
    int32_t ItemLevel = 0;
    int32_t CurrentNum = 0, TotalNum = 0;  // chosen, and all
    Ptr<const ArmsConfigLine> Config;
};

class BuildOperationBuildingHospitalHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    RefList<BuildingHospitalItemData> HospitalItemDataList;  // for the open tab, highest level first

    void ShowBuildingHospitalView(Ptr<BuildingLogic> logic);
    void UpdateHospitalData(bool isVirtual);
    void RefreshHospital();  // call it when the wounded have changed

    // ---- the choice ----
    void ProcessSelectAllWoundArmy();  // as many as his resources pay for
    void CalculateCurScoreCureArmy();  // as many as the event's score pays for
    int32_t GetTotalHealAmryNum() const;

    // ---- its price ----
    bool Needs(EnumWorldResourceType type) const;  // true if any kind of wounded needs it
    int64_t GetTotalResCost(EnumWorldResourceType type) const;
    int32_t GetTotalTimeCost() const;  // seconds
    int32_t GetGoldByRes() const;      // for missing resources
    int32_t GetInstantGold() const;    // for missing resources and the time
    double GetFourKingScoreCost() const;

    // Both requests close the panel.
    void SendHospitalCureCmd(int32_t goldForMissing);  // in a queue; 0: no resources are missing
    void SendHospitalCureCDCmd();                      // at once

private:
    OrderedMap<std::string, int32_t> Chosen() const;

    Ref<BuildingHospitalView> mHospitalView;
};
