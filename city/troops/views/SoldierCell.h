#pragma once
// Cells that show one kind of troops: its head, its level and its special training.

#include "city/troops/ArmyModel.h"
#include "ui/core/UIObject.h"

class Image;
class StyledText;

class SoldierCell : public UIItem {
public:
    SoldierCell() { SetAsset("productionsoldierview"); }

    bool DetailFlag = false;  // a tap describes the troops
    Callback<> OnSelect;

    void SetDataWhenUsedByInfoView(Ptr<const ArmsConfigLine> line);
    static void PopupDetailView(Ptr<const ArmsConfigLine> line);

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick();

    Ref<Image> mIconImage, mLevelImage, mNodeSpecialTrain;
    Ptr<const ArmsConfigLine> mLine;
};

// With the number of those at home.
class TroopCellCommon : public UIItem {
public:
    TroopCellCommon() { SetAsset("viewtroopsview"); }
    void setData(const ArmyModel& model);

private:
    void OnBind(Binder& node) override;

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mNumberLabel;
};
