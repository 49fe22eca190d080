/*
 * Holds the shared records of chat users by uid and collects the uids whose data must still be
 * fetched. EnsureGetUser queues a user whom it has to load or create, and OnTick sends the queue
 * in batches. A requested uid moves to mPendingResponseUids until RemoveAfterResponse drops it.
 * SetPlayerInfo puts the unanswered ones back into the queue, so it has to run after each new
 * login.
 */
#include "social/chat/users/ChatUserManager.h"

#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"

namespace Chat {

void ChatUserManager::OnLoaded() {
    constexpr double secondsBetweenRequests = 15;
    Timer::Every(secondsBetweenRequests, {this, &ChatUserManager::OnTick}).AddTo(Disposables());
}

void ChatUserManager::SetPlayerInfo() {
    CurrentUser->Uid = Me().Uid;
    CurrentUser->Refresh();
    AddUserToCache(CurrentUser);
    // The answers to these requests were lost with the old line. Without them, numbers would stand in place of names.
    mPendingRequestUids.merge(std::exchange(mPendingResponseUids, {}));
}

// ---- records ----

Ptr<IMUserInfo> ChatUserManager::TryGetUserFromCache(const std::string& uid) const {
    const auto found = mUsers.find(uid);
    if (found == mUsers.end()) return nullptr;
    // The player's own record is a copy of the game's data, so it is renewed at each lookup.
    if (found->second == CurrentUser) CurrentUser->Refresh();
    return found->second;
}

void ChatUserManager::AddUserToCache(const Ref<IMUserInfo>& info) {
    if (info && !info->IsNpc()) mUsers.emplace(info->Uid, info);
}

// A cached user is returned without a new request. One from the history is queued as well, since
// the stored data may be old.
Ref<IMUserInfo> ChatUserManager::EnsureGetUser(const std::string& uid, bool excludeSearchDb) {
    if (Ptr<IMUserInfo> known = TryGetUserFromCache(uid)) return known;
    Ref<IMUserInfo> user;
    if (!excludeSearchDb && !IMUserInfo::IsNpcUid(uid)) user = mParentSystem.DbProxy.QueryUserById(uid);
    if (!user) user = Make<IMUserInfo>(uid);
    AddUserToCache(user);
    PendingUserInfoRequest(*user);
    return user;
}

bool ChatUserManager::IsInRestrictList(const std::string& uid, int32_t type) const {
    const Ptr<SettingSystem> settings = Systems().Setting();
    return type == BLOCK_LIST && settings && settings->GetChatShieldDataController().IsShield(uid);
}

// ---- what isn't known ----

void ChatUserManager::PendingUserInfoRequest(IMUserInfo& user) {
    if (user.IsNpc() || user.IsSelf()) return;
    user.IsPendingNewDataInThisSession = true;
    mPendingRequestUids.insert(user.Uid);
}

void ChatUserManager::OnTick() {
    // A full request has one more uid, which stays in the queue: the next request asks for it again.
    constexpr size_t maxAwaited = 50;
    // With 60 uids waiting, 51 are sent, 50 move to the awaited ones and 10 stay queued.
    std::vector<std::string> uids;
    for (const std::string& uid : mPendingRequestUids) {
        uids.push_back(uid);
        if (uids.size() > maxAwaited) break;
        mPendingResponseUids.insert(uid);
    }
    // Erased after the loop, because erasing inside it would invalidate its iterator.
    std::erase_if(mPendingRequestUids, [this](const std::string& uid) { return mPendingResponseUids.contains(uid); });
    mParentSystem.NetManager.NetRequestGetMultiUserInfo(uids);
}

void ChatUserManager::TryUpdatePlayer(const PlayerModel& player) {
    if (!player.Uid.empty() && EnsureGetUser(player.Uid)->SyncWithPlayerModel(player))
        mParentSystem.Channel.OnUserInfoUpdate({player.Uid});
}

// Refresh copies the alliance from the player's model, so the model must have dropped it before
// this call.
void ChatUserManager::DeleteAllianceData() {
    CurrentUser->Refresh();
    mAllianceMembers.clear();
}

}  // namespace Chat
