#pragma once
// What the player is asked to do next: main quests and their chapters, the day's quests, and achievements.

#include "progression/quests/AchievementDataController.h"
#include "progression/quests/ChapterQuestController.h"
#include "progression/quests/DailyQuestDataController.h"
#include "progression/quests/GuideHandController.h"
#include "progression/quests/QuestDataController.h"
#include "progression/quests/QuestRedDotInfo.h"

class QuestSystem : public KelBaseSystem {
public:
    explicit QuestSystem(KelSystemManager& manager);

    ::QuestDataController& QuestDataController;
    ::AchievementDataController& AchievementDataController;
    ::DailyQuestDataController& DailyQuestDataController;
    ::ChapterQuestController& ChapterQuestController;
    ::GuideHandController GuideHandController;
    Ref<QuestRedDotInfo> RedDotInfo;  // null before the system is loaded, and afterwards

    void ShowTaskEntranceView();
    void ShowChapterTaskView();
    static void FlyRewards(const SFSArray& records);  // books them, if there are any

    void OnLoaded() override;
    void OnUnloaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;
};
