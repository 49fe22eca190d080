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

    ReactiveProperty<int32_t> mcurrentQuestModelsObservable;  // tells of every change; its value means nothing
    Subject<int32_t> mQuestModelRewardObservable;             // the quest's id; 1 for a task of the chapter

    const OrderedMap<int32_t, Ref<QuestModel>>& CurrentQuestModels() const { return mCurrentQuestModels; }
    Ref<QuestModel> GetQuestModelFromClientXml(int32_t questId);  // an empty one for an id without a row
    Ref<QuestModel> GetQuestModelById(int32_t questId) const { return mCurrentQuestModels.Get(questId); }
    Ref<QuestModel> GetRecommendQuestModel() const;  // the first in order of those that are recommended
    Ref<QuestModel> GetNNormalQuestModel() const;    // usually one that can be claimed, else the first in order
    int32_t GetCanRewardTaskCount() const;           // at most 3
    bool IsListed(const QuestModel& quest) const;    // in the list of quests, as long as its reward isn't taken

    void InitQuest(const SFSObject* data);
    void UpdateTask(const SFSArray& tasks);
    void UpdateTask(const SFSObject& task);     // only the interface has it
    void UpdateTasksOf(const SFSObject& data);  // both of its lists

    // `preCallback` runs after a successful reply, before the rewards are booked; at once if there is no quest to
    // claim.
    void SendQuestRewardCommand(Ptr<QuestModel> oldModel, Callback<> preCallback = nullptr);
    void ChapterTaskQuestRewardCommand(Ptr<QuestModel> oldModel, Callback<> preCallback = nullptr);

private:
    void OnLoaded() override;
    bool IsOffered(const QuestModel& quest) const;
    void UpdateTaskInternal(const SFSObject& task);
    void Claim(Ptr<QuestModel> quest, const Callback<>& preCallback, bool isOfChapter);

    OrderedMap<int32_t, Ref<QuestModel>> mAllQuest, mCurrentQuestModels;  // they share their models
    bool mHasReadTable = false;
};
