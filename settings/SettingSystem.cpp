/*
 * Creates the controllers for preferences, blocked chats and bound accounts, and passes the login
 * data on to them. OnInitialize can run again on the same system: the data are then parsed anew,
 * but the part about the first login is skipped.
 */
#include "settings/SettingSystem.h"

#include "player/PlayerSystem.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "progression/tutorial/GuideTracker.h"
#include "settings/SettingController.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountBindView.h"
#include "settings/account/GlacierImplV2.h"
#include "settings/blocklist/ChatShieldDataController.h"

// Members are made in the order of the class, whatever the order here. The public references are
// bound from the Refs, so those must stay above them.
SettingSystem::SettingSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mController(AddController<SettingController>(this)),
      mChatShield(AddController<ChatShieldDataController>(this)),
      mBindProvider(AddController<AccountBindDataProvider>(this)),
      mBindHandler(AddController<::AccountBindHandler>(this)),
      Glacier(Make<GlacierImplV2>()) {}

bool SettingSystem::OnInitialize(const SFSObject* data) {
    if (!data) return true;
    Controller.ParseInitData(*data);
    mChatShield->ParseChatShieldData(*data);
    AccountBindProvider.ParseInitData(*data);
    if (IsInitialized()) return true;  // a short loss of the line doesn't end his first login
    // Without the key the flag keeps its value, which is false at the start.
    if (data->ContainsKey("newAccount")) IsFirstLoginGame = data->EnsureGetBool("newAccount");
    if (IsFirstLoginGame) GMTrackerHelperNew::TrackGuide_Progress("LOADING");
    return true;
}

void SettingSystem::OnAllSystemsInitialized() {
    if (Systems().Player()->GlacierAccountUrlModel.Switch) Glacier->InformationLog(/*forceLog=*/false);
}

// Windows of this login don't outlive it.
void SettingSystem::OnUnloaded() { AccountManager::Close(); }

bool SettingSystem::HasBoundAccount() const { return AccountBindProvider.IsBoundAccount(); }

void SettingSystem::ShowAccountBindView() { AccountBindView::Open(); }

void SettingSystem::ShowAccountBindViewWithBirthdayGuideHand() { AccountBindView::Open()->AddBirthdayGuideHand(); }
