/*
 * Passes a drag that began on a control to the filter, if there's a view layer.
 */
#include "scene/input/SceneDrag.h"

#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"

void SceneDrag::OnDragBegin(PointerEvent*) {
    if (const Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer())
        views->Inputfilter().TakeDrag();
}
