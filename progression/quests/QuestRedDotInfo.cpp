/*
 * Keeps the badge numbers of claimable rewards current: a change of the watched quest data, the
 * main building's level or the day recounts the kinds and then their sum.
 */
#include "progression/quests/QuestRedDotInfo.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "login/session/SessionSystem.h"
#include "progression/quests/QuestSystem.h"

void QuestRedDotInfo::OnMade() {
    const Callback<int32_t> update(this, &QuestRedDotInfo::UpdateUIMainTargetRedDotNumber);
    // The level is watched because main quests are counted only from LevelOfRedDot on.
    City().BaseLevel.Subscribe(update).AddTo(mWatching);
    mQuests.QuestDataController.mcurrentQuestModelsObservable.Subscribe(update).AddTo(mWatching);
    mQuests.QuestDataController.mQuestModelRewardObservable.Subscribe(update).AddTo(mWatching);
    mQuests.DailyQuestDataController.DataChangeObservable.Subscribe(update).AddTo(mWatching);
    mQuests.AchievementDataController.AllAchievementModelsObservable.Subscribe(update).AddTo(mWatching);
    const auto beginDay = [this] { UpdateUIMainTargetRedDotNumber(); };  // yesterday's boxes are gone
    User().Tomorrow.ObserveChange().Subscribe({this, beginDay}).AddTo(mWatching);
}

void QuestRedDotInfo::UpdateUIMainTargetRedDotNumber() {
    // Below this level the number of main quests keeps its last value, which the sum still takes
    // in.
    if (BaseLevel() >= QuestDataController::LevelOfRedDot)
        NormalRedDotNumber.SetValue(mQuests.QuestDataController.GetCanRewardTaskCount());
    DailyRedDotNumber.SetValue(mQuests.DailyQuestDataController.GetCanRewardTaskCount());
    AchievementRedDotNumber.SetValue(mQuests.AchievementDataController.GetCanRewardTaskCount());
    // Comes last, since it adds up the numbers just set.
    UIMainTargetRedDotNumber.SetValue(NormalRedDotNumber.Value() + DailyRedDotNumber.Value() +
                                      AchievementRedDotNumber.Value());
}
