#pragma once
// Here he chooses a piece for one of the two places, or none.

#include "ui/bars/UIActionBarBaseView.h"

class AfCardGrid;
class AirplaneEquipInfo;
class ItemPresenter;

namespace EquipSwitch {

class AirplaneEquipSwitchSelectView : public UIActionBarBaseView {
public:
    static void Open(const RefList<AirplaneEquipInfo>& pieces, Callback<Ref<AirplaneEquipInfo>> onChosen);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnClickPiece(Ptr<ItemPresenter> card);

    Callback<Ref<AirplaneEquipInfo>> mOnChosen;
    Ref<AirplaneEquipInfo> mChosenPiece;
    Ref<AfCardGrid> mPieces;
};

}  // namespace EquipSwitch
