#pragma once
// Alerts that tell of one piece of equipment. Which one depends on where he looks at it.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/views/CommonAttrData.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/alerts/UIAlertBody.h"

class UIRedPointDigital;

class AirforceEquipInfoView : public UIAlertBody {
public:
    AirforceEquipInfoView() { SetAsset("airplanesystem/prefab/airforceequipinfoview.assetbundle"); }

protected:
    void OnBind(Binder& node) override;
    void ShowLevels(const Air_Force_Equip_2ConfigLine& config, int32_t strengthLv, int32_t refineLv);
    void UpdateUI();  // at those levels, or at the highest
    virtual AttrDataList GetAttrDataList(int32_t strengthLv) const = 0;

    Ptr<const Air_Force_Equip_2ConfigLine> mConfig;
    Ref<Node> mActions;
    Ref<StyledText> mLblNote;

private:
    Ref<AirplaneEquipCell> mEquipCell;
    Ref<StyledText> mLblEquipName;
    Ref<StyledButton> mBtnMaxStrength;
    Ref<Node> mNodeMax;
    Ref<TableView> mAttributes;
    int32_t mCurStrengthLv = 0, mCurRefineLv = 0;
    bool mShowMaxStrength = false;
};

// A kind of piece, with what identifying it can give.
class AfEquipConfigView : public AirforceEquipInfoView {
public:
    static void Open(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv);

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;
};

// Another player's.
class AfEquipOtherView : public AirforceEquipInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;

    Ref<AirplaneEquipInfo> mEquipInfo;
    int32_t mCurSerieCount = 0;
};

// His own: it follows the piece, and leads to identifying and strengthening.
class AfEquipSyncInfoView : public AirforceEquipInfoView {
public:
    void OnReset() override;

protected:
    void OnBind(Binder& node) override;
    void SetData(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);
    virtual void OnClickBtnFunc() = 0;

    Ref<AirplaneEquipInfo> mEquipInfo;
    Ref<StyledButton> mBtnFunc;
    Ref<UIRedPointDigital> mFuncPoint;

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;
    void Refresh();
    void OnClickBtnLeft();

    Ref<UIRedPointDigital> mLeftPoint, mRightPoint;
    Ref<Node> mBottom, mIdentifyEffect;
    int32_t mCurSerieCount = 0;
    bool mNeedPlayIdentifyAni = false;  // once he sees it again
};

class AfEquipInfoViewByBag : public AfEquipSyncInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    void OnBind(Binder& node) override;
    void OnUpdatePlane(int32_t planeId);
    void OnClickBtnFunc() override;
    void SendCommand(bool preview);

    Ref<Node> mBtnBreakdown;
};

class AfEquipInfoViewByPlane : public AfEquipSyncInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    void OnClickBtnFunc() override;
};
