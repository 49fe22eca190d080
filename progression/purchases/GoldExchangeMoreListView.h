#pragma once
// All that is in a pack. Its rows, GoldExchangeItemInfoCell, are also meant for RewardMoreItemListView.

#include "engine/core/Unbuilt.h"
#include "ui/items/ItemPresenterInfo.h"

struct GoldExchangeMoreListView {
    static void ShowNormalItemListInfo(const ItemPresenterInfoList& dataList) {
        Unbuilt();
    }  // opens it, without buttons
};
