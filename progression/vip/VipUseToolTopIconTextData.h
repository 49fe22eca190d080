#pragma once
// The lines over the items that give VIP points, and over those that give VIP time.

#include "city/items/usetool/UseToolViews.h"

class VipUseToolTopIconTextData : public IUseToolTopIconTextData {
public:
    VipUseToolTopIconTextData();
    void RegiestUI(UIContainer& ui, Callback<std::string> onText) override;
};

class VipUseToolActiveData : public IUseToolTopIconTextData {
public:
    VipUseToolActiveData();
    void RegiestUI(UIContainer& ui, Callback<std::string> onText) override;
};
