#pragma once
// What the player is asked to do next.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "progression/quests/GuideHandController.h"
#include "progression/quests/QuestModel.h"
#include "progression/quests/QuestRedDotInfo.h"

struct ChapterConfig : Counted {
    std::string Name;
};

struct ChapterTaskAniView {
    static void Open() { Unbuilt(); }  // on the layer Tips
};

class QuestSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        int32_t CurrentChapterId() const { return Unbuilt(); }
        bool IsChapterTaskActive() const { return Unbuilt(); }
        Ref<ChapterConfig> CurrentChapterConfig;
        ReactiveProperty<int32_t> DataChangeObservable;
        bool IsChapterTaskLocked() const { return Unbuilt(); }
        bool isChapterTaskDone() const { return Unbuilt(); }
        int32_t GetCurrentDisplayID() const { return Unbuilt(); }
        RefList<QuestModel> QuestModels() const { return Unbuilt(); }  // of QuestDatas, as far as they have one
    } ChapterQuestController;
    struct {
        ReactiveProperty<int32_t> mcurrentQuestModelsObservable;
        Subject<int32_t> mQuestModelRewardObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
        Ref<QuestModel> GetRecommendQuestModel() const { return Unbuilt(); }
        Ref<QuestModel> GetNNormalQuestModel() const { return Unbuilt(); }
        void SendQuestRewardCommand(Ptr<QuestModel> model, Callback<> preCallback) { Unbuilt(); }
    } QuestDataController;
    struct {
        ReactiveProperty<int32_t> DataChangeObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
    } DailyQuestDataController;
    struct {
        ReactiveProperty<int32_t> AllAchievementModelsObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
    } AchievementDataController;
    ::GuideHandController GuideHandController;
    Ref<QuestRedDotInfo> RedDotInfo;

    void ShowTaskEntranceView() { Unbuilt(); }
    void ShowChapterTaskView() { Unbuilt(); }
};
