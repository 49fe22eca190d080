/*
 * Sends the player's friend actions to the server and puts the replies into mProvider, where the
 * views find them. Requests go through Ask, which applies the reply first and runs the caller's
 * callback afterwards. Changes that other views must notice are announced through events such as
 * mFriendListChanged, raised once the data is in place. Two pushes come unasked: one brings the
 * count of requests, the other tells of friend points and reloads the open page. Limits such as a
 * full friend list are tested here before anything is sent.
 */
#include "player/friends/FriendController.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/friends/FriendDialogs.h"
#include "player/friends/FriendMarketView.h"
#include "player/friends/FriendView.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Does nothing if the player is not in the list, so it can be called for a list that may or may
// not hold him.
void RemovePlayer(RefList<FriendListModel>& players, const std::string& uid) {
    if (const auto found = FindPlayer(players, uid); found != players.end()) players.erase(found);
}

// The chat keeps a list of its own, which has to be loaded again after each change to the black
// list.
void ReloadBlockedInChat() { BlockList().SendGetList(); }

Command CommandAbout(const char* name, const std::string& uid) {
    Command command(name);
    // An empty uid is left out of the command, not sent as an empty string.
    if (!uid.empty()) command.PutUtfString("uid", uid);
    return command.Waiting();
}

// If it is refused, it was mostly withdrawn meanwhile: an open list asks for what is left.
Command AnswerToRequest(const char* name, const std::string& uid) {
    const auto reload = [] { PlayerFriends().mFriendRequestListChanged.OnNext(); };
    return CommandAbout(name, uid).OnRefused({&PlayerFriends(), reload});
}

}  // namespace

FriendController& PlayerFriends() { return Systems().Player()->FriendCtrl; }

void FriendController::ParseInitData(const SFSObject& data) {
    mProvider.ParseInitData(data);
    mFriendRequestListChanged.OnNext();
}

void FriendController::AddPushCommandHandler() {
    // Both handlers are added to Disposables, because they use this controller and must not
    // outlive it.
    SFSClientAgent& agent = mParentSystem.Manager().Net()->SFS();
    agent.AddPushCommandHandler("push.friend.apply.count", {this, &FriendController::OnApplyCountPush})
        .AddTo(Disposables());
    agent.AddPushCommandHandler("push.friend.point.count", {this, &FriendController::OnPointPush}).AddTo(Disposables());
}

void FriendController::OnApplyCountPush(const SFSObject& data) {
    data.Take("c", mProvider.mFriendRequestCount);
    mFriendRequestListChanged.OnNext();  // also without the count: an open list of requests is asked for again
}

void FriendController::OnPointPush(const SFSObject&) {
    // The open page shows the point itself, and at midnight that all can be given anew.
    if (mView.Lock()) {
        const auto ask = [this] { GetViewData(); };
        mAskingSoon = Timer::After(1, {this, ask});  // once when several friends give at the same time
        return;
    }
    // Without an open page the news can only show in the count of requests, which goes from 0 to 1
    // although nobody need have asked. A count above 0 already draws attention and is left as it
    // is, since 1 would replace the true number: 3 stays 3.
    if (mProvider.mFriendRequestCount.Value() > 0) return;
    mProvider.mFriendRequestCount.SetValue(1);
    mFriendRequestListChanged.OnNext();
}

// ---- windows ----

Ref<FriendView> FriendController::OpenFirendMainView() {
    const Ref<FriendView> view = UIManager::CreateActionBarView<FriendView>();
    // Lock gives null once the window is gone, so the controller neither keeps it alive nor has to
    // be told when it closes.
    mView = view.Raw();
    return view;
}

Ref<FriendManagementDialog> FriendController::OpenManageView() { return OpenAlert<FriendManagementDialog>(); }

void FriendController::OpenFriendDetailDialog(const Ref<FriendListModel>& player) {
    OpenAlert<FriendDetailDialog>()->InitDisplay(player);
}

void FriendController::AddGuideHand(QuestJumperPlayerEvent evt) {
    if (Ptr<FriendView> view = mView.Lock()) view->AddGuideHand(evt);
}

void FriendController::OpenMarketView() { UIManager::CreateActionBarView<FriendScoreMarket>(); }

