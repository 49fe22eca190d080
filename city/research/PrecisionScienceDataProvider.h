#pragma once
// The precision tree: groups of researches on a grid. They cost points.

#include <optional>

#include "city/research/ScienceConditions.h"
#include "city/research/ScienceSystem.h"

struct PrecisionScienceClassData {
    int32_t Type = 0, ClassID = 0;  // Type: its place in the list; its name is the text "science_type_N"
    std::string Name, IconRes;
    int32_t UnlockLevel = 0;  // level of the institute
    bool IsUnlock = false;
    float CellProgress = 0;  // percent
};

struct PrecisionScienceData {
    int32_t ScienceID = 0;
    std::string Name, IconRes;
    int32_t Level = 0, MaxLevel = 0;
    float PosX = 0;
    std::vector<float> Relation;  // the columns that its lines lead to
};

struct PrecisionScienceListItemData {
    float PosY = 0;
    std::vector<PrecisionScienceData> ScienceList;
};

class PrecisionScienceDataProvider : public KelSystemController<ScienceSystem> {
public:
    using KelSystemController::KelSystemController;

    std::vector<int32_t> PrecisionScienceIDList;  // ids of the groups

    void InitPrecisionDataProvider();
    bool IsPrecisionScienceGroup(int32_t groupId) const { return std::ranges::count(PrecisionScienceIDList, groupId); }
    int32_t GetGroupIdByScienceId(int32_t scienceID) const;  // -1: none
    bool IsPrecisionScience(int32_t scienceID) const { return GetGroupIdByScienceId(scienceID) != -1; }

    std::optional<PrecisionScienceClassData> GetPrecisionScienceDataByGroupId(int32_t groupId) const;
    std::vector<PrecisionScienceClassData> GetPrecisionScienceDataList() const;
    std::vector<PrecisionScienceListItemData> GetPrecisionScienceListItemDataList(int32_t groupId) const;
    ScienceConditionList GetPrecisionScienceUpCondition(int32_t scienceID) const;  // missing ones come first

private:
    Ptr<ScienceModel> ShownModel(int32_t scienceID) const;  // null: it isn't shown
};
