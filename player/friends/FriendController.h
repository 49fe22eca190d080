#pragma once
// The player's friends: their points, requests, the black list, and what the points buy. A callback comes only once the
// server has done what was asked.

#include <map>

#include "app/KelBaseSystem.h"
#include "engine/core/Disposable.h"
#include "engine/reactive/Subject.h"
#include "player/friends/FriendModels.h"

class Command;
class PlayerSystem;
enum class QuestJumperPlayerEvent : int32_t;

class FriendController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    FriendDataProvider mProvider;
    Subject<> mFriendListChanged;  // or its points
    Subject<> mFriendRequestListChanged, mFriendBlackListChanged;
    Subject<> mFriendRecommendListChanged;  // or what a search has found

    void ParseInitData(const SFSObject& data);
    void AddPushCommandHandler();

    // ---- windows ----
    Ref<class FriendView> OpenFirendMainView();
    Ref<class FriendManagementDialog> OpenManageView();
    void OpenFriendDetailDialog(const Ref<FriendListModel>& player);
    void AddGuideHand(QuestJumperPlayerEvent evt);  // in that view
    void OpenFriendMarketView();                    // also asks for the points that he can spend
    void OpenMarketView();

    // ---- friends and their points ----
    void GetViewData(Callback<> callback = nullptr);  // asks for the list and its points
    void GivePointToFriend(const std::string& uid);
    void GetPointByFriend(const std::string& uid);  // takes the one that this friend has given
    void OneKeyReceive();                           // takes and gives all
    void DeleteFriend(const std::string& uid, Callback<> callback);

    // ---- making friends ----
    void GetFriendRequestList(Callback<> callback);
    void FriendRequestConfirm(const std::string& uid);
    void FriendRequestDeny(const std::string& uid);
    void GetFriendRecommendList(Callback<> callback);
    RefList<FriendListModel> GetRandomFriendRecommendList(size_t listCount);
    void SearchFriend(const std::string& serverId, const std::string& keyWord, Callback<> callback);
    void SendAddFriendRequest(const std::string& uid, Callback<> callback = nullptr);
    bool AlreadySendAddRequest(const std::string& uid) const { return mLastRequestTimes.contains(uid); }
    bool CanAsk(const FriendListModel& player) const;  // neither a friend nor himself, nor one who has asked him

    // ---- the black list ----
    void GetFriendBlackList(Callback<> callback);
    bool TellIfBlackListFull() const;
    void AddFriendToBlackList(const std::string& uid, Callback<> callback);  // callers check that it has room
    void RemoveFriendFromBlackList(const std::string& uid, Callback<> callback = nullptr);

    // ---- the market ----
    void GetFriendScoreMarketData(Callback<> callback);
    void BuyFriendScoreMarketItem(const std::string& id, int32_t count);

private:
    void Ask(Command command, Callback<SFSObject> apply, Callback<> callback = nullptr);
    void AskAbout(const char* command, const std::string& uid, Callback<SFSObject> apply,
                  Callback<> callback = nullptr);
    void RemoveRequest(const std::string& uid);
    bool BeginAddRequest(const std::string& uid);
    bool TellIfFull() const;
    void OnApplyCountPush(const SFSObject& data);
    void OnPointPush(const SFSObject& data);

    std::map<std::string, int32_t> mLastRequestTimes;
    Weak<FriendView> mView;
    SerialDisposable mAskingSoon;
};

FriendController& PlayerFriends();
