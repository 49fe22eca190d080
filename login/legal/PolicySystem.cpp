/*
 * Holds back an action until the player has accepted the rule that goes with it, and remembers his
 * answers as one JSON text per player. ShowIosRuleFirstConfirm is the way in: it runs the action
 * at once if the rule is accepted, or else opens IOSRuleConfirmDialog and runs it after the answer
 * is stored.
 */
#include "login/legal/PolicySystem.h"

#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/legal/ConsentAlert.h"
#include "ui/style/StyledButton.h"

namespace {

constexpr const char* storeKey = "IosRuleFirstConfirm_";
// The position is the enum's value and the index into mAccepted. Renaming an entry loses the
// answers stored under the old name.
constexpr const char* names[] = {"HeadProtrait", "Nickname", "Alliance", "Chat"};  // in the stored text

}  // namespace

void IosRuleController::LoadOnce() {
    if (std::exchange(mIsLoaded, true)) return;
    const std::string stored = UserDefaultSecured::GetStringForKeyWithUserId(storeKey);
    if (stored.empty()) return;
    const JsonValue model = JsonValue::Parse(stored);
    // Damaged: the player is asked again.
    if (model.IsNull())
        Log::Error("IosRuleFirstConfirm stored exception, storeStr = {0}, storeKey = {1}", stored, storeKey);
    for (size_t i = 0; i < std::size(names); ++i) mAccepted[i] = model[names[i]].ToBool();
}

bool IosRuleController::IsHandle(EnumIosRuleFirstConfirm type) {
    LoadOnce();
    const auto index = static_cast<size_t>(type);
    // A type beyond the table counts as accepted, so ShowIosRuleFirstConfirm doesn't get as far as
    // Accept, which writes without a check of its own.
    return index >= std::size(mAccepted) || mAccepted[index];
}

void IosRuleController::Accept(EnumIosRuleFirstConfirm type) {
    // LoadOnce must have run, as it has through IsHandle: the whole text is written anew, and
    // answers not loaded would be stored as false.
    mAccepted[static_cast<size_t>(type)] = true;
    JsonValue model;
    for (size_t i = 0; i < std::size(names); ++i) model.Set(names[i], mAccepted[i]);
    UserDefaultSecured::SetStringForKeyWithUserId(storeKey, model.Text());
    UserDefaultSecured::Flush();
}

void IosRuleController::ShowIosRuleFirstConfirm(EnumIosRuleFirstConfirm type, Callback<> comfirmCallBack) {
    if (IsHandle(type)) return comfirmCallBack();
    const auto onAccepted = [this, type, comfirmCallBack] {
        Accept(type);
        comfirmCallBack();
    };
    OpenConsentAlert<IOSRuleConfirmDialog>(ViewLayer::Popup)->OnAccepted = {this, onAccepted};
}

void IOSRuleConfirmDialog::OnBind(Binder& node) {
    node("mContent/mPanelConfirm/CCNode/CCSprite", &IOSRuleConfirmDialog::OnTick);
    node("mContent/mPanelConfirm/CCNode/CCSprite/mSprSelect", mTick);
    node("mContent/mBtnConfirm", mConfirmButton, &IOSRuleConfirmDialog::OnConfirm);
}

void IOSRuleConfirmDialog::OnInitializeComponent() { ShowTick(); }

void IOSRuleConfirmDialog::OnTick() {
    mIsTicked = !mIsTicked;
    ShowTick();
}

void IOSRuleConfirmDialog::ShowTick() {
    mTick->SetActive(mIsTicked);
    // Without the tick the button is locked, and OnConfirm tests the tick once more.
    mConfirmButton->SetInteractable(mIsTicked);
}

void IOSRuleConfirmDialog::OnConfirm() {
    if (!mIsTicked) return;
    OnAccepted();
    CloseContainer();
}
