/*
 * Declares the views that show the map, one cell of it, and the lists of reports and events. Each
 * view except the small cell item holds the activity as a const reference, so it is set at
 * construction and stays the same for the life of the view. The cell window gets its cell through
 * SetModel and works out its texts and buttons from that. The cell item is handed its data on each
 * call and keeps none of it in a field.
 */
#pragma once
// The tower of cells, the window of one of them, and the reports and events.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class ScrollArea;

namespace ToyAdventure {

class ActivityToyAdventure;

class ToyAdventureMonsterItem : public UIItem {
public:
    Callback<> OnClick;
    void InitConfig(const Toy_Adventure_MapConfigLine& config);  // its picture alone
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
    SerialDisposable mNextChange;
    bool mWasAtFoot = false;  // the map has been scrolled to its foot, where he begins
};

class ToyAdventureMonsterInfoView : public UIAlertBody {
public:
    ToyAdventureMonsterInfoView();
    // Writes to the bound nodes at once, so OnBind must have run first. The click handlers read
    // the model it stores, so it must also come before a click.
    void SetModel(const Ref<ToyAdventureMonsterModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowState();
    void ShowActions();
    void OnClickScout();
    void OnClickAttack();
    void OnClickGiveUp();

    const Ref<ActivityToyAdventure> mActivity;
    Ref<ToyAdventureMonsterModel> mModel;
    // The fixed row of the cell, looked up by the model's Id. It gives the title, the energy speed
    // and the quality an attack asks for.
    Ptr<const Toy_Adventure_MapConfigLine> mConfig;
    Ref<ToyAdventureMonsterItem> mItem;
    Ref<StyledText> mTitle, mCellSpeed, mOwnerName, mSoldierCount, mSoldierType, mHealthText;
    Ref<CountdownLabel> mTime;
    Ref<Slider> mHealthBar;
    // The free and the paid scouting have a button each but share one handler; ShowActions shows
    // at most one of them.
    Ref<StyledButton> mFreeScoutButton, mAttackButton, mGiveUpButton;
    Ref<IconNumberButton> mScoutButton;
};

class ToyAdventureReportView : public UIActionBarBaseView {
public:
    ToyAdventureReportView();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityToyAdventure> mActivity;
    Ref<Node> mNoReports;
    Ref<TableView> mReports;
};

// The random events that struck the adventure.
class ToyAdventureBuffView : public UIAlertBody {
public:
    ToyAdventureBuffView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityToyAdventure> mActivity;
    Ref<TableView> mEvents;
    Ref<Node> mNoEvents;
};

}  // namespace ToyAdventure
