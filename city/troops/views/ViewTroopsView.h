/*
 * Declares a screen whose totals and rows are filled only by ShowTroopsView, which the opener has
 * to call after creating the view, since OnShow sets nothing but the visibility of the formation
 * buttons.
 */
#pragma once
// An overview of his army, with a button to his saved formations.

#include "ui/bars/UIActionBarBaseView.h"

class ViewTroopsView : public UIActionBarBaseView {
public:
    void ShowTroopsView();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowHighArmy();
    void ClickShowFormation();
    void ClickFormation(int index);

    Ref<StyledText> mTroopCount, mMarchCount, mFoodUpkeep, mWoundedCount, mFreeTroopCount, mFortCount, mHighArmyState;
    Ref<Node> mHighArmy, mFormationRect, mTroopColumn, mFortTitle, mFortColumn;
    RefList<StyledButton> mFormations;
};
