#pragma once
// Rolls the hidden effects of one of his pieces. When no rolls are left, it resets the piece instead.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/views/CommonAttrData.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/alerts/UIAlertBody.h"

class AfEquipIdentifyView : public UIAlertBody {
public:
    AfEquipIdentifyView() { SetAsset("airplanesystem/prefab/airforceequipattributeidentificationview.assetbundle"); }
    static void Open(const Ref<AirplaneEquipInfo>& piece);

private:
    void OnBind(Binder& node) override;
    void UpdateUI();
    AttrDataList GetPoolDataList() const;
    void OnClickedBtnConfirm();
    void OnItemLessAction() const;
    void PlayIdentifyAnimation(int64_t powerChange);
    void Roll();

    Ref<AirplaneEquipInfo> mEquipInfo;
    Ref<AirplaneEquipCell> mEquipCell;
    Ref<StyledText> mTitleText, mLblWeaponDesc, mLblLeftCount;
    Ref<TableView> mAttributes;
    Ref<Node> mRollNode, mRollRows;
    Ref<IconNumberButton> mBtnConfirm;
    int32_t mNeedItemId = 0, mNeedItemCount = 0;
    size_t mRollStep = 0;
    bool mIsResetIdentify = false;
};
