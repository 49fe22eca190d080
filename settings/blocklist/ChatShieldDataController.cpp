/*
 * Holds the entries of the block list and changes them only when data from the server comes in,
 * never when a request is sent. Blocking names a player by uid, but unblocking needs the uuid of
 * the entry, which GetUuid finds. Views read the list directly and learn of removals through
 * ChatShieldUnlockObserver.
 */
#include "settings/blocklist/ChatShieldDataController.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "settings/SettingSystem.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace {
constexpr const char* toastIcon = "quest_icon_1";
}

void ChatShieldData::ParseFrom(const SFSObject& data) {
    data.Take("other", Other).Take("name", Name).Take("pic", Pic).Take("power", Power).Take("abbr", Abbr);
    data.Take("uuid", Uuid).Take("serverId", ServerId).Take("picVer", PicVer);
}

void ChatShieldDataController::ParseChatShieldData(const SFSObject& data) { data.Take("chatShield", mEntries); }

void ChatShieldDataController::OnUnloaded() {
    ChatShieldUnlockObserver.Dispose();
    mEntries.clear();
}

// IsShield takes an empty result to mean "not blocked", so an entry must have a uuid to count.
std::string ChatShieldDataController::GetUuid(const std::string& uid) const {
    const auto found = std::ranges::find(mEntries, uid, &ChatShieldData::Other);
    return found == mEntries.end() ? "" : (*found)->Uuid;
}

int32_t ChatShieldDataController::ChatShieldMax() {
    // The setting is converted on the first call, and later calls return the stored number.
    if (mChatShieldMax == -1) mChatShieldMax = TypeExtension::ToInt(Tuning().ChatShieldMax);
    return mChatShieldMax;
}

// ---- requests ----

void ChatShieldDataController::SendGetList(Callback<> onListed) {
    // The reply is tied to this controller and not to a view, so it is stored even if the view has
    // closed. The entries are in place before onListed runs, which lets a view show them from
    // there.
    auto onReply = [this, onListed](const SFSObject& reply) {
        IsGetInfo = true;
        ParseChatShieldData(reply);
        onListed();
    };
    Command("chat.shield.list").Loading().Send({this, onReply});
}

void ChatShieldDataController::SendChatShieldLock(const std::string& uid) {
    Command("chat.lock").PutUtfString("uid", uid).Waiting().Send({this, &ChatShieldDataController::OnLocked});
}

// The reply brings just the new entries, so they are added to the list instead of replacing it.
// Without any, there is no toast either.
void ChatShieldDataController::OnLocked(const SFSObject& reply) {
    RefList<ChatShieldData> added;
    reply.Take("chatShield", added);
    for (const Ref<ChatShieldData>& entry : added) {
        mEntries.push_back(entry);
        // "You no longer see messages from {0}."
        UIManager::CreateToast(Lang::GetString(105319, AsTyped(entry->Name)), toastIcon);
    }
}

void ChatShieldDataController::SendChatShieldUnlock(const std::string& uuid) {
    Command("chat.unlock").PutUtfString("uuid", uuid).Waiting().Send({this, &ChatShieldDataController::OnUnlocked});
}

// A reply without a uuid, or with one that isn't in the list, changes nothing and tells nobody.
void ChatShieldDataController::OnUnlocked(const SFSObject& reply) {
    if (!reply.ContainsKey("uuid")) return;
    const auto found = std::ranges::find(mEntries, reply.EnsureGetUtfString("uuid"), &ChatShieldData::Uuid);
    if (found == mEntries.end()) return;
    // "You see messages from {0} again."
    UIManager::CreateToast(Lang::GetString(105320, AsTyped((*found)->Name)), toastIcon);
    // Erasing makes the iterator invalid, so the toast above has to read the name first. Observers
    // come last, as they read the list again and must find the entry gone.
    mEntries.erase(found);
    ChatShieldUnlockObserver.OnNext();
}

ChatShieldDataController& BlockList() { return Systems().Setting()->GetChatShieldDataController(); }
