#pragma once
// Knows the buttons of the main screen at which a jump can point.

#include <map>
#include <vector>

#include "progression/quests/jumps/QuestJumpers.h"

class GuideHand;
class UIItem;

class GuideHandController {
public:
    void Resgiter(QuestJumperPlayerEvent type, Ptr<UIItem> item);  // registers a button
    void ShowHand(QuestJumperPlayerEvent type);

private:
    Ptr<UIItem> FindButton(QuestJumperPlayerEvent type);

    std::map<QuestJumperPlayerEvent, std::vector<Weak<UIItem>>> mButtons;
    Weak<GuideHand> mLastHand;  // the one shown last
};
