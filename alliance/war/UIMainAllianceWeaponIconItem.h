#pragma once
// The main screen's way to the super weapons, for those who may place one.

#include "ui/core/UIObject.h"

class UIMainAllianceWeaponIconItem : public UIItem {
public:
    UIMainAllianceWeaponIconItem() { SetAsset("alliancesystem"); }
    static bool VisibleCondition();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
};
