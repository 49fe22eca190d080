/*
 * Shows one window in two roles, chosen by a switch in the configuration: either the player types
 * a migration code and confirms the move, or the window fetches a code and shows it. The texts,
 * the input field and the button all follow TakesCode.
 */
#include "settings/account/MigrateView.h"

#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

void MigrateView::Open() { OpenAlert<MigrateView>(); }

void MigrateView::OnBind(Binder& node) {
    node("mInputField", mInputField)("tip_desc_lb", mDescription);
    node("getMigrateCodeBtn", mButton, &MigrateView::OnClickBtn);
}

bool MigrateView::TakesCode() const { return Tuning().Switch.ItemSwitch.MigrateCodeUseSwitch; }

void MigrateView::OnInitializeComponent() {
    // "Type the code that the other device has shown.", "Note this code. On the other device it opens..."
    mDescription->SetText(Lang::GetString(TakesCode() ? "account_migrate_desc2" : "account_migrate_desc1"));
    mButton->SetButtonText(Lang::GetString(TakesCode() ? "migrate_account" : "105690"));  // "Close"
    mInputField->SetInteractable(TakesCode());
    // A code is fetched only for showing, and only if the session has a migration status other
    // than None.
    if (TakesCode() || Systems().Session()->LoginSessioner().MigrateStatus == MigrateStatusCode::None) return;
    const auto show = [this](const std::string& code) {
        // An empty answer leaves the field as it is.
        if (!code.empty()) mInputField->SetText(code);
    };
    Systems().Setting()->AccountBindHandler.GetMigrateCode({this, show});
}

void MigrateView::OnClickBtn() {
    // Where the code is only shown, the button does nothing but close.
    if (!TakesCode()) return CloseAlert();
    const std::string code = mInputField->GetText();
    if (code.empty()) return ToastOf("empty_migrate_code");
    // Holds a copy of the code and not the window, so the confirmation doesn't depend on the input
    // field any more.
    const auto move = [code] { Systems().Setting()->AccountBindHandler.DoAccountMigrate(code); };
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("migrate_account_confirm"), move);
}
