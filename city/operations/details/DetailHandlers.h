#pragma once
// Panels that describe buildings: what one gives now and at every level, and those in storage.

#include <string>

#include "city/operations/BuildOperationBaseHandler.h"

class BuildDetailItemData;
enum class EnumBuildingType : int32_t;

class BuildOperationDetailHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    struct PriviligeStrAnalysisRet {
        std::string title, content;
    };

    void ShowBuildDetail(Ptr<BuildingLogic> logic);
    void ShowMoreDetailView(Ptr<BuildingLogic> logic);
    static RefList<BuildDetailItemData> GenDetailItemDataList(BuildingLogic& logic);
    // It has a job that he can cancel: any except promoting soldiers.
    static bool IsBusy(const BuildingModel& model);
    void ProcessBuildingPack(const Ref<BuildingModel>& model);  // one without a job

    // ---- tables, as texts: "title;item,item|title;item". An item is "key*argument*argument"; an argument "_key" is a
    // text, and "@" stands for a comma. Empty when the kind has none ----
    static std::string GetLevelPriviligeConfig(EnumBuildingType buildID);  // up to level 30
    static std::string GetBuildingExpandConfig(EnumBuildingType buildID);  // the rounds above it
    static std::vector<PriviligeStrAnalysisRet> AnalyseOtherInfoStr(const std::string& info);
};

// The packed buildings of one kind and level.
struct StorageBuildingCellData {
    Ref<BuildingModel> Model;  // the first of them
    int32_t BuildingNum = 1;
};

class BuildingOperationStorageHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    void ShowStorageView();
    static std::vector<StorageBuildingCellData> GenStorageBuildingListData();  // higher kinds and levels first
};
