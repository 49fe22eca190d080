/*
 * Static entry points that open the map's views, so that a caller needs no instance of them.
 */
#pragma once
// The views of the map's tools.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

struct MiniMapView {
    static void Open() { Unbuilt(); }
};

struct BigMapSearchView {
    static void Open(Ptr<UIActionBarBaseView> over) { Unbuilt(); }
};

struct BlockView {
    static void Open(Callback<> action) { Unbuilt(); }
};