void FriendController::OpenFriendMarketView() {
    // Not waited for: the market opens at once, and this data reaches mProvider later.
    GetViewData();
    OpenMarketView();
}

// ---- requests ----

void FriendController::Ask(Command command, Callback<SFSObject> apply, Callback<> callback) {
    // Both callbacks are copied into the lambda, since the reply comes after Ask has returned. The
    // order inside is fixed: the caller's callback may read what apply has just stored.
    const auto onReply = [apply, callback](const SFSObject& reply) {
        apply(reply);
        callback();
    };
    command.Send({this, onReply});
}

void FriendController::AskAbout(const char* name, const std::string& uid, Callback<SFSObject> apply,
                                Callback<> callback) {
    Ask(CommandAbout(name, uid), apply, callback);
}

void FriendController::GetViewData(Callback<> callback) {
    Ask(Command("friend.panel.info.get").Loading(),
        {this, [this](const SFSObject& reply) { mProvider.ParseViewData(reply); }}, callback);
}

void FriendController::GivePointToFriend(const std::string& uid) {
    const auto onGiven = [this, uid](const SFSObject& reply) {
        ToastOf("friend_system_12");  // "You sent friend points."
        // Looked up when the reply arrives and not before sending, as the list may have been
        // replaced meanwhile. If the friend is no longer in it, only the two counts are updated.
        const auto found = FindPlayer(mProvider.mFriendList, uid);
        if (found != mProvider.mFriendList.end()) (*found)->mIsGave = true;
        // The replies to giving and to taking both carry the point total as r_n, but today's count
        // under a name of its own.
        reply.Read("p_s_c", mProvider.mFriendPointTodayGive).Read("r_n", mProvider.mFriendPointCount);
        mFriendListChanged.OnNext();
    };
    AskAbout("friend.give.friend.point", uid, {this, onGiven});
}

void FriendController::GetPointByFriend(const std::string& uid) {
    const auto onTaken = [this, uid](const SFSObject& reply) {
        ToastOf("friend_system_13");  // "You claimed friend points."
        const auto found = FindPlayer(mProvider.mFriendList, uid);
        // Set by hand, because from this reply only counts are read. The row would otherwise keep
        // its old state until the page is loaded again.
        if (found != mProvider.mFriendList.end()) (*found)->mGetStatus = EnumFriendPointGetStatus::GaveAndReceive;
        reply.Read("o_r_c", mProvider.mFriendPointTodayGet).Read("r_n", mProvider.mFriendPointCount);
        mFriendListChanged.OnNext();
    };
    AskAbout("friend.reveive.friend.point", uid, {this, onTaken});
}

void FriendController::OneKeyReceive() {
    const auto onDone = [this](const SFSObject& reply) {
        // What has been done follows from the data before the reply.
        const bool gave = mProvider.HadUnGivePoint() && mProvider.CanGivePointToFriend();
        // Both must hold, something to take and leave to take it; if either is missing, the toast
        // stays away.
        const bool took = mProvider.HadUnReceivedPoint() && mProvider.CanGetPointByFriend();
        if (gave) ToastOf("friend_system_12");  // "You sent friend points."
        if (took) ToastOf("friend_system_13");  // "You claimed friend points."
        // Has to follow the two tests. It brings the state after the exchange, in which there may
        // be nothing left to give or to take, and both would come out false.
        mProvider.ParseViewData(reply);
        mFriendListChanged.OnNext();
    };
    Ask(Command("friend.all.receive.send").Waiting(), {this, onDone});
}

void FriendController::DeleteFriend(const std::string& uid, Callback<> callback) {
    const auto onDeleted = [this](const SFSObject& reply) {
        ToastOf("friend_system_39");  // "The friendship has ended."
        // The reply renews the page's data, so the friend is not taken out of the list by hand.
        mProvider.ParseViewData(reply);
        mFriendListChanged.OnNext();
    };
    AskAbout("friend.delte", uid, {this, onDeleted}, callback);
}

// ---- making friends ----

