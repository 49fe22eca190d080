/*
 * Opens, hands over and closes the windows of the publisher's accounts, with at most one instance
 * open at a time. Open stores the instance and fills in its data, then InitOpenView chooses the
 * first window. A finished login reaches the listener through GALRBackToGame. Close and Destroy
 * both end in Clear, at once or after the fade-out, and there the listener hears of the end last.
 */
#include "settings/account/glacier/InternalManager.h"

#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "settings/account/glacier/FirstBeginView.h"
#include "settings/account/glacier/LoginViews.h"
#include "settings/account/glacier/LogoutViews.h"
#include "settings/account/glacier/SettingViews.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace {

Slot<AccountInitializationInfo> initializationInfo;
Slot<Ref<GlacierAccount::InternalManager>> instance;

}  // namespace

namespace AccountManager {

void SetInitializationInfo(const AccountInitializationInfo& info) { *initializationInfo = info; }

// A missing listener becomes a plain AccountListener, so the calls on it need no null check.
void Start(const AccountOpenData& data, const Ref<AccountListener>& listener) {
    Close();
    GlacierAccount::InternalManager::Open(*initializationInfo, data, listener ? listener : Make<AccountListener>());
}

bool IsOpen() { return instance.IsFilled() && *instance; }

// Ends without a fade. The listener is exchanged first, so the former one doesn't hear OnDestory.
void Close() {
    if (!IsOpen()) return;
    (*instance)->Listener = Make<AccountListener>();
    (*instance)->Clear();
}

void LogInformation(const AccountLogInformation& information) {
    GlacierAccount::AccountMessageHelper::LogInformation(initializationInfo->HostUrl, information);
}

}  // namespace AccountManager

namespace GlacierAccount {

std::vector<AccountHasBindInfo> AccountTempData::Games() const {
    std::vector<AccountHasBindInfo> games = AccountHasBindInfos;
    std::erase_if(games, [](const AccountHasBindInfo& each) { return !each.IsGame(); });
    return games;
}

std::string AccountInText(const std::string& account) { return "<color=#3B85F8>" + AsTyped(account) + "</color>"; }

Ptr<InternalManager> InternalManager::Instance() { return *instance; }

void InternalManager::Open(const AccountInitializationInfo& info, const AccountOpenData& data,
                           const Ref<AccountListener>& listener) {
    const Ref<InternalManager> opened = Make<InternalManager>();
    *instance = opened;
    // All of this must be in place before InitOpenView, which reads the operation, the uuid and
    // the local accounts.
    opened->SettingInfo = {info, data};
    opened->Listener = listener;
    opened->LocalAccountManager.InitLocalAccountList();
    opened->UIManager = UIItem::Create<GAUIManager>(::UIManager::GetRectTransformOfLayer(ViewLayer::Account));
    opened->InitOpenView();
}

void InternalManager::InitOpenView() {
    using enum EnumGAOpenOperation;
    // The order counts: a first login gets the guide, settings without a uuid fall through to the
    // start window, and a switch without remembered accounts goes to the login page.
    const EnumGAOpenOperation operation = SettingInfo.OpenOperation;
    if (operation == LoginAccount && !UserDefaultSecured::GetBoolForKey(firstLoginKey))
        UIManager->CreateBaseView<GAFirstBeginView>();
    else if (operation == SettingAccount && !SettingInfo.AccountUuid.empty())
        UIManager->CreateBaseView<GASettingView>()->SetSettingViewInfo();
    else if (operation == SwitchAccount && LocalAccountManager.LocalAccountList().empty())
        UIManager->CreateBaseView<GALoginView>()->SetLoginListener();
    else if (operation == SwitchAccount)
        UIManager->CreateBaseView<GASettingView>()->SetSwitchViewInfo();
    else if (operation == CancelLogoutAccount)
        UIManager->CreateBaseView<GALogoutPopupTipsView>();
    else
        UIManager->CreateBaseView<GALoginMainView>();
}

void InternalManager::GALRBackToGame() {
    // The windows still exist while they fade, so a second call must not report the login again.
    if (mIsHandedOver) return;
    mIsHandedOver = true;
    if (SettingInfo.OpenOperation == EnumGAOpenOperation::LoginAccount)
        Listener->OnLoginAccount(/*success=*/true, SettingInfo.AccountUuid, SettingInfo.AccountName);
    if (SettingInfo.OpenOperation == EnumGAOpenOperation::SwitchAccount)
        Listener->OnSwitchAccount(/*success=*/true, SettingInfo.AccountUuid, SettingInfo.AccountName);
    Destroy();
}

void InternalManager::Destroy() {
    // A second call during the fade gets false and clears at once.
    if (!UIManager->PlayFadeOut({this, &InternalManager::Clear})) Clear();
}

void InternalManager::Clear() {
    // The slot may hold the last reference, so this one keeps the object alive to the end.
    const Ref<InternalManager> held = this;
    // A fade that ends late may find the slot empty or filled with a newer instance, which it must
    // leave alone.
    if (*instance != held) return;
    *instance = nullptr;
    UIManager->Destroy();
    GetCounter()->SetDestroyed();  // late answers are dropped
    // The slot is empty by now, so IsOpen already says no when the listener is called.
    Listener->OnDestory();
}

}  // namespace GlacierAccount
