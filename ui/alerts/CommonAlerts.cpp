// The alerts that every feature opens with one call: these functions are declared in ui/core/UIManager.h.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/core/Slot.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/recruit/GetHeroView.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/RewardAlerts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/alerts/UIAlertNotice.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "ui/items/SimpleCard.h"
#include "ui/windows/RewardLists.h"
#include "ui/windows/UITimeWithDesAlert.h"

namespace {

using AlertButton = UIYesNoAlert::AlertButton;

// Weak, so it doesn't keep a closed offer alive; Lock then gives null. It lets a new offer replace
// one that is still open.
Slot<Weak<ConfirmDialogSimple>> goldOffer;

// Returns the whole alert, not just its body, which is in Content. Callers that need to hide the
// alert or attach something to it use this; the others take the body from it.
template <class BODY>
Ref<UICustomAlert<BODY>> OpenWindowOf(const AlertPlace& place = {}) {
    return UIManager::CreateCustomAlert<BODY>(place.Layer, place.IsFullScreen, place.Show);
}

// An empty caption stands for the standard one, so callers can leave it out and still get a
// localized text.
std::string TextOr(const std::string& text, const char* key) { return text.empty() ? Lang::GetString(key) : text; }

// Sets up an alert with the positive button alone. A question is one where something hangs on the
// answer; a plain message has nothing to refuse, so no refusal is offered there.
void SetConfirm(UIYesNoAlert& body, const std::string& content, const std::string& yesButtonText, bool isQuestion) {
    body.SetButtonText(AlertButton::Positive, TextOr(yesButtonText, "confirm"));
    body.SetButtonEnable(AlertButton::Nagetive, false);
    body.SetContentText(content);
    if (isQuestion) body.OfferRefusal();
}

// The box "don't ask again", and how its tick is stored. Without a key there is no box.
struct DontAskAgain {
    std::string key;
    // Plain function pointers can't capture anything, so the key is handed to both. That way one
    // pair serves every key.
    bool (*isTicked)(const std::string& key);
    void (*tick)(const std::string& key);
};

// Returns null if the box was ticked before, since then no alert is opened and the confirmation
// runs at once. Callers have to check the result before they use the body.
Ref<UIYesNoAlert> ConfirmUnlessTickedBefore(const DontAskAgain& box, const std::string& content, Callback<> whenConfirm,
                                            const std::string& yesButtonText, const AlertPlace& place) {
    const bool hasBox = !box.key.empty();
    // The empty key is ruled out first, so the store is never asked about it.
    if (hasBox && box.isTicked(box.key)) {
        whenConfirm();
        return nullptr;
    }
    Ref<UIYesNoAlert> body = UIManager::CreateAlert(place);
    // Whether there is a callback decides if this is a question or a plain message.
    SetConfirm(*body, content, yesButtonText, static_cast<bool>(whenConfirm));
    body->SetCheckbox(hasBox, false);
    // The body keeps this callback, so a counted reference to the body in it would form a cycle
    // and neither would be freed. The box is copied, because the caller's own is a local that is
    // gone by the time of the click.
    const auto onClicked = [body = body.Raw(), whenConfirm, hasBox, box](AlertButton button) {
        const bool isTicked = hasBox && body->GetCheckBoxValue();  // first, as the callback may close the alert
        // A tick counts only together with a confirmation. Who ticks the box and then refuses is
        // asked again next time.
        if (button != AlertButton::Positive) return;
        whenConfirm();
        // Uses the value read above and the copied key, so it no longer needs the body, which the
        // callback may have closed.
        if (isTicked) box.tick(box.key);
    };
    body->SetClickedCallBack({body, onClicked});
    return body;
}

}  // namespace

// ---- questions ----

Ref<UIYesNoAlert> UIManager::CreateAlert(const AlertPlace& place) { return OpenWindowOf<UIYesNoAlert>(place)->Content; }

