#pragma once
// The page of a profession's qualifications, and the window that resets them.

#include "player/profession/AgentQualificationController.h"
#include "ui/alerts/UIAlertBody.h"

class QualificationView : public UIItem {
public:
    QualificationView() { SetAsset("playersystem/prefab/qualification/qualificationview.assetbundle"); }

    void RequestQualificationPanelData();  // unless they are known

private:
    void OnBind(Binder& node) override;
    void RefreshView();
    void SetBuffTips();
    void SetRefreshBtn();
    void OnLock(const AgentQualificationInfo& info);
    void OnUnLock(const AgentQualificationInfo& info);
    void OnReplaceBtnClick();
    void OnResetBtnClick();
    void OnClickBtnTips();

    Ref<UIHotImage> mSprPoster;
    Ref<TableView> mRows;
    Ref<StyledText> mLblBuffEffect;
    Ref<IconNumberButton> mBtnRefresh;
    EnumPlayerAgentType mAgentType{};
    SerialDisposable mItemCountChange;
};

class QualificationAttrPoolView : public UIAlertBody {
public:
    QualificationAttrPoolView() { SetAsset("playersystem/prefab/qualification/qualificationattrpoolview.assetbundle"); }
    static void Open(Callback<> onReset);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnConfirmBtnClick();
    void ResetQualification();
    bool CheckQualificationItemEnough() const;

    Ref<TableView> mRows;
    Ref<IconNumberButton> mBtnConfirm;
    Callback<> ResetQualificationSuccess;
};
