/*
 * Keeps one list of bindings, with at most one entry for each platform, and all queries search
 * that list. Loading fills it with entries that have no account, chosen by the build's channel.
 * ParseInitData then writes in the ids that the server knows, and UpdateBindData changes a single
 * entry later on. The lesson runs beside this: entering home starts a ticker of one second, which
 * counts the time without popups and looks at the list again before it starts the guide section.
 */
#include "settings/account/AccountBindDataProvider.h"

#include <algorithm>

#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/config/DataConfigModel.h"
#include "progression/tutorial/GuideSystem.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "ui/core/UIManager.h"

namespace {

using Platform = EnumBindPlatform;

constexpr const char* bindingGuideKey = "PlayerBindAccountGuide";
constexpr int32_t quietSecondsBeforeGuide = 600;
constexpr int32_t guideCityLevel = 5;

// The game's own Chinese builds, as long as they play on the Chinese servers.
bool IsChineseBuild() { return PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal() || PublishHelper::IsKEL_Android_CN(); }

bool IsAtHome() { return Scenes().CurrentSceneType() == SceneType::Home; }

}  // namespace

void AccountBindDataProvider::OnLoaded() {
    InitUsablePlatforms();
    Systems().Scene()->AddSceneStateAction(SceneType::Home, SceneStateType::PostEnter,
                                           {this, &AccountBindDataProvider::StartGuideBindAccount});
}

// ---- what is offered ----

void AccountBindDataProvider::InitUsablePlatforms() {
    using namespace PublishHelper;
    // The calls append, so their order is the order of GetUsableBindPlatformList.
    TryAddBindData(Platform::Glacier);
    if (!IsKEL_CN() && !IsChineseBuild()) TryAddBindData(Platform::FaceBook);
    if (CanBindGooglePlay())
        TryAddBindData(Platform::GooglePlay);
    else if (IsKEL_IOS_CN() && IsCovertKEL_IOS_CN2Global())
        TryAddBindData(Platform::AppStore);
    // Only the first branch that fits counts, so a build gets the regional platforms of one branch
    // at most.
    if (IsIOSCN_AndUnConnect_IOSGlobal()) {
        TryAddBindData(Platform::WeiXin);
    } else if (IsKEL_CN() || IsKEL_Android_CN()) {
        TryAddBindData(Platform::WeiBo);
        TryAddBindData(Platform::WeiXin);
    } else if (IsJapanChannelAndGloablJPLang()) {
        TryAddBindData(Platform::Twitter);
        TryAddBindData(Platform::Line);
    } else if (IsGooglePlay() && LocalizationService::Instance().IsRussian()) {
        TryAddBindData(Platform::VK_RU);
    }
}

Ptr<AccountBindData> AccountBindDataProvider::GetBindData(EnumBindPlatform platform) const {
    const auto found = std::ranges::find(mBindings, platform, [](const auto& each) { return each->Platform; });
    return found == mBindings.end() ? nullptr : Ptr<AccountBindData>(*found);
}

bool AccountBindDataProvider::IsBoundAccount() const {
    return std::ranges::any_of(mBindings, [](const auto& each) { return each->IsBound(); });
}

bool AccountBindDataProvider::IsBound(EnumBindPlatform platform) const {
    const Ptr<AccountBindData> account = GetBindData(platform);
    return account && account->IsBound();
}

// An entry that is replaced keeps its position in the list.
void AccountBindDataProvider::AddBindData(const Ref<AccountBindData>& account) {
    const auto found = std::ranges::find(mBindings, account->Platform, [](const auto& each) { return each->Platform; });
    if (found == mBindings.end())
        mBindings.push_back(account);
    else
        *found = account;
}

// An entry that exists stays untouched, with its account, so ParseInitData can offer a platform
// again without losing anything.
void AccountBindDataProvider::TryAddBindData(EnumBindPlatform platform) {
    if (!GetBindData(platform)) mBindings.push_back(Make<AccountBindData>(platform));
}

void AccountBindDataProvider::RemoveBindData(EnumBindPlatform platform) {
    std::erase_if(mBindings, [&](const auto& each) { return each->Platform == platform; });
}

void AccountBindDataProvider::UpdateBindData(const AccountBindData& bound) {
    // Makes sure that the entry exists, which is why the pointer below needs no check.
    TryAddBindData(bound.Platform);
    const Ptr<AccountBindData> account = GetBindData(bound.Platform);
    // The id is taken over in any case, the name only from a bound account: the old name outlasts
    // an update without one.
    if (bound.IsBound()) account->PlatformUserName = bound.PlatformUserName;
    account->PlatformUserId.SetValue(bound.PlatformUserId.Value());
    account->SavePlatformUserName2Local();
}

