#include "player/PlayerSystem.h"

#include "app/KelSystemManager.h"
#include "scene/core/SceneSystem.h"

::PersonalDecoProvider& PlayerSystem::PersonalDecoProvider() {
    Ptr<SceneSystem> scene = Manager().Scene();
    return scene.WasSet() && scene->IsInVisitLayer() ? VisitPersonalDecoProvider : OwnPersonalDecoProvider;
}
