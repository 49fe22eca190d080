#pragma once
// The main screen's button for the super weapons. Only those who may place one see it.

#include "ui/main/IMainUIProperty.h"

class UIMainAllianceWeaponIconItem : public IMainUIProperty {
public:
    UIMainAllianceWeaponIconItem() : IMainUIProperty(AtHome()) {}
    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
};
