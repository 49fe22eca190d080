#pragma once
// Describes one kind of troops. He can dismiss some of them here.

#include "ui/alerts/UIAlertBody.h"

class ArmyModel;
class SlideBarWithButton;
class SoldierInfoNode;

class SoldierInfoView : public UIAlertBody {
public:
    // The arrows go through the list or, if the kind isn't in it, through the levels.
    void ShowView(Ref<ArmyModel> model, RefList<ArmyModel> armyDatas = {});

private:
    void OnBind(Binder& node) override;
    void FindNeighbours();
    void ShowFree(int32_t free);
    void Dismiss();

    Ref<StyledText> mTitle, mOwnedCount;
    Ref<UIHotImage> mIcon;
    Ref<StyledButton> mDismissButton;
    Ref<Node> mLeftButton, mRightButton;
    Ref<SoldierInfoNode> mSoldierInfo;
    Ref<SlideBarWithButton> mSlider;
    Ref<ArmyModel> mArmyModel, mLeftArmyModel, mRightArmyModel;
    RefList<ArmyModel> mTroops;
};
