#pragma once
// The pop-up of bare ground: he may camp there, or move his city to it.

#include "worldmap/popups/TileDetailView.h"

class BigMapEmptyFieldView : public TileDetailView {
public:
    static void Open(RapidVector2Int logicPosition, bool battleMask = false);

    bool BattleMask = false;  // it only looks bare: a city is hidden there

private:
    void ShowGround(RapidVector2Int place);
    void AddButtonsHere(RapidVector2Int place);
    void AddButtonsElsewhere(RapidVector2Int place);
};
