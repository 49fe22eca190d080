/*
 * Pairs a list that redraws itself after each answered command with an alert that shows the
 * possible effects and the price; the alert reports back through a callback.
 */
#pragma once
// The page of a profession's qualifications, and the window that resets them.

#include "player/profession/AgentQualificationController.h"
#include "ui/alerts/UIAlertBody.h"

class ItemPriceButton;

class QualificationView : public UIItem {
public:
    void RequestQualificationPanelData();  // unless they are known

private:
    void OnBind(Binder& node) override;
    void RefreshView();
    void ShowBonus();
    void OnLock(const AgentQualificationInfo& info);
    void OnUnLock(const AgentQualificationInfo& info);
    void OnClickReplace();
    void OnClickReset();
    void OnClickTips();

    Ref<UIHotImage> mPoster;
    Ref<TableView> mRows;
    Ref<StyledText> mBuffEffect;
    Ref<ItemPriceButton> mResetButton;
    // The profession last asked for. When the current one differs, the data is requested again.
    EnumPlayerAgentType mAgentType{};
};

class QualificationAttrPoolView : public UIAlertBody {
public:
    static void Open(Callback<> onReset);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickConfirm();
    void ResetQualification();

    Ref<TableView> mRows;
    Ref<ItemPriceButton> mConfirmButton;
    // Copied into the reply handler, so it doesn't depend on this member at that time.
    Callback<> mOnReset;
};
