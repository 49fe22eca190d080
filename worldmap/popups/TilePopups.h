#pragma once
// What a tap on a tile of the map's own kinds opens.

#include "worldmap/popups/BigMapEmptyFieldView.h"
#include "worldmap/popups/BigMapMonsterView.h"
#include "worldmap/popups/BigMapPlayerView.h"
#include "worldmap/popups/BigMapResourceView.h"
#include "worldmap/popups/BossTileViews.h"
