#include "progression/tutorial/TowerLessons.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/guide/GuideManager.h"

namespace {

bool CityHas(EnumBuildingType type) {
    return Systems().Building()->DataProvider().getMaxLvBuildByType(type, PosAttribute::All).WasSet();
}

bool IsInFirstChapter() {
    Ptr<QuestSystem> quests = Systems().Quest();
    return quests && quests->ChapterQuestController.CurrentChapterId() == 1;
}

struct TowerLesson {
    int32_t Stage;
    Section_Index_Enum Section;
    bool (*IsNeeded)();
};
const TowerLesson towerLessons[] = {
    {9, Section_Index_Enum::Section_Td_Newer_Shop, [] { return true; }},
    {11, Section_Index_Enum::Section_Td_Newer_Maincity,
     [] { return Systems().Building()->DataProvider().BaseLevel.Value() == 1; }},
    {14, Section_Index_Enum::Section_Td_Newer_Assembly, [] { return !CityHas(EnumBuildingType::ASSEMBLY_PLANT); }},
    {16, Section_Index_Enum::Section_Td_Newer_Tower_Jiqiang, [] { return !CityHas(EnumBuildingType::TD_TOWER1); }},
    {19, Section_Index_Enum::Section_Td_Newer_Automation, [] { return !CityHas(EnumBuildingType::AUTOMATION_CENTER); }},
    {21, Section_Index_Enum::Section_Td_Newer_Task, &IsInFirstChapter},
    {26, Section_Index_Enum::Section_Td_Newer_Tower_Jiqiang_2, [] { return CityHas(EnumBuildingType::TD_TOWER1); }},
};

}  // namespace

std::optional<Section_Index_Enum> TowerLessonOfStage(int32_t stage) {
    for (const TowerLesson& lesson : towerLessons)
        if (lesson.Stage == stage && lesson.IsNeeded()) return lesson.Section;
    return {};
}

bool StartTowerLesson() {
    Ptr<TDSystem> towers = Systems().TDSys();
    Ptr<GuideSystem> guide = Systems().Guide();
    if (!towers || !guide) return false;
    const int32_t stage = towers->BattleDataManager->CurStage();
    if (!TD::GuideManager::CheckAndSaveGuideKeyByStage(stage - 1, true)) return false;
    const std::optional<Section_Index_Enum> section = TowerLessonOfStage(stage);
    if (section) guide->GuideExecutive.StartSpecificSection(*section);
    return section.has_value();
}
