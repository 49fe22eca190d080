#pragma once
// The common tree: stages with classes of researches, prepared for its screens, and the cost of a research.

#include <map>
#include <optional>

#include "city/research/ScienceConditions.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceSystem.h"

class QueueInfo;

struct ScienceStageCellData {
    int32_t CellClassID = 0;
    std::string CellName, CellIconRes, CellBackground;
    float CellProgress = 0;  // percent
    bool IsCellUnlocked = false;
    int32_t CostType = 0;  // the class's type; it decides which points are needed
};

struct ScienceStageData {
    int32_t Level = 0;
    std::string Title, TopBgRes;
    std::vector<ScienceStageCellData> StageCellList;

    // ---- what finishing its classes gives ----
    bool StageEffectInfoActive = false;  // the stage gives something
    bool IsStageActive = false;          // he has this effect
    std::string StageTips, StageEffect, StageEffectIcon;
};

struct ScienceListCellData {
    bool IsTitle = false;         // a heading before the final researches
    bool IsFinalScience = false;  // its class is finished with it
    int32_t ID = 0;
    std::string Name, Desc, IconRes;
    int32_t Level = 0, MaxLevel = 0;
    std::string CurrentLevelDesc, CurrentLevelValue, NextLevelDesc, NextLevelValue;

    // ---- of the next level ----
    int32_t TimeResearch = 0;                          // seconds, before effects
    int32_t FinishTime = 0;                            // world seconds, while it runs
    bool IsEnding = false;                             // its time is over, but its new level isn't told yet
    int32_t Points1Research = 0, Points2Research = 0;  // its price, in one of the two kinds of points; after effects
    bool IsFlagUnlock = false;                         // despite its name: points can't be spent yet
    bool IsCanResearch = false;                        // resources and queues aside
    std::string Pre_Class_Id;  // classes, "821002|821003", that must have been researched to Pre_Class_P percent
    int32_t Pre_Class_P = 0;

    bool IsMaxLevel() const { return Level >= MaxLevel; }
    std::string LevelText() const { return Format("{0}/{1}", Level, MaxLevel); }
    bool IsSoldForPoints() const { return !IsFlagUnlock && Points() > 0; }
    int32_t Points() const { return Points1Research > 0 ? Points1Research : Points2Research; }
    EnumWorldResourceType PointType() const {
        return Points1Research > 0 ? EnumWorldResourceType::SciencePoint1 : EnumWorldResourceType::SciencePoint2;
    }
};

class CommonScienceDataProvider : public KelSystemController<ScienceSystem> {
public:
    using KelSystemController::KelSystemController;

    void InitCommonDataProvider();
    bool HasActivedScience(int32_t scienceID) const { return mParentSystem.GetScienceLevel(scienceID) > 0; }

    // ---- progress, in percent. It is stored whenever the models change ----
    void UpdateScienceClassProgressPercent();
    float CalculateScienceClassProgressPercent(int32_t classId) const;
    float GetScienceClassProgressPercent(int32_t classId) const;  // only for common classes
    bool IsClassFinished(int32_t classId) const;
    int32_t GetStageCellFullLevelNum(int32_t stageLevel) const;  // how many of its classes are finished
    bool IsStageActive(int32_t stageLevel) const;  // all its classes are finished; its effect may need fewer
    int32_t CalculateScienceStageOpenCount() const;

    // ---- for the screens ----
    static std::string StageName(int32_t stageLevel);
    static std::string ClassName(const Science_RootConfigLine& row);
    static std::string ClassIcon(const Science_RootConfigLine& row);
    std::vector<ScienceStageData> GetMainTableStageDataList() const;
    std::optional<ScienceStageCellData> GetScienceClassCellData(int32_t classId) const;
    std::optional<ScienceStageCellData> GetScienceClassCellDataByScienceID(int32_t scienceID) const;
    std::vector<ScienceListCellData> GetScienceListDataByStageCellID(int32_t classId) const;
    std::optional<ScienceListCellData> GetScienceListCellDataByID(int32_t scienceId) const;

    // ---- queues (from here on: CommonScienceCosts.cpp) ----
    static RefList<QueueInfo> GetScienceResearchQueueList();
    static int32_t ScienceIn(const QueueInfo& queue);  // 0: none
    static Ptr<QueueInfo> GetQueueInfoByScienceID(int32_t scienceID);
    static bool IsScienceResearching(int32_t scienceID);
    static std::string IsAnyScienceResearching();  // id of the first running research, or empty

    // ---- conditions and costs of the next level ----
    // The conditions in display order: a busy queue, what is missing, what is met.
    ScienceConditionList GetCommonScienceUpCondition(int32_t scienceID) const;
    static bool CanResearch(const ScienceModel& model);                    // ignores resources and queues
    static int32_t PointCost(EnumWorldResourceType type, int32_t points);  // after effects
    static int32_t TimeAfterEffects(int32_t seconds);
    static int32_t GetTechFreeTime();  // the last seconds of a research that he can skip for free
    ResourceAmounts LackingResources(int32_t scienceID) const;
    int32_t GetScienceInstantResearchGold(int32_t scienceID, int32_t time) const;  // `time`: before effects

private:
    const std::vector<int32_t>& ClassesOf(int32_t stageLevel) const;
    bool IsRequirementBegun(int32_t classId) const;  // he has begun the class that this one requires
    bool IsRequirementFinished(int32_t classId) const;
    static void AddNextLevel(const ScienceModel& model, ScienceListCellData& cell);
    ScienceStageData StageData(int32_t stageLevel) const;

    std::map<int32_t, std::vector<int32_t>> mClassesOfStage;
    std::map<int32_t, int32_t> mEffectOfStage;  // the id of its row
    std::map<int32_t, float> mProgressOfClass;
};
