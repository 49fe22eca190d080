#pragma once
// A view that shows the shared top bar. It owns the description of the bar, answers its buttons, and keeps the alerts
// that were opened over it: they hide, come back and close with it.

#include "ui/bars/UIActionProvider.h"
#include "ui/core/UIView.h"

class UIAlertView;

// The player left a view by its back button or the back key.
struct ActionBarBaseViewClose_Message {};

class UIActionBarBaseView : public UIView {
public:
    void OnMade() override { OnCreateProvider(); }
    ViewStack Stack() const override { return ViewStack::ActionBar; }

    Ref<UIActionProvider> ActionProvider;

    void AddAccompanyingAlert(Ref<UIAlertView> alert);
    size_t GetAccompanyingAlertCount() const { return Alerts().size(); }

    void OnResume() override;
    bool OnKeyBack() override;
    void OnUnloaded() override;

    // ---- the bar's buttons ----
    virtual void OnCLickedBackItem() { OnKeyBack(); }
    virtual void OnCLickedCloseItem() { Close(); }
    virtual void OnCLickedSettingItem() {}
    virtual void OnCLickedResetItem() {}
    virtual void OnCLickedHelpItem() {}
    virtual void OnClickedMore() {}
    virtual void OnClickedStageReward() {}
    virtual void OnClickDecomposeItem() {}
    virtual void OnClickEditItem() {}
    virtual void OnClickedShowGoogleSocialItem();

protected:
    virtual void OnCreateProvider() { ActionProvider = Make<UIActionProvider>(); }
    void SetActionBar(EProviderType type, const std::string& title = "");  // one of the presets
    void OnShow() override;
    void OnHide() override;

private:
    RefList<UIAlertView> Alerts() const;  // those that are still open

    RefList<UIAlertView> mAccompanyingAlerts;
};
