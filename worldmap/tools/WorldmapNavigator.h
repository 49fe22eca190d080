#pragma once
// The map's pieces of the main screen. Each gets its line in RegisterMainScreen (ui/main/UIMainTD.cpp).

#include "engine/core/Unbuilt.h"
#include "ui/main/IMainUIProperty.h"

struct EnumNavigatorSegment {
    enum : int32_t { Coords = 1, GoBackToSelfServer = 2, CrossServerCountDown = 4 };
};

class WorldmapNavigator : public IMainUIProperty {
public:
    WorldmapNavigator() : IMainUIProperty({SceneType::BigMap}) {}
    void SetSegments(int32_t segments) { Unbuilt(); }
};

class WorldmapHomeIndicator : public IMainUIProperty {
public:
    WorldmapHomeIndicator() : IMainUIProperty({SceneType::BigMap}) {}
    void SetOffScreen() { Unbuilt(); }
};
