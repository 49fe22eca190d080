#pragma once
// The windows about one of the day's quests, and about one of its boxes. Both follow the data while they are open.

#include <cstdint>

class DailyQuestDataController;

DailyQuestDataController& Daily();  // only for the windows of quests
void ShowDailyQuest(int32_t questId);
void ShowDailyBox(int32_t boxId);
