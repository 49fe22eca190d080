#include "progression/quests/GuideHandController.h"

#include "engine/core/Log.h"
#include "ui/cells/GuideHand.h"

void GuideHandController::Resgiter(QuestJumperPlayerEvent type, Ptr<UIItem> item) {
    std::vector<Weak<UIItem>>& items = mButtons[type];
    std::erase_if(items, [&](const Weak<UIItem>& each) { return !each.Lock() || each.Lock() == item; });
    items.push_back(item.Raw());
}

void GuideHandController::ShowHand(QuestJumperPlayerEvent type) {
    Ptr<UIItem> target;  // a button is hidden with its place on the main screen, the node above it
    for (const Weak<UIItem>& each : mButtons[type])
        if (const Ptr<UIItem> item = each.Lock(); item && (!target || item->Root()->Parent()->IsActive()))
            target = item;
    if (!target) return Log::Error("{0} isn't registered", EnumText(type));
    if (const Ref<GuideHand> lastHand = mLastHand.Lock()) lastHand->Close();  // the same jump may have shown it before
    const Ref<GuideHand> hand = target->AddSubitemToNode<GuideHand>();
    mLastHand = hand;
    hand->ShowWithJumperEvent(type);
}
