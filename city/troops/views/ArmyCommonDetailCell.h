#pragma once
// One kind of troops with its name and a number of them, as in a reinforcement.

#include "ui/core/UIObject.h"

class SoldierCell;

class ArmyCommonDetailCell : public UIItem {
public:
    ArmyCommonDetailCell();
    ~ArmyCommonDetailCell() override;
    void SetArmyCell(int32_t armyID, int32_t armyNumber);  // 0 is shown as no number

private:
    void OnBind(Binder& node) override;

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mNameTxt, mNumTxt;
};
