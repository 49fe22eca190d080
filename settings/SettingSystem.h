#pragma once
// What the player has set: whom he blocks, and the accounts that he has bound to his game.

#include <algorithm>
#include <map>

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class ChatShieldDataController;
class SettingController;

enum class EnumBindPlatform : int32_t { Glacier = 16 };
enum class EnumGAOpenOperation : int32_t {
    LoginAccount = 0,
    SettingAccount = 1,
    SwitchAccount = 2,
    CancelLogoutAccount = 3
};

struct AccountBindData {
    std::string PlatformUserId;  // empty: none is bound
};

struct AccountBindDataProvider : std::map<EnumBindPlatform, AccountBindData> {
    void StartGuideBindAccount() { Unbuilt(); }
};

// The publisher's own accounts.
class GlacierImplV2 : public Counted {
public:
    virtual void ShowAccountView(EnumGAOpenOperation operation) = 0;
};

class SettingSystem : public KelBaseSystem {
    Ref<SettingController> mController;
    Ref<ChatShieldDataController> mChatShield;

public:
    explicit SettingSystem(KelSystemManager& manager);
    SettingController& Controller = *mController;
    bool OnInitialize(const SFSObject* data) override;

    ChatShieldDataController& GetChatShieldDataController() const { return *mChatShield; }

    AccountBindDataProvider AccountBindProvider;
    bool HasBoundAccount() const {
        return std::ranges::any_of(AccountBindProvider,
                                   [](auto& bound) { return !bound.second.PlatformUserId.empty(); });
    }
    void ShowAccountBindView() { Unbuilt(); }  // in its newer form while the publisher's accounts are on
    void ShowAccountBindViewWithBirthdayGuideHand() { Unbuilt(); }
    bool IsFirstLoginGame = false;  // this login made the account
    Ref<GlacierImplV2> Glacier;
    struct {
        void OnResponsedBindPlatform(const std::string& json) { Unbuilt(); }
    } AccountBindHandler;
};
