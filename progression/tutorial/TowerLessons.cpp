#include "progression/tutorial/TowerLessons.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/BuildOperationSystem.h"
#include "config/general/BuildingTables.h"
#include "engine/text/Parse.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "ui/core/UIManager.h"

namespace {

bool CityHas(EnumBuildingType type) { return City().getMaxLvBuildByType(type) != nullptr; }

// The lesson draws from the first crate for free. The crates are known once the towers have sent him home.
bool IsFirstCrateFree() {
    const RefList<ITowerDefenceShopItemData>& crates = Systems().TDSys()->TDShopCtrl->DataList;
    return crates.empty() || crates.front()->CanFreeLottery();
}

// He may have left out the lesson that raises the main building.
template <EnumBuildingType type>
bool CanBuildFirst() {
    Ptr<const BuildingConfigLine> row = BuildingConfig::GetDataById(static_cast<int32_t>(type));
    return row && !CityHas(type) && Systems().BuildOperation()->BuildingHandler.GetTotalBuildCount(*row).Count > 0;
}

// The lesson collects the first reward of the first chapter.
bool AwaitsFirstReward() {
    Ptr<QuestSystem> system = Systems().Quest();
    if (!system || system->ChapterQuestController.CurrentChapterId() != 1) return false;
    const RefList<QuestModel> quests = system->ChapterQuestController.QuestModels();
    return !quests.empty() && quests.front()->CanClaim();
}

// The lesson gives the base's second tower a star.
bool CanRaiseSecondGun() {
    Ptr<TowerBaseModel> guns = Systems().TDSys()->BuildingDataProvider->GetModel(EnumBuildingType::TD_TOWER1);
    return guns && guns->TowerItems.size() > 1 && guns->TowerItems[1]->CanUpgrade();
}

struct TowerLesson {
    int32_t Stage;  // the lesson comes before it
    Section_Index_Enum Section;
    bool (*IsNeeded)();
    bool Builds = false;  // needed until its building is there, or raised
};
const TowerLesson towerLessons[] = {
    {9, Section_Index_Enum::Section_Td_Newer_Shop, &IsFirstCrateFree},
    {11, Section_Index_Enum::Section_Td_Newer_Maincity, [] { return BaseLevel() == 1; }, true},
    {13, Section_Index_Enum::Section_Td_Newer_Maincity, [] { return BaseLevel() == 1; }, true},  // if it was in vain
    {14, Section_Index_Enum::Section_Td_Newer_Assembly, &CanBuildFirst<EnumBuildingType::ASSEMBLY_PLANT>, true},
    {16, Section_Index_Enum::Section_Td_Newer_Tower_Jiqiang, &CanBuildFirst<EnumBuildingType::TD_TOWER1>, true},
    {19, Section_Index_Enum::Section_Td_Newer_Automation, &CanBuildFirst<EnumBuildingType::AUTOMATION_CENTER>, true},
    {20, Section_Index_Enum::Section_Td_Newer_Automation, &CanBuildFirst<EnumBuildingType::AUTOMATION_CENTER>, true},
    {21, Section_Index_Enum::Section_Td_Newer_Task, &AwaitsFirstReward},
    {26, Section_Index_Enum::Section_Td_Newer_Tower_Jiqiang_2, &CanRaiseSecondGun},
};

// The step that speeds up the upgrade. A lesson begins there if the upgrade runs already: he may have started it before
// the lesson, or just before he left.
constexpr int32_t hurriesTheUpgrade = 1050;

bool IsUpgradeOrdered(Section_Index_Enum lesson) {
    Ptr<BuildingModel> centre = City().getMaxLvBuildByType(EnumBuildingType::MAIN);
    return lesson == Section_Index_Enum::Section_Td_Newer_Maincity && centre && centre->IsUpgrading();
}

struct LeftLesson {
    Section_Index_Enum Section{};
    int32_t Step = 0;  // where it continues; 0: no lesson was broken off, or it is done
};

// From the step that was saved when he left; 0: there is nothing left to do.
int32_t StepToContinueAt(const TowerLesson& lesson, const GuideSection& section, const Guide_Step_Line& saved) {
    const bool isNeeded = lesson.IsNeeded();
    // The order to build or upgrade may have been lost, and he may have done it all on another device.
    const bool beginsAnew = saved.Reenter_Stepid == 0 || (lesson.Builds && isNeeded);
    if (beginsAnew && !isNeeded) return 0;
    if (beginsAnew) return IsUpgradeOrdered(lesson.Section) ? hurriesTheUpgrade : section.Steps().front()->Step_Id;
    // The upgrade may have ended while he was away.
    if (!isNeeded && saved.Reenter_Stepid == hurriesTheUpgrade) return 0;
    return section.GetStepLine(saved.Reenter_Stepid) ? saved.Reenter_Stepid : 0;
}

LeftLesson BrokenOffLesson() {
    Ptr<GuideSystem> guide = Systems().Guide();
    if (!guide || guide->IsInGuideProcess()) return {};
    const int32_t left = NumberOrZero(guide->Controller.GetIdFromLocal());
    for (const TowerLesson& lesson : towerLessons) {
        Ptr<GuideSection> section = guide->GuideExecutive.GetSection(lesson.Section);
        Ptr<const Guide_Step_Line> saved = section ? section->GetStepLine(left) : nullptr;
        if (saved) return {lesson.Section, StepToContinueAt(lesson, *section, *saved)};
    }
    return {};
}

}  // namespace

