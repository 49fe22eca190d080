#pragma once
// Everybody whom the chat shows. What isn't known of them is asked for in batches.

#include <map>
#include <set>

#include "app/KelBaseSystem.h"
#include "social/chat/users/IMUserInfo.h"

namespace Chat {

class ChatUserManager : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;

    const Ref<CurrentChatUser> CurrentUser = Make<CurrentChatUser>();
    void SetPlayerInfo();  // the uid of who has logged in

    // From memory, else from the history, else a new record. For visitors whom the game has made up, always a new one.
    Ref<IMUserInfo> EnsureGetUser(const std::string& uid, bool excludeSearchDb = false);
    Ptr<IMUserInfo> TryGetUserFromCache(const std::string& uid) const;
    void AddUserToCache(const Ref<IMUserInfo>& info);  // a record that is there stays
    void RemoveUserFromCache(const std::string& uid) { mUsers.erase(uid); }
    static constexpr int32_t BLOCK_LIST = 0;
    bool IsInRestrictList(const std::string& uid, int32_t type = BLOCK_LIST) const;  // blocked by the player

    void PendingUserInfoRequest(IMUserInfo& user);  // asks for the user's data with the next batch
    void RemoveAfterResponse(const std::string& uid) { mPendingResponseUids.erase(uid); }
    void OnTick();                                    // sends a batch
    void TryUpdatePlayer(const PlayerModel& player);  // whose profile has just come

    void DeleteAllianceData();
    void refreshCurrentPlayerAllianceInfo() { CurrentUser->Refresh(); }
    // Nobody fills or reads this list yet.
    const RefList<IMUserInfo>& GetAllianceUserList() const { return mAllianceMembers; }
    void SetAllianceMemberList(RefList<IMUserInfo> list) { mAllianceMembers = std::move(list); }

private:
    void OnLoaded() override;

    std::map<std::string, Ref<IMUserInfo>> mUsers;
    RefList<IMUserInfo> mAllianceMembers;
    std::set<std::string> mPendingRequestUids;   // whose data will be requested
    std::set<std::string> mPendingResponseUids;  // whose data were requested, and haven't come yet
};

}  // namespace Chat
