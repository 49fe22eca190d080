#include "settings/SettingSystem.h"

#include "settings/blocklist/ChatShieldDataController.h"

SettingSystem::SettingSystem(KelSystemManager& manager)
    : KelBaseSystem(manager), mChatShield(AddController<ChatShieldDataController>(this)) {}

bool SettingSystem::OnInitialize(const SFSObject* data) {
    if (data) mChatShield->ParseChatShieldData(*data);
    if (data && data->ContainsKey("newAccount")) IsFirstLoginGame = data->EnsureGetBool("newAccount");
    return true;
}
