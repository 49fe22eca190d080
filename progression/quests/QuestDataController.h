#pragma once
// The main quests: all rows of the table, and the player's current ones.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "progression/quests/QuestModel.h"

class SFSArray;

class QuestDataController : public KelSystemController<QuestSystem> {
public:
    using KelSystemController::KelSystemController;

    static constexpr int32_t LevelOfRedDot = 5;      // of the main building: from here on it counts his claims
    static constexpr int32_t MostListedOfAKind = 2;  // rows of each kind in the list of quests

    ReactiveProperty<int32_t> mcurrentQuestModelsObservable;  // tells of every change; its value means nothing
    Subject<int32_t> mQuestModelRewardObservable;             // the quest's id; 1 for a task of the chapter

    const OrderedMap<int32_t, Ref<QuestModel>>& CurrentQuestModels() const { return mCurrentQuests; }
    Ref<QuestModel> GetQuestModelFromClientXml(int32_t questId);  // an empty one for an id without a row
    Ref<QuestModel> GetQuestModelById(int32_t questId) const { return mCurrentQuests.Get(questId); }
    Ref<QuestModel> GetRecommendQuestModel() const;  // the first in order of those that are recommended
    Ref<QuestModel> GetNNormalQuestModel() const;    // usually one that can be claimed, else the first in order
    int32_t GetCanRewardTaskCount() const;           // at most 3
    bool IsListed(const QuestModel& quest) const;    // in the list of quests, as long as its reward isn't taken

    void InitQuest(const SFSObject* data);
    void UpdateTask(const SFSArray& tasks);
    void UpdateTask(const SFSObject& task);     // nothing calls it
    void UpdateTasksOf(const SFSObject& data);  // both lists that a reply or push may have

    // `beforeRewards` runs once the claim has succeeded, before the rewards are booked; without a quest, at once.
    void SendQuestRewardCommand(Ptr<QuestModel> quest, Callback<> beforeRewards = nullptr);
    void ChapterTaskQuestRewardCommand(Ptr<QuestModel> quest, Callback<> beforeRewards = nullptr);

private:
    void OnLoaded() override;
    bool IsOffered(const QuestModel& quest) const;
    void ReadTask(const SFSObject& task);
    void Claim(Ptr<QuestModel> quest, const Callback<>& beforeRewards, bool isOfChapter);
    void OnClaimed(int32_t questId, bool isOfChapter, const SFSObject& reply);

    OrderedMap<int32_t, Ref<QuestModel>> mAllQuests, mCurrentQuests;  // they share their models
    bool mHasReadTable = false;
};