bool IsTowerLessonBrokenOff() { return BrokenOffLesson().Step != 0; }

std::optional<Section_Index_Enum> TowerLessonOfStage(int32_t stage) {
    for (const TowerLesson& lesson : towerLessons)
        if (lesson.Stage == stage && lesson.IsNeeded()) return lesson.Section;
    return {};
}

bool StartTowerLesson() {
    Ptr<TDSystem> towers = Systems().TDSys();
    Ptr<GuideSystem> guide = Systems().Guide();
    if (!towers || !guide) return false;
    const LeftLesson left = BrokenOffLesson();
    if (left.Step != 0) {
        guide->GuideExecutive.StartSpecificSection(left.Section, left.Step);
        return true;
    }
    if (left.Section != Section_Index_Enum{}) guide->Controller.ClearSaveId();  // the towers needn't ask again
    const int32_t stage = towers->BattleDataManager->CurStage();
    // Asks for the stage before, as that one has sent him home.
    if (!TD::GuideManager::CheckAndSaveGuideKeyByStage(stage - 1, /*needSave=*/true)) return false;
    const std::optional<Section_Index_Enum> section = TowerLessonOfStage(stage);
    if (section && IsUpgradeOrdered(*section))
        guide->GuideExecutive.StartSpecificSection(*section, hurriesTheUpgrade);
    else if (section)
        guide->GuideExecutive.StartSpecificSection(*section);
    return section.has_value();
}

bool RepeatLostUpgrade() {
    GuideSystem& guide = *Systems().Guide();
    const auto lesson = std::ranges::find(towerLessons, guide.GetCurrentGuideType(), &TowerLesson::Section);
    if (lesson == std::end(towerLessons)) return false;
    GuideSection& section = *guide.GuideExecutive.CurrentSection;
    // His city says where to go on, as an answer may also come while the lesson is taught again.
    const auto steps = section.Steps();
    const auto ordered = std::ranges::find_if(steps, [](const auto& each) { return each->Reenter_Stepid != 0; });
    const int32_t step =
        lesson->IsNeeded() ? StepToContinueAt(*lesson, section, *steps.front()) : (*ordered)->Reenter_Stepid;
    if (step == guide.GetCurrentStepId()) return false;
    UIManager::BackToUIMain();
    // The second time it wasn't the line: the server refuses the order, or he can't pay for it.
    if (std::exchange(section.RepeatedFrom, step) == step)
        guide.GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    else
        guide.GuideExecutive.StartSpecificSection(lesson->Section, step);
    return true;
}

bool IsBeingTaught() { return GuideProvider::IsInTutorial() || TD::GuideManager::GetInstance().IsInGuide(); }
