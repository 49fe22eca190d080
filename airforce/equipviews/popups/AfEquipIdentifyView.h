#pragma once
// Rolls the hidden effects of one of his pieces. When no rolls are left, it resets the piece instead.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/CommonAttrData.h"

class AfEquipIdentifyView : public UIAlertBody {
public:
    AfEquipIdentifyView() { SetAsset("airplanesystem/prefab/airforceequipattributeidentificationview.assetbundle"); }
    static void Open(const Ref<AirplaneEquipInfo>& piece);

private:
    void OnBind(Binder& node) override;
    void UpdateUI();
    AttrDataList GetPoolDataList() const;
    void OnClickedBtnConfirm();
    void OfferMore() const;
    void PlayIdentifyAnimation(int64_t powerChange);
    void Roll();

    Ref<AirplaneEquipInfo> mPiece;
    Ref<AirplaneEquipCell> mCard;
    Ref<StyledText> mTitle, mDescription, mTriesLeft;
    Ref<TableView> mAttributes;
    Ref<Node> mRollPart, mRollRows;
    Ref<IconNumberButton> mConfirmButton;
    int32_t mCostItemId = 0, mCostCount = 0;
    size_t mRollStep = 0;
    bool mMustReset = false;  // no tries are left: the button resets the piece
};
