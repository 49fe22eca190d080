#pragma once
// Pilots' cards, a plane's seats, and the pilots' pages of the refit centre and the handbook.

#include "airforce/views/PlaneItems.h"
#include "ui/items/ItemPresenter.h"

void ShowAfPilotInfoSimpleAlert(const PilotConfigLine& config);  // shows his card and points
Ref<UIItem> NewAfCenterPilotView();
Ref<UIItem> NewAfPilotHandBookPanel();

class AirplanePilotCell : public UIItem {
public:
    AirplanePilotCell() { SetAsset("airplanesystem/prefab/airplanepilotcell.assetbundle"); }
    void SetConfigCell(Ptr<const PilotConfigLine> config);  // none: an empty card
    void SetGray(bool gray);
    void SetSelected(bool value) { mSelectedMark->SetActive(value); }

protected:
    void OnBind(Binder& node) override;
    void TakeTaps(Callback<> action);  // null: taps go to what is around it
    void HideName();

    Ptr<const PilotConfigLine> mConfig;
    Ref<Node> mLock, mAddMark;

private:
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
    Ref<Node> mNamePlate, mSelectedMark, mButton;
    Callback<> mOnTap;
};

// A kind of pilot. A tap shows information about it. ItemPresenter also uses it.
class CombinationPilotCell : public AirplanePilotCell, public IPresenterContextView {
public:
    void SetData(const PilotConfigLine& config, bool touchEnabled);

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }
    void SetGray(bool gray) override { AirplanePilotCell::SetGray(gray); }
    void OnSelected(bool isSelected) override { SetSelected(isSelected); }
};

// One of his pilots in a list, or an empty seat.
class TablePilotCell : public AirplanePilotCell {
public:
    Callback<Ref<TablePilotCell>> OnClickAction;

    void SetData(PilotInfo* pilotInfo) { SetConfigCell(pilotInfo ? pilotInfo->Config : nullptr); }
    void SetClickEnable(bool value);

private:
    void OnInitializeComponent() override { SetClickEnable(true); }
};

// A plane's seats. The clue button leads to the pilots who get a bonus together.
class AirplanePilotPanel : public AirplaneInfoPanel {
public:
    void SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplanePilotSlotInfo>> clickAction);

private:
    void OnClickClue() override;

    Ref<AirplaneInfo> mPlane;
};
