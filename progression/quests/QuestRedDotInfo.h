#pragma once
// The numbers of quest rewards that the player can claim.

#include "engine/reactive/ReactiveProperty.h"

class QuestSystem;

class QuestRedDotInfo : public Counted {
public:
    explicit QuestRedDotInfo(QuestSystem& quests) : mQuests(quests) {}
    void OnMade() override;

    ReactiveProperty<int32_t> NormalRedDotNumber, DailyRedDotNumber, AchievementRedDotNumber;
    ReactiveProperty<int32_t> UIMainTargetRedDotNumber;  // their sum

    void UpdateUIMainTargetRedDotNumber();

private:
    QuestSystem& mQuests;  // its owner
    DisposableGroup mWatching;
};
