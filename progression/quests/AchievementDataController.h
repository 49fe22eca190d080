#pragma once
// The series of achievements. The player sees one step of each: the first unclaimed one, or else the last.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "progression/quests/QuestModel.h"

class AchievementDataController : public KelSystemController<QuestSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<AchievementModel>> AllAchievementModels;  // by series
    ReactiveProperty<int32_t> AllAchievementModelsObservable;         // tells of every change; its value means nothing

    std::set<int32_t> AllComplete;  // all steps whose reward is taken; nobody reads it

    RefList<AchievementModel> GetVisibleAchievements() const;
    int32_t GetCanRewardTaskCount() const;

    void UpdateAchievement(const SFSObject& step);  // doesn't notify AllAchievementModelsObservable by itself
    void SendAchieveGetCommand();                   // asks for all
    void SendAchieveGetRewardCommand(const Ref<AchievementModel>& model);

private:
    void OnLoaded() override;
    void UpdateAchievements(const SFSObject& data, std::string_view key);
};
