#pragma once
// Alerts about one piece of equipment: one for each place in which he can look at it.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/CommonAttrData.h"

class UIRedPointDigital;

class AirforceEquipInfoView : public UIAlertBody {
public:
    AirforceEquipInfoView() { SetAsset("airplanesystem/prefab/airforceequipinfoview.assetbundle"); }

protected:
    void OnBind(Binder& node) override;
    void ShowLevels(const Air_Force_Equip_2ConfigLine& config, int32_t strengthLv, int32_t refineLv);
    void UpdateUI();  // for the levels from ShowLevels, or for the highest
    virtual AttrDataList GetAttrDataList(int32_t strengthLv) const = 0;

    Ptr<const Air_Force_Equip_2ConfigLine> mConfig;
    Ref<Node> mActions;
    Ref<StyledText> mNote;

private:
    Ref<AirplaneEquipCell> mCard;
    Ref<StyledText> mName;
    Ref<StyledButton> mMaxLevelButton;
    Ref<Node> mMaxMark;
    Ref<TableView> mAttributes;
    int32_t mLevel = 0, mRefineLevel = 0;
    bool mShowsMaxLevel = false;
};

// A kind of piece, with the effects that identifying can bring.
class AfEquipConfigView : public AirforceEquipInfoView {
public:
    static void Open(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv);

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;
};

// Another player's piece.
class AfEquipOtherView : public AirforceEquipInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;

    Ref<AirplaneEquipInfo> mPiece;
    int32_t mSeriesCount = 0;
};

// His own piece. The alert follows its changes, and leads to identifying and strengthening.
class AfEquipSyncInfoView : public AirforceEquipInfoView {
public:
    void OnReset() override;

protected:
    void OnBind(Binder& node) override;
    void SetData(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);
    virtual void OnClickBtnFunc() = 0;  // the button that puts it on a plane, takes it off or changes it

    Ref<AirplaneEquipInfo> mPiece;
    Ref<StyledButton> mWearButton;
    Ref<UIRedPointDigital> mWearBadge;

private:
    AttrDataList GetAttrDataList(int32_t strengthLv) const override;
    void Refresh();
    void Identify();

    Ref<UIRedPointDigital> mIdentifyBadge, mStrengthenBadge;
    Ref<Node> mBottom, mIdentifyEffect;
    int32_t mSeriesCount = 0;
    bool mWasIdentified = false;  // the effect plays when he sees the alert again
};

class AfEquipInfoViewByBag : public AfEquipSyncInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    void OnBind(Binder& node) override;
    void ShowWearer(int32_t planeId);
    void OnClickBtnFunc() override;
    void Recycle(bool preview);  // preview: only asks what it would yield

    Ref<Node> mBreakDownButton;
};

class AfEquipInfoViewByPlane : public AfEquipSyncInfoView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount);

private:
    void OnClickBtnFunc() override;
};
