#include "progression/quests/GuideHandController.h"

#include "engine/core/Log.h"
#include "ui/cells/GuideHand.h"

void GuideHandController::Resgiter(QuestJumperPlayerEvent type, Ptr<UIItem> item) {
    if (!mGuideHands[type].Lock()) mGuideHands[type] = item.Raw();
}

void GuideHandController::ShowHand(QuestJumperPlayerEvent type) {
    if (Ptr<UIItem> item = mGuideHands[type].Lock())
        item->AddSubitemToNode<GuideHand>()->ShowWithJumperEvent(type);
    else
        Log::Error("{0} isn't registered", EnumText(type));
}