// Gives back the whole alert, for callers that want more than the body; CreateConfirmAlert is the
// same with the body alone.
Ref<UICustomAlert<UIYesNoAlert>> UIManager::CreateCustomConfirmAlert(const std::string& content, Callback<> whenConfirm,
                                                                     const std::string& yesButtonText,
                                                                     const AlertPlace& place) {
    auto alert = OpenWindowOf<UIYesNoAlert>(place);
    SetConfirm(*alert->Content, content, yesButtonText, static_cast<bool>(whenConfirm));
    alert->Content->SetClickedCallBack([whenConfirm](AlertButton button) {
        // Any other button does nothing here. Callers that must learn of a refusal need
        // CreateCustomConfirmAndCancelAlert.
        if (button == AlertButton::Positive) whenConfirm();
    });
    return alert;
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAlert(const std::string& content, Callback<> whenConfirm,
                                                const std::string& yesButtonText, const AlertPlace& place) {
    return CreateCustomConfirmAlert(content, std::move(whenConfirm), yesButtonText, place)->Content;
}

// Passes just the text and leaves callback, caption and place to the defaults of the declaration.
void UIManager::CreateUnimplementedFunctionAlert(const std::string& content) { CreateConfirmAlert(content); }

void UIManager::CreateDestroyShieldTips(Callback<> callback) {
    // With the tip switched off in the tuning, the action goes ahead unasked. Otherwise it waits
    // for the confirmation, and a refusal drops it without a word to the caller.
    if (!Tuning().MixedInfo.DestroyShieldTip) return callback();
    CreateCustomConfirmAlert(Lang::GetString("101438"), std::move(callback));  // "This ends the shield of your city..."
}

// Unlike the alerts with one button, this keeps the negative one and gives it a caption, with its
// own standard text when none is passed.
Ref<UICustomAlert<UIYesNoAlert>> UIManager::CreateCustomConfirmAndCancelAlert(
    const std::string& content, Callback<> whenConfirm, Callback<> whenCancel, const std::string& yesButtonText,
    const std::string& noButtonText, const AlertPlace& place) {
    auto alert = OpenWindowOf<UIYesNoAlert>(place);
    UIYesNoAlert& body = *alert->Content;
    body.SetButtonText(AlertButton::Positive, TextOr(yesButtonText, "confirm"));
    body.SetButtonText(AlertButton::Nagetive, TextOr(noButtonText, "cancel_btn_label"));
    body.SetContentText(content);
    // Whatever isn't the positive button counts as a refusal, so each click that is reported runs
    // exactly one of the two callbacks.
    body.SetClickedCallBack([whenConfirm, whenCancel](AlertButton button) {
        if (button == AlertButton::Positive)
            whenConfirm();
        else
            whenCancel();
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
    // Flushed right away, so the tick doesn't wait for some later write.
    const auto tick = [](const std::string& key) {
        UserDefaultSecured::SetIntForKey(key, 1);
        UserDefaultSecured::Flush();
    };
    // A stored value of 1 or more counts as ticked. Alerts with the same key share their tick, so
    // a key should belong to one question.
    const DontAskAgain forEver{dontAskMeAgainSaveKey,
                               [](const std::string& key) { return UserDefaultSecured::GetIntForKey(key) >= 1; }, tick};
    return ConfirmUnlessTickedBefore(forEver, content, std::move(whenConfirm), yesButtonText, place);
}

Ref<UIYesNoAlert> UIManager::CreateConfirmAlertWithCheckBoxDaily(const std::string& dontAskMeAgainSaveKey,
                                                                 const std::string& content, Callback<> whenConfirm,
                                                                 const std::string& yesButtonText,
                                                                 const AlertPlace& place) {
    // The prefix keeps this tick apart from the permanent one: the key "shop" is stored as
    // "Daily_shop". An empty key has to stay empty, because "Daily_" alone would pass for a real
    // key and bring up the box.
    const DontAskAgain today{dontAskMeAgainSaveKey.empty() ? "" : "Daily_" + dontAskMeAgainSaveKey, &WasToday,
                             &KeepAsToday};
    Ref<UIYesNoAlert> body = ConfirmUnlessTickedBefore(today, content, std::move(whenConfirm), yesButtonText, place);
    // The body is null when the box was already ticked today; the confirmation has then run. The
    // box gets its own caption here to say that the tick lasts for today.
    if (body) body->SetCheckBoxDesc(Lang::GetString("today_not_show"));
    return body;
}

// ---- tips, times and prices ----

Ref<CommonObjectTipView> UIManager::CreateSimpleCardAlert(const std::string& title, const std::string& description) {
    Ref<CommonObjectTipView> body = OpenAlert<CommonObjectTipView>();
    body->ShowView(title, description);
    return body;
}

// Differs from the overload above by the picture, a card that is put in at the body's icon node.
// It returns the whole alert, while the other returns the body.
Ref<UICustomAlert<CommonObjectTipView>> UIManager::CreateSimpleCardAlert(const std::string& title,
                                                                         const std::string& description,
                                                                         const std::string& imageName,
                                                                         bool hideCardBG) {
    auto alert = OpenWindowOf<CommonObjectTipView>();
    alert->Content->ShowView(title, description);
    auto card = alert->Content->AddSubitemToNode<SimpleCard>(alert->Content->IconNode());
    card->SetCardIconByImageName(imageName);
    // Leaves the bare picture, without the card's background.
    if (hideCardBG) card->HideBG();
    return alert;
}

Ref<UICustomAlert<UITimeWithDesAlert>> UIManager::CreateCustomTimeAlert(
    const std::string& content, const std::string& timeDesc, int32_t leftTime, Callback<> whenConfirm,
    Callback<> whenCancel, const std::string& yesButtonText, const std::string& noButtonText, const AlertPlace& place) {
    auto alert = OpenWindowOf<UITimeWithDesAlert>(place);
    // The captions are passed on as they come, without the standard texts that TextOr puts in for
    // the other questions. What an empty one means is up to the body.
    alert->Content->SetConfirmButton(yesButtonText, std::move(whenConfirm));
    alert->Content->SetCancelButton(noButtonText, std::move(whenCancel));
    alert->Content->ShowView(content, timeDesc, leftTime);
    return alert;
}

// The price is shown in gold unless a caller names another sprite, for which there is the overload
// below.
Ref<CurrencyConfirmAlert> UIManager::CreateCurrencyConfirmAlert(const std::string& content, const std::string& btnName,
                                                                int32_t value, Callback<> onClickConfirmBtn) {
    return CreateCurrencyConfirmAlert(content, btnName, value, std::move(onClickConfirmBtn),
                                      IconSpriteName(IconType::Gold));
}

Ref<CurrencyConfirmAlert> UIManager::CreateCurrencyConfirmAlert(const std::string& content, const std::string& btnName,
                                                                int32_t value, Callback<> onClickConfirmBtn,
                                                                const std::string& spriteName) {
    Ref<CurrencyConfirmAlert> body = OpenAlert<CurrencyConfirmAlert>();
    body->ShowAlert(content, btnName, value, spriteName);
    // This assigns the handler and doesn't add one, so the alert has a single callback, and a
    // later assignment would replace it.
    body->OnClickConfirmBtn = std::move(onClickConfirmBtn);
    return body;
}

// ---- rewards ----

Ref<UIRewardListAlert> UIManager::CreateRewardListAlert(const std::string& content, const std::string& btnName,
                                                        const std::vector<Ref<ItemPresenterInfo>>& itemList,
                                                        Callback<> onClickConfirmBtn, int32_t btnValue,
                                                        const std::string& spriteName, bool forceShowNum) {
    Ref<UIRewardListAlert> body = OpenAlert<UIRewardListAlert>();
    body->ShowAlert(content, btnName, itemList, std::move(onClickConfirmBtn), btnValue, spriteName, forceShowNum);
    return body;
}

Ref<UIRewardShowAlert> UIManager::CreateRewardShowAlert(const std::string& content, const std::string& btnStr,
                                                        const std::vector<Ref<ItemPresenterInfo>>& itemInfoList,
                                                        Callback<> callBack) {
    Ref<UIRewardShowAlert> body = OpenAlert<UIRewardShowAlert>();
    body->ShowView(content, btnStr, itemInfoList, std::move(callBack));
    return body;
}

Ref<UIGetRewardsAlert> UIManager::CreateGetRewardListAlert(const std::vector<Ref<ItemPresenterInfo>>& itemList) {
    // A new hero among them is shown first. If the list accompanied the hero's view, it would close with it.
    const Ptr<GetHeroView> hero = TryGetTopViewAsType<GetHeroView>();
    // Only the top view is looked at, so a hero's view that lies under another one doesn't delay
    // the list. Without a hero, the list goes along with the page that is on top.
    const auto alert = CreateAccompanyAlert<UIGetRewardsAlert>(hero ? nullptr : GetTopActionBarView());
    alert->Content->SetRewardList(itemList);
    if (hero) {
        // The alert is built now and merely hidden, so the caller gets a filled body at once in
        // both cases. It appears when the hero's view closes.
        alert->Hide();
        hero->OnViewClosed.AddListener({alert, &UIAlertView::Show});
    }
    return alert->Content;
}

// ---- notices and offers ----

Ref<CommonBuyItemSpaceView> UIManager::CreateBuyItemSpacAlert(const std::string& title, const std::string& content) {
    Ref<CommonBuyItemSpaceView> body = OpenAlert<CommonBuyItemSpaceView>();
    body->ShowView(title, content);
    return body;
}

void UIManager::ShowNoticeAlert(const std::string& content, const std::string& bottomTip, ViewLayer layer) {
    // Accompanies no view, so it isn't tied to the page that is open at the moment.
    Ref<UIAlertNotice> body = CreateAccompanyAlert<UIAlertNotice>(nullptr, layer)->Content;
    body->SetContentText(content);
    // An empty tip leaves the body as it is, without a call for it.
    if (!bottomTip.empty()) body->SetBottomTip(bottomTip);
}

// A third string chooses this overload; with a layer or nothing in its place, the second string is
// taken as the bottom tip instead.
void UIManager::ShowNoticeAlert(const std::string& content, const std::string& ratioTip, const std::string& faqId,
                                ViewLayer layer) {
    Ref<UIAlertNotice> body = CreateAccompanyAlert<UIAlertNotice>(nullptr, layer)->Content;
    body->SetContentText(content);
    body->SetRatioTip(ratioTip, faqId);
}

void UIManager::ShowGoldRechargeShopView(Callback<> callBack, bool backToMain) {
    // Runs when the offer is accepted, not when it is made, so both values are captured by copy.
    const auto open = [callBack, backToMain] {
        // Goes back first, so that the shop is opened after the change of view and not before it.
        if (backToMain) BackToUIMain();
        // Looked up at the click, since the offer may still be open when the systems are gone.
        // Then no shop is shown, but the callback below runs all the same.
        if (Ptr<IAPSystem> shop = HasSystems() ? Systems().IAP() : nullptr) shop->ShowIAPShopViewOfGoldRecharge();
        callBack();
    };
    // A refused request offers it, and its sender may do so, too.
    if (const Ref<ConfirmDialogSimple> earlierOffer = goldOffer->Lock()) earlierOffer->CloseContainer();
    const Ref<ConfirmDialogSimple> offer = OpenAlert<ConfirmDialogSimple>();
    // "Not enough gold", "You don't have enough gold. Would you like to...", "Get gold"
    offer->ShowView(Lang::GetString("E100001"), Lang::GetString("104912"), Lang::GetString("101221"), open);
    // Remembered for the next call, which closes this offer if it is still open then.
    goldOffer.Get() = offer;
}
