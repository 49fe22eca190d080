#pragma once
// What the server tells of the player's friends, and what their points buy.

#include "engine/reactive/ReactiveProperty.h"
#include "player/friends/SocialPlayerModel.h"
#include "ui/items/ItemPresenterInfo.h"

// Today's point from a friend: none yet, waiting to be taken, taken.
enum class EnumFriendPointGetStatus : int32_t { NotGive = 0, NotReceive = 1, GaveAndReceive = 2 };

struct FriendListModel : SocialPlayerModel {
    void ParseFrom(const SFSObject& data) override;
    std::string GetDisplayName() const override;  // Bob(ABC)
    std::string PlaceText() const override;
    int64_t GetSortKey() const;  // those who are online first, by power; then those seen last

    std::string mPic;
    int32_t mServerId = 0;
    bool mIsGave = false;  // this friend has been given today's point
    EnumFriendPointGetStatus mGetStatus{};
};

struct FriendScoreMarketModel : ISFSModel {
    static constexpr int32_t Unlimited = -1;

    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    ItemPresenterInfoList ItemInfoList;
    Ref<ItemPresenterInfo> ItemInfo;                   // the first of them; none: it gives nothing that can be shown
    int32_t BLv = 0;                                   // the main city's level that it takes
    int32_t CostFsCount = 0;                           // in points
    ReactiveProperty<int32_t> RemainCount{Unlimited};  // until the server tells how many may still be bought
};

// Lists of players are replaced as the server tells them; numbers that a reply lacks become 0.
struct FriendDataProvider {
    static constexpr const char* FriendScoreHotImge = "img_friend_5";  // the points' picture

    bool mEnabled = false;  // the server's switch, which SwitchModel fills in
    ReactiveProperty<int64_t> mFriendPointCount;
    int32_t mFriendMax = 0, mFriendCount = 0;
    int32_t mBlackListMax = 0, mBlackListCount = 0;  // known from the login on, while the list is asked for by its page
    // The red dot's number: the requests ("push.friend.apply.count"); a friend's point adds 1 at the login, and later
    // makes it at least 1 ("push.friend.point.count"), unless the friends' page is open. It shows on the friends'
    // button of the main screen (ui/main/entries/ChatNodeMini.cpp) and on the friends' page (FriendView.cpp).
    ReactiveProperty<int32_t> mFriendRequestCount;
    int32_t mFriendPointGetMax = 0, mFriendPointGiveMax = 0, mFriendPointTodayGet = 0, mFriendPointTodayGive = 0;
    std::vector<std::string> mParam;       // for the help
    std::vector<std::string> mServerList;  // in which one may search
    RefList<FriendListModel> mFriendList, mFriendRequestList, mFriendSearchResultList, mFriendRecommendList,
        mFriendBlackList;
    int32_t FriendScoreMarketFreshTime = -1;  // when the goods change, in world seconds
    RefList<FriendScoreMarketModel> FriendScoreMarketModels;

    void ParseInitData(const SFSObject& data);
    void ParseViewData(const SFSObject& data);
    void ParseFriendScoreMarketData(const SFSObject& data);
    void RefreshFriendScoreMarketData(const std::string& id, const SFSObject& data);

    bool IsFull() const;                                             // he can have no more friends
    bool ArePointsKnown() const { return mFriendPointGiveMax > 0; }  // else nobody has asked for them yet
    bool HadUnReceivedPoint() const;
    bool HadUnGivePoint() const;
    bool CanGetPointByFriend() const { return mFriendPointTodayGet < mFriendPointGetMax; }
    bool CanGivePointToFriend() const { return mFriendPointTodayGive < mFriendPointGiveMax; }
};
