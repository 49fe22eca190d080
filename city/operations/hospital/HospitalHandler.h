#pragma once
// The hospital's panel: which of the wounded the player chooses, and what their cure costs.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/OrderedMap.h"

struct ArmsConfigLine;
class BuildingHospitalView;
enum class EnumWorldResourceType : int32_t;

// The wounded of one kind.
struct BuildingHospitalItemData : Counted {
    std::string ID, ItemName;
    int32_t ItemLevel = 0;
    int32_t CurrentNum = 0, TotalNum = 0;  // so many are chosen, of so many
    Ptr<const ArmsConfigLine> Config;
};

class BuildOperationBuildingHospitalHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    RefList<BuildingHospitalItemData> HospitalItemDataList;  // of the open tab, the highest level first

    void ShowBuildingHospitalView(Ptr<BuildingLogic> logic);
    void UpdateHospitalData(bool isVirtual);
    void RefreshHospital();  // the wounded are others now

    // ---- the choice ----
    void ProcessSelectAllWoundArmy();  // as many as the stock pays for
    void CalculateCurScoreCureArmy();  // as many as the event's score pays for
    int32_t GetTotalHealAmryNum() const;

    // ---- its price ----
    bool Needs(EnumWorldResourceType type) const;  // some of the wounded do
    int64_t GetTotalResCost(EnumWorldResourceType type) const;
    int32_t GetTotalTimeCost() const;  // seconds
    int32_t GetGoldByRes() const;      // for what is missing
    int32_t GetInstantGold() const;    // for that and the time
    double GetFourKingScoreCost() const;

    // Both close the panel.
    void SendHospitalCureCmd(int32_t goldNum);
    void SendHospitalCureCDCmd();

private:
    OrderedMap<std::string, int32_t> Chosen() const;

    Ref<BuildingHospitalView> mHospitalView;
};