void FriendController::GetFriendRequestList(Callback<> callback) {
    // Raises no event: an open list answers mFriendRequestListChanged by asking again, so raising
    // it here could go round without end. Whoever asks passes a callback instead.
    const auto onList = [this](const SFSObject& reply) { reply.Take("f_a", mProvider.mFriendRequestList); };
    Ask(Command("friend.apply.list.get").Loading(), {this, onList}, callback);
}

// Changes only the list held here; the count and the event are left to the callers.
void FriendController::RemoveRequest(const std::string& uid) { RemovePlayer(mProvider.mFriendRequestList, uid); }

bool FriendController::TellIfFull() const {
    // True means that he has been told, so a caller just returns.
    if (!mProvider.IsFull()) return false;
    UIManager::CreateConfirmAlert(Lang::GetString("friend_system_26"));  // "You can't have more friends."
    return true;
}

void FriendController::FriendRequestConfirm(const std::string& uid) {
    // Tested before sending, so that a full list costs no request and he reads the reason at once.
    if (TellIfFull()) return;
    const auto onConfirmed = [this, uid](const SFSObject& reply) {
        ToastOf("friend_system_37");  // "You are friends now!"
        mProvider.ParseViewData(reply);
        // The list of requests is fetched by a command of its own, so the accepted one is taken
        // out by hand. The player moves from one list to the other, which is why both events
        // follow.
        RemoveRequest(uid);
        mFriendListChanged.OnNext();
        mFriendRequestListChanged.OnNext();
    };
    Ask(AnswerToRequest("friend.agree", uid), {this, onConfirmed});
}

void FriendController::FriendRequestDeny(const std::string& uid) {
    const auto onDenied = [this, uid](const SFSObject&) {
        RemoveRequest(uid);
        // Nothing is read from this reply, so the count is lowered by hand: 3 becomes 2, and 0
        // stays 0 if the count had not kept up with the list.
        mProvider.mFriendRequestCount.SetValue(std::max(0, mProvider.mFriendRequestCount.Value() - 1));
        mFriendRequestListChanged.OnNext();
    };
    Ask(AnswerToRequest("friend.reject", uid), {this, onDenied});
}

void FriendController::GetFriendRecommendList(Callback<> callback) {
    const auto onList = [this](const SFSObject& reply) { reply.Take("r_a", mProvider.mFriendRecommendList); };
    Ask(Command("friend.recommand").Loading(), {this, onList}, callback);
}

// A random selection of the recommended players; if there are no more than listCount, all of them in their order.
RefList<FriendListModel> FriendController::GetRandomFriendRecommendList(size_t listCount) {
    // A copy, so shuffling and cutting leave the provider's list whole for the next draw; the
    // players in it are shared. With 20 recommended and a listCount of 5, each call picks 5 out of
    // all 20.
    RefList<FriendListModel> players = mProvider.mFriendRecommendList;
    if (listCount >= players.size()) return players;
    Random::Shuffle(players);
    players.resize(listCount);
    return players;
}

void FriendController::SearchFriend(const std::string& serverId, const std::string& keyWord, Callback<> callback) {
    Command command("friend.search");
    // Name and server are each left out when empty, so he can search by either or by both.
    if (!keyWord.empty()) command.PutUtfString("name", keyWord);
    if (!serverId.empty()) command.PutInt("s", TypeExtension::ToInt(serverId));
    const auto onFound = [this](const SFSObject& reply) { reply.Take("s_f_a", mProvider.mFriendSearchResultList); };
    Ask(command.Loading(), {this, onFound}, callback);
}

// A player can be asked again only after some seconds, whatever became of the last request. If he can, this counts as
// asking.
bool FriendController::BeginAddRequest(const std::string& uid) {
    constexpr int32_t secondsBetween = 30;
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    const auto last = mLastRequestTimes.find(uid);
    // After exactly thirty seconds he can be asked again: if the last time was 100, then 129 is
    // refused and 130 passes. A player without an entry passes at once.
    if (last != mLastRequestTimes.end() && now - last->second < secondsBetween) return false;
    mLastRequestTimes[uid] = now;
    return true;
}

