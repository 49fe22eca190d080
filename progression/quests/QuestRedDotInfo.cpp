#include "progression/quests/QuestRedDotInfo.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "login/session/SessionSystem.h"
#include "progression/quests/QuestSystem.h"

void QuestRedDotInfo::OnMade() {
    const Callback<int32_t> update(this, &QuestRedDotInfo::UpdateUIMainTargetRedDotNumber);
    City().BaseLevel.Subscribe(update).AddTo(watching);
    mQuestSystem.QuestDataController.mcurrentQuestModelsObservable.Subscribe(update).AddTo(watching);
    mQuestSystem.QuestDataController.mQuestModelRewardObservable.Subscribe(update).AddTo(watching);
    mQuestSystem.DailyQuestDataController.DataChangeObservable.Subscribe(update).AddTo(watching);
    mQuestSystem.AchievementDataController.AllAchievementModelsObservable.Subscribe(update).AddTo(watching);
    const auto beginDay = [this] { UpdateUIMainTargetRedDotNumber(); };  // yesterday's boxes are gone
    User().Tomorrow.ObserveChange().Subscribe({this, beginDay}).AddTo(watching);
}

void QuestRedDotInfo::UpdateUIMainTargetRedDotNumber() {
    if (City().BaseLevel.Value() > 4)
        NormalRedDotNumber.SetValue(mQuestSystem.QuestDataController.GetCanRewardTaskCount());
    DailyRedDotNumber.SetValue(mQuestSystem.DailyQuestDataController.GetCanRewardTaskCount());
    AchievementRedDotNumber.SetValue(mQuestSystem.AchievementDataController.GetCanRewardTaskCount());
    UIMainTargetRedDotNumber.SetValue(NormalRedDotNumber.Value() + DailyRedDotNumber.Value() +
                                      AchievementRedDotNumber.Value());
}
