#pragma once
// What the player has set, whom he blocks, and the accounts that he has bound to his game.

#include "app/KelBaseSystem.h"

class AccountBindDataProvider;
class AccountBindHandler;
class ChatShieldDataController;
class GlacierImplV2;
class SettingController;

class SettingSystem : public KelBaseSystem {
    // They come first: the references below are made from them.
    Ref<SettingController> mController;
    Ref<ChatShieldDataController> mChatShield;
    Ref<AccountBindDataProvider> mBindProvider;
    Ref<AccountBindHandler> mBindHandler;

public:
    explicit SettingSystem(KelSystemManager& manager);
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;
    void OnUnloaded() override;

    SettingController& Controller = *mController;
    ChatShieldDataController& GetChatShieldDataController() const { return *mChatShield; }

    // ---- account/ ----
    AccountBindDataProvider& AccountBindProvider = *mBindProvider;
    ::AccountBindHandler& AccountBindHandler = *mBindHandler;
    Ref<GlacierImplV2> Glacier;
    bool HasBoundAccount() const;
    void ShowAccountBindView();
    void ShowAccountBindViewWithBirthdayGuideHand();
    bool IsFirstLoginGame = false;  // this login made the account
};
