#include "app/audio/UIPlayAudio.h"

#include "engine/core/Slot.h"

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
