#include "progression/quests/GuideHandController.h"

#include "engine/core/Log.h"
#include "ui/cells/GuideHand.h"

void GuideHandController::Resgiter(QuestJumperPlayerEvent type, Ptr<UIItem> item) {
    std::vector<Weak<UIItem>>& items = mButtons[type];
    std::erase_if(items, [&](const Weak<UIItem>& each) { return !each.Lock() || each.Lock() == item; });
    items.push_back(item.Raw());
}

// Some buttons take each other's place: the last that is shown counts, or the first if none is. A button is hidden with
// its place on the main screen, the node above it.
Ptr<UIItem> GuideHandController::FindButton(QuestJumperPlayerEvent type) {
    Ptr<UIItem> found;
    for (const Weak<UIItem>& each : mButtons[type]) {
        const Ptr<UIItem> button = each.Lock();
        if (button && (!found || button->Root()->Parent()->IsActive())) found = button;
    }
    return found;
}

void GuideHandController::ShowHand(QuestJumperPlayerEvent type) {
    const Ptr<UIItem> target = FindButton(type);
    if (!target) return Log::Error("{0} isn't registered", EnumText(type));
    if (const Ref<GuideHand> lastHand = mLastHand.Lock()) lastHand->Close();  // the same jump may have shown it before
    const Ref<GuideHand> hand = target->AddSubitemToNode<GuideHand>();
    mLastHand = hand;
    hand->TouchEdge();
    hand->ShowWithJumperEvent(type);
}
