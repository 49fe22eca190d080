#pragma once
// The line over the items that give VIP points.

#include "city/items/usetool/UseToolViews.h"
#include "engine/core/Unbuilt.h"

class VipUseToolTopIconTextData : public IUseToolTopIconTextData {
public:
    void RegiestUI(UIContainer& ui, Callback<std::string> onText) override { Unbuilt(); }
};
