#pragma once
// Knows the buttons of the main screen at which a jump can point.

#include <map>

#include "progression/quests/jumps/QuestJumpers.h"

class UIItem;

class GuideHandController {
public:
    void Resgiter(QuestJumperPlayerEvent type, Ptr<UIItem> item);  // ignored while an earlier one exists
    void ShowHand(QuestJumperPlayerEvent type);

private:
    std::map<QuestJumperPlayerEvent, Weak<UIItem>> mGuideHands;
};
