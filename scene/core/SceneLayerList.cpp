#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/LayerManager.h"
#include "scene/effects/RenderEffectLayer.h"
#include "scene/ground/GroundLayer.h"
#include "scene/home/HomeLayer.h"
#include "scene/home/VisitLayer.h"
#include "scene/inspection/SelfInspectionLayer.h"
#include "scene/layers/CommonLayers.h"
#include "scene/layers/LoginLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/system/TDLayer.h"
#include "worldmap/scene/BigMapLayer.h"

// Every layer, in the order of making. The scene-independent ones take part in a switch in this order too. Those of the
// world map and of real-time battles, which nobody enters so early, are made one frame after the others.
std::vector<LayerRegistration> RegisteredLayers() {
    return {
        RegisterLayer<LoginLayer>(),
        RegisterLayer<HomeLayer>(),
        RegisterLayer<VisitLayer>(),
        RegisterLayer<TDLayer>(),
        RegisterLayer<GroundLayer>(),
        RegisterLayer<CameraLayer>(),
        RegisterLayer<SwitchInjectorLayer>(),
        RegisterLayer<RenderEffectLayer>(),
        RegisterLayer<UIViewLayer>(),
        RegisterLayer<EmptyLayer>(),
        RegisterLayer<SelfInspectionLayer>(),
        RegisterLayer<BigMapLayer>(/*nextFrame=*/true),
        RegisterLayer<RTSZoneLayer>(/*nextFrame=*/true),
        RegisterLayer<RTSBattleLayer>(/*nextFrame=*/true),
    };
}
