#pragma once
// His toy soldiers: those who attack a cell, how many there are of each kind, and the wounded.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace ToyAdventure {

class ActivityToyAdventure;
class ToyAdventureSoliderSlider;

enum class EnumToyAdventureSoliderViewType { None, Adjust, Attack };

class ToyAdventureSoliderView : public UIActionBarBaseView {
public:
    ToyAdventureSoliderView();
    static void Open(EnumToyAdventureSoliderViewType type, int32_t cell = 0);

private:
    enum Tab { SoldiersTab, WoundedTab };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void ShowSoldiers();
    void ShowWounded();
    void RefreshBuffMessage();
    int32_t RoomFor(size_t kind) const;  // `kind`: of soldiers, by its place in the list
    void OnSelect(size_t kind, int32_t count);
    SFSArray SelectedArmy() const;
    void OnClickAdjust();
    void OnClickAttack();
    void OnClickSpeedUp();

    const Ref<ActivityToyAdventure> mActivity;
    EnumToyAdventureSoliderViewType mViewType{};
    int32_t mCell = 0;
    int32_t mSoldierCount = 0;  // his soldiers when he began to choose; more may get well meanwhile
    Ref<StyledTabView> mTabs;
    Ref<StyledText> mDescription;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mSliderParent;
    Ref<StyledButton> mConfirmButton, mAttackButton, mSpeedUpButton;
    RefList<ToyAdventureSoliderSlider> mSliders;
};

}  // namespace ToyAdventure
