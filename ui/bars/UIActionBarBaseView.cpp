#include "ui/bars/UIActionBarBaseView.h"

#include "app/platform/GooglePlayImpl.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/bars/ActionBarViewsLayer.h"
#include "ui/core/UIManager.h"

void UIActionBarBaseView::OnResume() { UIManager::ActionBarViewMgr().SetViewProvider(ActionProvider); }

void UIActionBarBaseView::SetActionBar(EProviderType type, const std::string& title) {
    if (!ActionProvider) ActionProvider = Make<UIActionProvider>();
    ActionProvider->SetType(type, *this);
    if (!title.empty()) ActionProvider->SetTitle(title);
}

void UIActionBarBaseView::OnShow() {
    UIView::OnShow();
    for (const Ref<UIAlertView>& alert : Alerts()) alert->Show();
    // So far no template has one: the pages that need other bars than the usual ones set them by code.
    if (Ptr<SafeBound> wanted = Root()->Get<SafeBound>()) ActionProvider->SetShowSafeBound(wanted->SafeBoundMode);
}

void UIActionBarBaseView::OnHide() {
    UIView::OnHide();
    for (const Ref<UIAlertView>& alert : Alerts()) alert->Hide();
}

bool UIActionBarBaseView::OnKeyBack() {
    UIView::OnKeyBack();
    MessageBroker::Publish(ActionBarBaseViewClose_Message());  // only tests listen to it so far
    return true;
}

void UIActionBarBaseView::OnUnloaded() {
    UIView::OnUnloaded();
    for (const Ref<UIAlertView>& alert : Alerts()) alert->Close();
    mAccompanyingAlerts.clear();
}

void UIActionBarBaseView::OnClickedShowGoogleSocialItem() { GooglePlayImpl::ShowAchievementsUI(); }

// ---- alerts ----

void UIActionBarBaseView::AddAccompanyingAlert(Ref<UIAlertView> alert) {
    mAccompanyingAlerts = Alerts();
    mAccompanyingAlerts.push_back(std::move(alert));
}

// Leaves out questions, which stay open whatever is closed.
RefList<UIAlertView> UIActionBarBaseView::Alerts() const {
    RefList<UIAlertView> open;
    for (const Ref<UIAlertView>& alert : mAccompanyingAlerts)
        if (alert && !alert->WaitsForAnswer()) open.push_back(alert);
    return open;
}
