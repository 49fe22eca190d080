#include "app/audio/UIPlayAudio.h"

#include <utility>

#include "engine/core/Slot.h"
#include "engine/ui/Events.h"

Function<int32_t, std::string>& UIPlayAudio::sDoPlayAudio() {
    static Slot<Function<int32_t, std::string>> play;
    return play.Get();
}

void UIPlayAudio::PlaySound(Trigger pTrigger) {
    if (audioName.empty() || pTrigger != trigger) return;
    Ptr<Button> button = isContainButton ? Get<Button>() : nullptr;
    if (!button || button->IsInteractable()) DoPlayAudio();
}

void UIPlayAudio::DoPlayAudio() { sDoPlayAudio()(audioName); }

// If the release makes a click, that sounds now: the button's own click may close or hide the page, and then no click
// reaches this component.
void UIPlayAudio::OnPointerUp(PointerEvent* event) {
    PlaySound(Trigger::PointerUp);
    mIsClickHeard = event && !event->Dragging && EventSystem::FindTaker<TakesClick>(event->Hit) == GetNode();
    if (mIsClickHeard) PlaySound(Trigger::PointerClick);
}

void UIPlayAudio::OnPointerClick(PointerEvent*) {
    if (!std::exchange(mIsClickHeard, false)) PlaySound(Trigger::PointerClick);
}
