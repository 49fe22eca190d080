// The alerts that every feature opens with one call.

#include "app/localization/Lang.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace {

using AlertButton = UIYesNoAlert::AlertButton;

template <class BODY>
Ref<UICustomAlert<BODY>> OpenAlert(const AlertPlace& place = {}) {
    return UIManager::Instance().CreateCustomAlert<BODY>(place.Layer, place.IsFullScreen, place.Owner, place.Show);
}

std::string TextOr(const std::string& text, const char* key) { return text.empty() ? Lang::GetString(key) : text; }

void SetConfirm(UIYesNoAlert& body, const std::string& content, const std::string& yesButtonText) {
    body.SetButtonText(AlertButton::Positive, TextOr(yesButtonText, "confirm"));
    body.SetButtonEnable(AlertButton::Nagetive, false);
    body.SetContentText(content);
}

// What spares the player a question: a stored number, and when it still holds.
struct Spared {
    std::string key;
    bool (*holds)(int32_t stored);
    int32_t (*now)();
};

Ref<UIYesNoAlert> ConfirmUnlessSpared(const Spared& spared, const std::string& content, Callback<> whenConfirm,
                                      const std::string& yesButtonText, const AlertPlace& place) {
    if (!spared.key.empty() && spared.holds(UserDefaultSecured::GetIntForKey(spared.key))) {
        whenConfirm();
        return nullptr;
    }
    Ref<UIYesNoAlert> body = UIManager::CreateAlert(place);
    SetConfirm(*body, content, yesButtonText);
    body->SetCheckbox(!spared.key.empty(), false);
    body->SetClickedCallBack({body, [body = body.Raw(), whenConfirm, spared](AlertButton button) {
                                  bool isTicked = !spared.key.empty() && body->GetCheckBoxValue();
                                  if (button != AlertButton::Positive) return;
                                  whenConfirm();
                                  if (!isTicked) return;
                                  UserDefaultSecured::SetIntForKey(spared.key, spared.now());
                                  UserDefaultSecured::Flush();
                              }});
    return body;
}

}  // namespace

Ref<UIYesNoAlert> UIManager::CreateAlert(const AlertPlace& place) { return OpenAlert<UIYesNoAlert>(place)->Content; }

Ref<UICustomAlert<UIYesNoAlert>> UIManager::CreateCustomConfirmAlert(const std::string& content, Callback<> whenConfirm,
                                                                     const std::string& yesButtonText,
                                                                     const AlertPlace& place) {
    auto alert = OpenAlert<UIYesNoAlert>(place);
    SetConfirm(*alert->Content, content, yesButtonText);
    alert->Content->SetClickedCallBack([whenConfirm](AlertButton button) {
        if (button == AlertButton::Positive) whenConfirm();
    });
    return alert;
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAlert(const std::string& content, Callback<> whenConfirm,
                                                const std::string& yesButtonText, const AlertPlace& place) {
    return CreateCustomConfirmAlert(content, std::move(whenConfirm), yesButtonText, place)->Content;
}

void UIManager::CreateUnimplementedFunctionAlert(const std::string& content) { CreateConfirmAlert(content); }

Ref<UICustomAlert<UIYesNoAlert>> UIManager::CreateCustomConfirmAndCancelAlert(
    const std::string& content, Callback<> whenConfirm, Callback<> whenCancel, const std::string& yesButtonText,
    const std::string& noButtonText, const AlertPlace& place) {
    auto alert = OpenAlert<UIYesNoAlert>(place);
    UIYesNoAlert& body = *alert->Content;
    body.SetButtonText(AlertButton::Positive, TextOr(yesButtonText, "confirm"));
    body.SetButtonText(AlertButton::Nagetive, TextOr(noButtonText, "cancel_btn_label"));
    body.SetContentText(content);
    body.SetClickedCallBack([whenConfirm, whenCancel](AlertButton button) {
        button == AlertButton::Positive ? whenConfirm() : whenCancel();
    });
    return alert;
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAndCancelAlert(const std::string& content, Callback<> whenConfirm,
                                                         Callback<> whenCancel, const std::string& yesButtonText,
                                                         const std::string& noButtonText, const AlertPlace& place) {
    return CreateCustomConfirmAndCancelAlert(content, std::move(whenConfirm), std::move(whenCancel), yesButtonText,
                                             noButtonText, place)
        ->Content;
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAlertWithCheckBox(const std::string& dontAskMeAgainSaveKey,
                                                            const std::string& content, Callback<> whenConfirm,
                                                            const std::string& yesButtonText, const AlertPlace& place) {
    Spared forEver{dontAskMeAgainSaveKey, [](int32_t stored) { return stored >= 1; }, [] { return 1; }};
    return ConfirmUnlessSpared(forEver, content, std::move(whenConfirm), yesButtonText, place);
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAlertWithCheckBoxDaily(const std::string& dontAskMeAgainSaveKey,
                                                                 const std::string& content, Callback<> whenConfirm,
                                                                 const std::string& yesButtonText,
                                                                 const AlertPlace& place) {
    Spared today{dontAskMeAgainSaveKey.empty() ? "" : "Daily_" + dontAskMeAgainSaveKey,
                 [](int32_t stored) { return stored != 0 && TimeHelper::IsTheSameDay_WorldTime(stored); },
                 [] { return TimeHelper::GetWorldTimestampInSec(); }};
    Ref<UIYesNoAlert> body = ConfirmUnlessSpared(today, content, std::move(whenConfirm), yesButtonText, place);
    if (body) body->SetCheckBoxDesc(Lang::GetString("today_not_show"));
    return body;
}

Ref<CommonObjectTipView> UIManager::CreateSimpleCardAlert(const std::string& title, const std::string& description) {
    auto alert = OpenAlert<CommonObjectTipView>();
    alert->Content->ShowView(title, description);
    return alert->Content;
}
