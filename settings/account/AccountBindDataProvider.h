#pragma once
// The platforms that this build offers, each with the account that the player has bound there, and the lesson that
// leads him to it.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"
#include "settings/account/BindPlatforms.h"

class SettingSystem;

class AccountBindDataProvider : public KelSystemController<SettingSystem> {
public:
    using KelSystemController::KelSystemController;

    const RefList<AccountBindData>& GetUsableBindPlatformList() const { return mBindings; }
    Ptr<AccountBindData> GetBindData(EnumBindPlatform platform) const;  // none for a platform that isn't offered
    bool IsBoundAccount() const;                                        // on any platform
    bool IsBound(EnumBindPlatform platform) const;
    void AddBindData(const Ref<AccountBindData>& account);  // in place of the platform's account so far
    void TryAddBindData(EnumBindPlatform platform);         // offers the platform, without an account
    void RemoveBindData(EnumBindPlatform platform);
    void UpdateBindData(const AccountBindData& bound);

    int32_t NowGameAccountCount = 0;            // games that were begun on this device
    int32_t GetRemainCreateAccountNum() const;  // games that he can still begin on this device

    // After ten quiet minutes at home; once for each player.
    void StartGuideBindAccount();
    static bool HasGuideBindAccount();  // whether it was shown
    static void SetGuideBindAccount();

    void ParseInitData(const SFSObject& data);

protected:
    void OnLoaded() override;

private:
    void InitUsablePlatforms();
    void ParseBindInfo(const SFSObject& user);
    void SetAccount(EnumBindPlatform platform, const std::string& userId, const std::string& userName);
    bool CanGuide() const;
    void OnGuideTick();

    RefList<AccountBindData> mBindings;
    int32_t mQuietSeconds = 0;
    SerialDisposable mGuideTicker;
};

AccountBindDataProvider& BoundAccounts();
