#include "progression/quests/QuestRedDotInfo.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "login/session/SessionSystem.h"
#include "progression/quests/QuestSystem.h"

void QuestRedDotInfo::OnMade() {
    const Callback<int32_t> update(this, &QuestRedDotInfo::UpdateUIMainTargetRedDotNumber);
    City().BaseLevel.Subscribe(update).AddTo(mWatching);
    mQuestSystem.QuestDataController.mcurrentQuestModelsObservable.Subscribe(update).AddTo(mWatching);
    mQuestSystem.QuestDataController.mQuestModelRewardObservable.Subscribe(update).AddTo(mWatching);
    mQuestSystem.DailyQuestDataController.DataChangeObservable.Subscribe(update).AddTo(mWatching);
    mQuestSystem.AchievementDataController.AllAchievementModelsObservable.Subscribe(update).AddTo(mWatching);
    const auto beginDay = [this] { UpdateUIMainTargetRedDotNumber(); };  // yesterday's boxes are gone
    User().Tomorrow.ObserveChange().Subscribe({this, beginDay}).AddTo(mWatching);
}

void QuestRedDotInfo::UpdateUIMainTargetRedDotNumber() {
    if (City().BaseLevel.Value() > 4)
        NormalRedDotNumber.SetValue(mQuestSystem.QuestDataController.GetCanRewardTaskCount());
    DailyRedDotNumber.SetValue(mQuestSystem.DailyQuestDataController.GetCanRewardTaskCount());
    AchievementRedDotNumber.SetValue(mQuestSystem.AchievementDataController.GetCanRewardTaskCount());
    UIMainTargetRedDotNumber.SetValue(NormalRedDotNumber.Value() + DailyRedDotNumber.Value() +
                                      AchievementRedDotNumber.Value());
}
