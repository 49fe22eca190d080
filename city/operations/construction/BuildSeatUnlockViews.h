#pragma once
// Views that unlock a seat: with wood and food, or with an item.

#include "city/operations/BuildFocusView.h"
#include "ui/alerts/UIAlertBody.h"

class BuildSeatUnlockView : public BuildFocusView {
public:
    void ShowSeatUnlock(Ptr<BuildingLogic> seat);

private:
    void OnBind(Binder& node) override;
    void ShowConditions();
    void OnUnlockForResources();

    Ref<TableView> mConditions;
    int32_t mSeatItemId = 0;  // the seat's row in PositionConfig
};

class BuildSeatUnlockDlg : public UIAlertBody {
public:
    void ShowUnlockSeatDlg(int32_t seatId, int32_t heldItems, int32_t neededItems);

private:
    void OnBind(Binder& node) override;
    void OnUnlock();
    void OnBuy();

    Ref<StyledText> mQuestion, mOwnedCount;
    Ref<UIHotImage> mIcon;
    Ref<Node> mUnlockButton;
    int32_t mSeatId = 0;
};
