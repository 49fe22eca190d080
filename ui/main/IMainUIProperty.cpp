/*
 * Shows or hides a piece of the main screen by the current scene and its own condition, and wires
 * the press and the badge count of pieces that are one button.
 */
#include "ui/main/IMainUIProperty.h"

#include "progression/quests/QuestSystem.h"
#include "ui/ViewParts.h"

void IMainUIProperty::Refresh(SceneType scene) {
    mScene = scene;
    // A piece without a host, as in the More window, isn't registered as a target for the guide
    // hand.
    if (Ptr<QuestSystem> quests = Systems().Quest(); quests && Host && GuideHandType != QuestJumperPlayerEvent::None)
        quests->GuideHandController.Resgiter(GuideHandType, this);
    UpdateVisibility();
}

void IMainUIProperty::UpdateVisibility() {
    if (mScene == SceneType::None) return;  // its host hasn't placed it yet
    const bool isSeen = std::ranges::count(SceneTypeList, mScene) && VisibleCondition();
    // Switching the host takes the piece's whole place on the screen with it.
    if (Host)
        Host->SetActive(isSeen);
    else
        SetActive(isSeen);
}

void MainEntryItem::OnInitialize() {
    IMainUIProperty::OnInitialize();
    const auto press = [this] {
        const Ref<MainEntryItem> held = this;  // its action may close its window
        OnPress();
        OnPressed();
    };
    AddButton(Root(), {this, press});
}

Ptr<UIRedPointDigital> MainEntryItem::Badge(std::string_view path) const {
    return Root()->Find(path)->Get<UIRedPointDigital>();
}

void MainEntryItem::ShowCount(std::string_view badgePath, ReactiveProperty<int32_t> count) {
    count.Subscribe({Badge(badgePath), &UIRedPointDigital::SetDigital}).AddTo(Disposables());
}
