#pragma once
// The window to choose the plane that a gift card is for. A tap chooses it at once.

#include "airforce/core/AirplaneInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace ChristmasGiftCard {

class ActivityChristmasGiftCardSelectPlaneView : public UIActionBarBaseView {
public:
    static void Open(const RefList<AirplaneInfo>& planes, Callback<Ref<AirplaneInfo>> onSelectConfirm);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowPlanes(const RefList<AirplaneInfo>& planes);
    void OnClickCell(const Ref<AirplaneInfo>& plane);

    Callback<Ref<AirplaneInfo>> mOnChosen;
    Ref<TableView> mPlanes;
    Ref<Node> mEmptyHint;
};

}  // namespace ChristmasGiftCard
