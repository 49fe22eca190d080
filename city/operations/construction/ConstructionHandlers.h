#pragma once
// The panels for extending the city: the buildings for a seat, the next level of a building, and closed seats.

#include <string>

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/Callback.h"

struct BuildingConfigLine;
enum class EnumBuildingType : int32_t;
enum class EnumWorldResourceType : int32_t;

class BuildOperationUpgradeHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    void ShowUpgradeDetail(Ptr<BuildingLogic> logic);
    void ShowBuildingDetail(Ptr<BuildingLogic> seat, EnumBuildingType type);  // a building that isn't built yet
};

// A kind that may be built on a seat, or the stored buildings of one kind and level.
struct BuildBuildingItemData {
    EnumBuildingType BuildID{};
    std::string Name, Description, Icon;
    bool IsFull = false, Locked = false;
    // How many are built, shown if it isn't locked; else what opens it.
    std::string UnLockedContent, LockedContent;
    int32_t BuildLevel = 0;  // for stored ones
    RefList<BuildingModel> ModelList;

    int32_t BuildCount() const { return static_cast<int32_t>(ModelList.size()); }
};

class BuildOperationBuildingHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    struct Allowance {
        int32_t Count = 0;          // at the current level of the main building
        int32_t UnlockLevel = 0;    // the level that allows more; 0: none does
        int32_t MaxBuildCount = 0;  // at any level
    };

    void ShowBuildingView(Ptr<BuildingLogic> seat, EnumBuildingType selectedType);
    std::vector<BuildBuildingItemData> GetIntentBuildingListByPos(int32_t seatId) const;
    std::vector<BuildBuildingItemData> GetStorageBuildingListByPos(int32_t seatId) const;
    Allowance GetTotalBuildCount(const BuildingConfigLine& line) const;
    static int32_t GetValidBuildCountByType(EnumBuildingType type);
    static int32_t GetAlreadyFinishBuildCount(EnumBuildingType type);  // including packed ones

    // ---- on the seat whose list was opened last ----
    void ConfirmBuilding(EnumBuildingType type, Callback<> onBegun);
    void ConfirmInstantBuilding(EnumBuildingType type, int32_t shownPrice);
    void ConfirmUnpackBuilding(Ptr<BuildingModel> model);

private:
    Callback<> ForgetSeatAnd(Callback<> callback);

    int32_t mChosenSeat = 0;
};

struct BuildSeatUnlockConditionItemData {
    EnumWorldResourceType Type;
    std::string ResIconRes;
    int32_t ResNum;
    bool IsEnough, IsActiveBg;  // he has enough; the row has a background
};

class BuildOperationBuildSeatUnlockHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    // ---- for wood and food ----
    void ShowSeatUnlockView(Ptr<BuildingLogic> seat);
    std::vector<BuildSeatUnlockConditionItemData> GetSeatUnlockConditionList(int32_t seatItemId) const;

    // ---- for the item that packs hold ----
    void ShowSeatUnlockWithItemDlg(Ptr<BuildingLogic> seat);
    void ProcessUnlockSeatWithItem(int32_t seatId);
    void ShowPackageListView();

private:
    static int32_t NeededItems();
};