// Can fall below zero: with a limit of 3 and 4 games begun it gives -1, so callers should test for
// less than 1. Until ParseInitData has run, the count is 0 and the whole limit seems free.
int32_t AccountBindDataProvider::GetRemainCreateAccountNum() const {
    return Tuning().Account.maxGameCnt - NowGameAccountCount;
}

// ---- what the server knows ----

void AccountBindDataProvider::ParseInitData(const SFSObject& data) {
    const SFSObject user = data.GetSFSObject("user");
    // Without user data the ids known so far stay, because this comes before they are cleared.
    if (!user) return;
    // Both may have changed since OnLoaded: a refused login can return the game to the Chinese servers.
    if (IsChineseBuild() || PublishHelper::IsKEL_CN_LEGAL()) TryAddBindData(Platform::WeiXin);
    NowGameAccountCount = user.EnsureGetInt("deviceBindTimes");
    // After a short loss of the line: an account may have been unbound, and the reply lost.
    for (const Ref<AccountBindData>& account : mBindings) account->PlatformUserId.SetValue("");
    ParseBindInfo(user);
}

void AccountBindDataProvider::ParseBindInfo(const SFSObject& user) {
    const auto text = [&](const char* key) { return user.EnsureGetUtfString(key); };
    SetAccount(Platform::GooglePlay, text("googlePlay"), text("googleAccountName"));
    SetAccount(Platform::AppStore, text("appStoreId"), "");
    SetAccount(Platform::FaceBook, text("facebook"), text("facebookAccountName"));
    // These entries carry no names, so SetAccount falls back on the name that UpdateBindData saved
    // on this device.
    for (const SFSObject& each : user.GetSFSArray("bindInfo").Objects()) {
        const EnumBindPlatform platform = BindAccountSpec::GetBindPlatform(each.EnsureGetUtfString("bindPf"));
        SetAccount(platform, each.EnsureGetUtfString("bindId"), "");
    }
}

// Does nothing for platforms that this build doesn't offer.
void AccountBindDataProvider::SetAccount(EnumBindPlatform platform, const std::string& userId,
                                         const std::string& userName) {
    const Ptr<AccountBindData> account = GetBindData(platform);
    // An empty id is skipped, not stored. It therefore can't undo a binding, and ParseInitData has
    // to clear all ids first.
    if (!account || userId.empty()) return;
    account->PlatformUserId.SetValue(userId);
    account->PlatformUserName = userName.empty() ? account->GetPlatformUserNameInLocal() : userName;
}

// ---- the lesson ----

bool AccountBindDataProvider::CanGuide() const {
    return BaseLevel() >= guideCityLevel && !PublishHelper::IsChinaChannel() && !IsBoundAccount() &&
           !HasGuideBindAccount();
}

bool AccountBindDataProvider::HasGuideBindAccount() {
    return !UserDefaultSecured::GetStringForKeyWithUserId(bindingGuideKey).empty();
}

void AccountBindDataProvider::SetGuideBindAccount() {
    UserDefaultSecured::SetStringForKeyWithUserId(bindingGuideKey, "has");
    UserDefaultSecured::Flush();
}

// Runs after each entry to home, and a ticker that still runs is kept, so two never count
// together. The level is read here: who reaches level 5 while at home waits for his next entry.
void AccountBindDataProvider::StartGuideBindAccount() {
    if (mGuideTicker.IsDisposed() && IsAtHome() && CanGuide())
        mGuideTicker = Timer::Every(1, {this, &AccountBindDataProvider::OnGuideTick});
}

void AccountBindDataProvider::OnGuideTick() {
    // Away from home the count only pauses, while a popup sets it back: after 400 quiet seconds a
    // trip costs nothing, a popup all 400.
    if (!IsAtHome()) return;
    if (UIManager::IsShowingPopupView()) {
        mQuietSeconds = 0;
        return;
    }
    ++mQuietSeconds;
    if (mQuietSeconds < quietSecondsBeforeGuide) return;
    mQuietSeconds = 0;
    // Stopped before the second check: if that fails, the lesson isn't marked as shown, and a
    // later entry to home may start a new count.
    mGuideTicker.Dispose();
    if (!CanGuide()) return;  // he has bound one meanwhile
    // Marked before the section starts, so a lesson that is broken off doesn't come again.
    SetGuideBindAccount();
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Bind_Account);
}

AccountBindDataProvider& BoundAccounts() { return Systems().Setting()->AccountBindProvider; }
