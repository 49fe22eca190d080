#include "settings/SettingSystem.h"

#include "settings/SettingController.h"
#include "settings/blocklist/ChatShieldDataController.h"

SettingSystem::SettingSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mController(AddController<SettingController>(this)),
      mChatShield(AddController<ChatShieldDataController>(this)) {}

bool SettingSystem::OnInitialize(const SFSObject* data) {
    if (!data) return true;
    Controller.ParseInitData(*data);
    mChatShield->ParseChatShieldData(*data);
    if (data->ContainsKey("newAccount")) IsFirstLoginGame = data->EnsureGetBool("newAccount");
    return true;
}
