#pragma once
// What the player is asked to do next.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

enum class QuestJumperPlayerEvent : int32_t;

class QuestSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        bool IsChapterTaskActive() const { return Unbuilt(); }
    } ChapterQuestController;
    struct {
        ReactiveProperty<int32_t> mcurrentQuestModelsObservable;
        Subject<int32_t> mQuestModelRewardObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
    } QuestDataController;
    struct {
        ReactiveProperty<int32_t> DataChangeObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
    } DailyQuestDataController;
    struct {
        ReactiveProperty<int32_t> AllAchievementModelsObservable;
        int32_t GetCanRewardTaskCount() const { return Unbuilt(); }
    } AchievementDataController;
    struct {
        void ShowHand(QuestJumperPlayerEvent where) { Unbuilt(); }
    } GuideHandController;

    void ShowTaskEntranceView() { Unbuilt(); }
};
