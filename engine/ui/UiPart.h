#pragma once
// What a component is to its canvas. A class declares it once, for itself and all derived classes:
//
//   static constexpr UiPart PartKind = UiPart::Graphic;

#include "engine/object/Node.h"

enum class UiPart : uint8_t { None, Graphic, Canvas, AlphaGroup, Clip, MeshEffect, Layout };

// The first component of a kind on a node, without a cast by name. Disabled canvases count, as they hide what is below.
template <class T>
T* PartOn(const Node& node) {
    for (const Ref<Component>& component : node.Components())
        if (component->GetUiPart() == static_cast<uint8_t>(T::PartKind) &&
            (component->IsEnabled() || T::PartKind == UiPart::Canvas))
            return static_cast<T*>(component.Raw());
    return nullptr;
}
