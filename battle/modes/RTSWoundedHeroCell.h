#pragma once
// A hero, with the remaining health of the hero's troop.

#include "battle/modes/RTSWoundedTroops.h"
#include "ui/core/UIObject.h"

class ItemPresenter;

class RTSWoundedHeroCell : public UIItem {
public:
    void Binding(const RTSWoundedTroops::HeroData& data);

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mHero;
    Ref<Slider> mLife;
};