void FriendController::SendAddFriendRequest(const std::string& uid, Callback<> callback) {
    // This test notes the time, so the thirty seconds begin even if TellIfFull then stops the
    // request.
    if (!BeginAddRequest(uid)) return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::WaitAMoment)));
    if (TellIfFull()) return;
    const auto onAsked = [this, uid](const SFSObject&) {
        ToastOf("friend_system_38");  // "Your request is on its way."
        // He may stand in either list and should not be offered again in one of them. One event
        // serves for both.
        RemovePlayer(mProvider.mFriendRecommendList, uid);
        RemovePlayer(mProvider.mFriendSearchResultList, uid);
        mFriendRecommendListChanged.OnNext();
    };
    AskAbout("friend.apply", uid, {this, onAsked}, callback);
}

// False for the player himself, for a friend, and for someone whose own request is waiting to be
// answered. The thirty seconds are not looked at here; BeginAddRequest keeps them.
bool FriendController::CanAsk(const FriendListModel& player) const {
    const auto isIn = [&](const RefList<FriendListModel>& list) { return FindPlayer(list, player.Uid) != list.end(); };
    return player.Uid != mParentSystem.PlayerInfo.Uid && !isIn(mProvider.mFriendList) &&
           !isIn(mProvider.mFriendRequestList);
}

// ---- the black list. The chat hides its players, too ----

void FriendController::GetFriendBlackList(Callback<> callback) {
    const auto onList = [this](const SFSObject& reply) { reply.Take("b_f_a", mProvider.mFriendBlackList); };
    Ask(Command("friend.black.list.get").Loading(), {this, onList}, callback);
}

bool FriendController::TellIfBlackListFull() const {
    // Uses the counts and not the size of mFriendBlackList, which may not have been loaded yet.
    if (mProvider.mBlackListCount < mProvider.mBlackListMax) return false;
    ToastOf("friend_system_29");  // "Your blacklist is full."
    return true;
}

void FriendController::AddFriendToBlackList(const std::string& uid, Callback<> callback) {
    const auto onAdded = [this](const SFSObject& reply) {
        ToastOf("friend_system_35");  // "That commander is on your blacklist now."
        mProvider.ParseViewData(reply);
        // Counted by hand and held at the maximum: with a maximum of 50, 49 becomes 50 and 50
        // stays 50.
        mProvider.mBlackListCount = std::min(mProvider.mBlackListCount + 1, mProvider.mBlackListMax);
        // The blocked player may have been a friend or have asked to become one, so both lists are
        // announced as changed.
        mFriendListChanged.OnNext();
        mFriendRequestListChanged.OnNext();
        ReloadBlockedInChat();
    };
    AskAbout("friend.pull.black", uid, {this, onAdded}, callback);
}

void FriendController::RemoveFriendFromBlackList(const std::string& uid, Callback<> callback) {
    const auto onRemoved = [this](const SFSObject& reply) {
        ToastOf("friend_system_36");  // "That commander is off your blacklist."
        // Here the reply brings the list itself, so mFriendBlackListChanged can be raised at once.
        // Adding a player updates only the count.
        reply.Take("b_f_a", mProvider.mFriendBlackList);
        // Never below 0, even if the count was behind the list.
        mProvider.mBlackListCount = std::max(0, mProvider.mBlackListCount - 1);
        mFriendBlackListChanged.OnNext();
        ReloadBlockedInChat();
    };
    AskAbout("friend.black.list.remove", uid, {this, onRemoved}, callback);
}

// ---- the market. Its refusals are toasts, not windows ----

void FriendController::GetFriendScoreMarketData(Callback<> callback) {
    const auto onGoods = [this](const SFSObject& reply) { mProvider.ParseFriendScoreMarketData(reply); };
    Ask(Command("friend.store.panel.get").Loading().OnError(&ToastError), {this, onGoods}, callback);
}

void FriendController::BuyFriendScoreMarketItem(const std::string& id, int32_t count) {
    const auto onBought = [this, id](const SFSObject& reply) {
        // The id is carried along because the reply is applied to that one item; the market is not
        // loaded again.
        mProvider.RefreshFriendScoreMarketData(id, reply);
        // Without rewards in the reply, no reward window is opened.
        if (const SFSArray rewards = reply.GetSFSArray("rwd"); rewards.Size() > 0)
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
    };
    Ask(Command("friend.store.item.buy").PutUtfString("id", id).PutInt("c", count).Waiting().OnError(&ToastError),
        {this, onBought});
}
