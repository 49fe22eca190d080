#include "progression/quests/QuestSystem.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "net/NetSystem.h"
#include "progression/quests/views/ChapterTaskView.h"
#include "progression/quests/views/TaskEntranceView.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "ui/core/UIManager.h"

QuestSystem::QuestSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      QuestDataController(*AddController<::QuestDataController>(this)),
      AchievementDataController(*AddController<::AchievementDataController>(this)),
      DailyQuestDataController(*AddController<::DailyQuestDataController>(this)),
      ChapterQuestController(*AddController<::ChapterQuestController>(this)) {}

void QuestSystem::OnLoaded() { RedDotInfo = Make<QuestRedDotInfo>(*this); }

// A second after the login, and again after a short loss of the line, as the reply to a claim may have been lost with
// it.
void QuestSystem::OnAllSystemsInitialized() {
    PendingActionMgr& pending = Manager().Net()->GetPendingActionMgr();
    pending.PendingActionInQueue({&AchievementDataController, &::AchievementDataController::SendAchieveGetCommand}, 1);
    pending.PendingActionInQueue({&DailyQuestDataController, &::DailyQuestDataController::SendDailyQuestGetCommand}, 1);
}

void QuestSystem::OnUnloaded() {
    RedDotInfo = nullptr;
    GuideHandController = {};
}

// Data without quests change nothing, so data after a reconnect can be read like those of the login.
bool QuestSystem::OnInitialize(const SFSObject* data) {
    QuestDataController.InitQuest(data);
    if (data) ChapterQuestController.InitChapterQuest(*data);
    RedDotInfo->UpdateUIMainTargetRedDotNumber();
    return !QuestDataController.CurrentQuestModels().IsEmpty() && !ChapterQuestController.QuestDatas().empty();
}

void QuestSystem::ShowTaskEntranceView() {
    UIManager::CreateActionBarView<TaskEntranceView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void QuestSystem::ShowChapterTaskView() {
    constexpr int32_t chapterBeforeChoice = 2, plotOfChoice = 10306030;
    if (!ChapterQuestController.MustChooseNextChapter())
        OpenAlert<ChapterTaskView>();
    else if (ChapterQuestController.GetCurrentDisplayID() == chapterBeforeChoice)
        PlotViewCCB::Open(plotOfChoice, nullptr);
}

void QuestSystem::FlyRewards(const SFSArray& records) {
    if (records)
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::FlyAnimation);
}
