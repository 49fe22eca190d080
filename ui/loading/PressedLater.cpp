#include "ui/loading/PressedLater.h"

#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/core/UIManager.h"

void PressedLater::OnUpdate() {
    const bool hasWaited = std::exchange(mIsBlocked, UIManager::IsWaitingInterfaceVisible());
    if (mIsBlocked)
        mIsPressed |= hasWaited && IsTouched();  // else the button has got that press itself
    else if (std::exchange(mIsPressed, false))
        GetNode()->Get<Button>()->OnPointerClick(nullptr);
}

// Right below the waiting screen. The press or its end may have come while that was there.
bool PressedLater::IsTouched() const {
    return std::ranges::any_of(Input::Touches(), [this](const Touch& touch) {
        if (touch.phase != TouchPhase::Began && touch.phase != TouchPhase::Ended) return false;
        const std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(touch.position);
        return hits.size() > 1 && EventSystem::FindTaker<TakesClick>(hits[1]->GetNode()) == GetNode();
    });
}
