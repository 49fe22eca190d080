#pragma once
// Opens the screens of research, or says why not; speeds up what runs.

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

    Ptr<ScienceModel> GetScienceModelByID(int32_t id) const { return ParentSystem.ScienceCollectionData.Find(id); }

    // ---- the building in which he researches ----
    static Ptr<BuildingModel> Institute();
    static Ptr<BuildingLogic> InstituteLogic();
    static int32_t InstituteLevel();
    int32_t GetPrecisionScienceUnlockLevel() const;  // of the first group

    // ---- paying and speeding up ----
    static int32_t GetGoldByTime(int32_t seconds);
    static int32_t GetResGlodByType(EnumWorldResourceType type, int64_t amount);
    static bool CheckSciencePointsStatus();  // points can't be spent yet
    static bool CheckHasSpeedcard();
    // Ends it if that is free, else asks his alliance if he may, else offers items.
    static void DoScienceResearchSpeedUp(int32_t scienceID);

    // ---- each tells him why not ----
    static bool CheckCanOpenScienceView();
    bool CheckPreScience(const ScienceStageCellData& cell) const;
    static bool CheckPrecisionScienceUnlock(const PrecisionScienceClassData& data);

    // ---- screens ----
    void ShowScienceMainView(Ptr<BuildingLogic> logic, int32_t classId);  // which it points out; -1: none
    bool OpenScienceListView(const std::optional<ScienceStageCellData>& cell);
    void ProcessOpenScienceListView(int32_t classId);
    void GoToTargetScience(int32_t scienceID);  // in the list that is open
    void OpenPrecisionScienceListView(const std::optional<PrecisionScienceClassData>& data);
    void OpenScienceUnlockTipView(int32_t classId);
    void ProcessOpenBuildingUpgradeView();
    void OpenScienceMoreInfoView(int32_t scienceID);
    // Which research opens the next place of a guard post; {0} in the text is its name.
    void ShowHeroScienceResearchAlert(const std::string& text, EnumHeroGuradArea area);

private:
    Weak<ScienceListView> mScienceListView;
    Weak<BuildingLogic> mScienceTarget;
};
