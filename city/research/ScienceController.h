#pragma once
// Opens the research screens, or tells him why it can't, and speeds up running researches.

#include <optional>

#include "city/research/ScienceSystem.h"
#include "config/ConfigEnums.h"
#include "config/types/ResourceType.h"

class BuildingLogic;
class BuildingModel;
class ScienceListView;
struct PrecisionScienceClassData;
struct ScienceStageCellData;

class ScienceController : public KelSystemController<ScienceSystem> {
public:
    using KelSystemController::KelSystemController;

    Ptr<ScienceModel> GetScienceModelByID(int32_t id) const { return mParentSystem.ScienceCollectionData.Find(id); }

    // ---- the building in which he researches ----
    static Ptr<BuildingModel> Institute();
    static Ptr<BuildingLogic> InstituteLogic();
    static int32_t InstituteLevel();
    int32_t GetPrecisionScienceUnlockLevel() const;  // for the first group; nobody calls it

    // ---- paying and speeding up ----
    static int32_t GetGoldByTime(int32_t seconds);
    static int32_t GetResGlodByType(EnumWorldResourceType type, int64_t amount);  // what so much of it costs in gold
    static bool CheckSciencePointsStatus();                                       // true: points can't be spent yet
    static bool CheckHasSpeedcard();
    // Finishes it if that is free. Otherwise it asks his alliance for help if possible, or else offers items.
    static void DoScienceResearchSpeedUp(int32_t scienceID);

    // ---- each tells him why not ----
    static bool CheckCanOpenScienceView();
    bool CheckPreScience(const ScienceStageCellData& cell) const;
    static bool CheckPrecisionScienceUnlock(const PrecisionScienceClassData& data);

    // ---- screens ----
    // `logic` is null away from the city. `classId`: the class to point at; -1: none.
    void ShowScienceMainView(Ptr<BuildingLogic> logic, int32_t classId);
    bool OpenScienceListView(const std::optional<ScienceStageCellData>& cell);
    void ProcessOpenScienceListView(int32_t classId);
    void GoToTargetScience(int32_t scienceID);  // in the open list
    void OpenPrecisionScienceListView(const std::optional<PrecisionScienceClassData>& data);
    void OpenScienceUnlockTipView(int32_t classId);
    void ProcessOpenBuildingUpgradeView();  // of the institute
    void OpenScienceMoreInfoView(int32_t scienceID);
    // Tells him which research unlocks the next place of a guard post. {0} in `text` is the research's name.
    void ShowHeroScienceResearchAlert(const std::string& text, EnumHeroGuradArea area);

private:
    Weak<ScienceListView> mScienceListView;
    Weak<BuildingLogic> mOpenedInstitute;  // from which the main screen was opened
};
