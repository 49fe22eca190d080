#pragma once
// The main screen's way to the super weapons, for those who may place one.

#include "ui/main/IMainUIProperty.h"

class UIMainAllianceWeaponIconItem : public IMainUIProperty {
public:
    UIMainAllianceWeaponIconItem() : IMainUIProperty(AtHome()) { SetAsset("alliancesystem"); }
    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
};
