#pragma once
// Opens the bubbles of the campaign's map and of its battles. Each of these layers has at most one open bubble
// (SingleBubble), above what was tapped.

#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"

namespace ClimbTowerBubbleFactory {

template <class LAYER>
void CloseBubble(LAYER& layer) {
    const Ref<UIItem> bubble = std::exchange(layer.SingleBubble, nullptr);
    Ptr<UIViewLayer> views = layer.SceneContext.template Layer<UIViewLayer>();
    if (bubble && views != nullptr && views->HudView()) views->HudView()->DestroyHud(bubble, /*needCache=*/false);
}

// Returns the open one if it belongs to the same place; otherwise replaces it with a new one.
template <class BUBBLE, class LAYER>
Ref<BUBBLE> AcquireBubble(LAYER& layer, Ptr<Node> followTarget, const Vector3& offset = {},
                          int32_t behavior = EnumHudHolderBehavior::None) {
    Ptr<UIViewLayer> views = layer.SceneContext.template Layer<UIViewLayer>();
    Ptr<HudView> hud = views != nullptr ? views->HudView() : nullptr;
    if (!hud) return nullptr;
    if (Ptr<BUBBLE> open = Cast<BUBBLE>(layer.SingleBubble); open != nullptr)
        if (Ptr<HudHolder> holder = hud->TryGetHud(open); holder && holder->FollowTarget == followTarget) return open;
    CloseBubble(layer);
    const Ref<BUBBLE> bubble = hud->CreateHud<BUBBLE>(followTarget, offset, EnumHudLayerOrder::Top, behavior);
    layer.SingleBubble = bubble;
    return bubble;
}

}  // namespace ClimbTowerBubbleFactory
