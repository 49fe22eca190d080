/*
 * Declares the map view and the item for one cell, which the battle reports use too. The item
 * shows what it is given and reports clicks through a callback, while the view owns the data flow,
 * the scrolling and the timer for the next request.
 */
#pragma once
// The tower of cells.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/core/UIObject.h"

class ScrollArea;

namespace ToyAdventure {

class ActivityToyAdventure;

class ToyAdventureMonsterItem : public UIItem {
public:
    // The view sets it again at each redraw, bound to the id of the cell.
    Callback<> OnClick;
    void InitConfig(const Toy_Adventure_MapConfigLine& config);  // its picture alone
    // Includes the work of InitConfig, so callers need only one of the two.
    void InitMode(const Toy_Adventure_MapConfigLine& config, const ToyAdventureMonsterModel& model);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mName;
    Ref<UIHotImage> mBackground, mBoss;
    Ref<Node> mMask;
};

class ToyAdventureMonsterView : public UIItem {
public:
    ToyAdventureMonsterView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowStock();
    void OnMap();
    void RefreshCells();
    void AskAtNextChange();
    void OnClickCell(int32_t id);

    const Ref<ActivityToyAdventure> mActivity;
    Ref<ScrollArea> mMap;
    RefList<Node> mFloors;  // the highest first
    Ref<StyledText> mEnergySpeed, mEnergy;
    Ref<Node> mBuffParent, mEnergyRedDot, mRewardRedDot, mReportRedDot;
    // Holds one timer at most: a new one replaces the old, and Dispose cancels it when no state is
    // due to end.
    SerialDisposable mNextChange;
    bool mWasAtFoot = false;  // the map has been scrolled to its foot, where he begins
};

}  // namespace ToyAdventure
