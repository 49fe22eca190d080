/*
 * Draws the dialog where friends are made and black-listed, and the dialog of one friend. The
 * lists themselves live in the provider of PlayerFriends(): a click goes to the controller, and
 * its callbacks and subjects lead back to the Show methods, which fill the rows from the provider
 * again. The management dialog keeps only view state of its own: the recommended players now on
 * the page, whether a search is showing, and which tabs have already asked for their list.
 */
#include "player/friends/FriendDialogs.h"

#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/friends/FriendController.h"
#include "player/friends/SocialPlayerItem.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

// Shown to the player in the hint and checked again when he searches, so both follow this one
// value.
constexpr size_t MIN_KEY_WORD_LENGTH = 2;

// Another player, with buttons for what can be done.
class FriendRowBase : public UIItem {
protected:
    // Binds mPlayer, which ShowPlayer dereferences; an override has to call this one before it
    // adds its own buttons.
    void OnBind(Binder& node) override { node("Player", mPlayer); }
    // Has to run before a button of the row is clicked, as the handlers read mPerson at the click.
    // A row bound to another player therefore acts on that player without new handlers. OnHead is
    // set when opensCard is true but not cleared when it is false, so a row class has to pass the
    // same value at each binding.
    void ShowPlayer(const Ref<FriendListModel>& player, bool opensCard) {
        mPerson = player;
        mPlayer->Show(*player, /*withPresence=*/false);
        if (opensCard) mPlayer->OnHead = {this, [this] { Systems().Player()->ShowPlayerInfoView("", mPerson->Uid); }};
    }

    Ref<FriendListModel> mPerson;
    Ref<SocialPlayerItem> mPlayer;
};

class FriendRequestItem : public FriendRowBase {
public:
    void Binding(const Ref<FriendListModel>& player) { ShowPlayer(player, /*opensCard=*/true); }

private:
    void OnBind(Binder& node) override {
        FriendRowBase::OnBind(node);
        // Neither button touches the row. It goes when mFriendRequestListChanged makes the dialog
        // draw the list again.
        node("Buttons/mBtnConfirm", [this] { PlayerFriends().FriendRequestConfirm(mPerson->Uid); });
        node("Buttons/mBtnDeny", [this] { PlayerFriends().FriendRequestDeny(mPerson->Uid); });
    }
};

class FriendRecommendItem : public FriendRowBase {
public:
    void Binding(const Ref<FriendListModel>& player) {
        ShowPlayer(player, /*opensCard=*/true);
        // Decided at binding only, so the button follows a later change once the rows are shown
        // again.
        mAddButton->SetActive(PlayerFriends().CanAsk(*player));
    }

private:
    void OnBind(Binder& node) override {
        FriendRowBase::OnBind(node);
        node("mBtnAdd", mAddButton, [this] { PlayerFriends().SendAddFriendRequest(mPerson->Uid); });
    }

    Ref<Node> mAddButton;
};

class FriendBlackListItem : public FriendRowBase {
public:
    void Binding(const Ref<FriendListModel>& player) { ShowPlayer(player, /*opensCard=*/false); }

private:
    void OnBind(Binder& node) override {
        FriendRowBase::OnBind(node);
        // The uid is copied into the confirm handler, because this row may be bound to another
        // player, or be gone, by the time the question is answered.
        node("mBtnDelete", [this] {
            UIManager::CreateConfirmAlert(
                Lang::GetString("friend_system_31", AsTyped(mPerson->Name)),  // "Take {0} off your blacklist?"
                [uid = mPerson->Uid] { PlayerFriends().RemoveFriendFromBlackList(uid); });
        });
    }
};

}  // namespace

// ---- making friends ----

void FriendManagementDialog::OnBind(Binder& node) {
    // The pages in the layout are numbered from 1 while Tab counts from 0: Search is tab 1 and its
    // nodes lie under mContent_2.
    node("BtnTab", mTabs)("Content/mContent_{0}", mPages, TabCount);
    node("Content/mContent_1/mRequestTableView", mRequests)("Content/mContent_1/mNoRequestTip", mNoRequestTip);
    node("Content/mContent_2/SearchNode/ServerInputField", mServerInput);
    node("Content/mContent_2/SearchNode/InputField", mSearchInput);
    node("Content/mContent_2/SearchNode/mBtnSearch", &FriendManagementDialog::OnClickSearch);
    node("Content/mContent_2/mSearchLimit", mSearchLimit)("Content/mContent_2/Split", mSplit);
    node("Content/mContent_2/Split/mBtnRefresh", &FriendManagementDialog::OnClickRefresh);
    node("Content/mContent_2/List/mResultTableView", mResults);
    node("Content/mContent_2/List/mNoResultTip", mNoResultTip);
    node("Content/mContent_3/mBlackListCount", mBlackListCount);
    node("Content/mContent_3/List/mBlackListTableView", mBlackList);
    node("Content/mContent_3/List/mNoBlackListTip", mNoBlackListTip);
}

void FriendManagementDialog::OnInitializeComponent() {
    mSearchLimit->SetText(Lang::GetString(Lang::TypeMore, MIN_KEY_WORD_LENGTH));
    for (const Ref<InputField>& input : {mServerInput, mSearchInput})
        input->onEndEdit.AddListener({this, &FriendManagementDialog::OnEndEdit});

    // Draws twice: first from what the provider holds now, then again when the server has sent the
    // list anew.
    const auto reloadRequests = [this] {
        ShowRequests();  // who was answered leaves at once
        PlayerFriends().GetFriendRequestList({this, &FriendManagementDialog::ShowRequests});
    };
    PlayerFriends().mFriendRequestListChanged.Subscribe({this, reloadRequests}).AddTo(Disposables());
    PlayerFriends()
        .mFriendRecommendListChanged.Subscribe({this, &FriendManagementDialog::OnAsked})
        .AddTo(Disposables());
    PlayerFriends()
        .mFriendBlackListChanged.Subscribe({this, &FriendManagementDialog::ShowBlackList})
        .AddTo(Disposables());

    mTabs->InitTabs({Lang::GetString("friend_system_18"),    // "Requests"
                     Lang::GetString("friend_system_24"),    // "Find friends"
                     Lang::GetString("friend_system_22")});  // "Blacklist"
    mTabs->onTabChanged.AddListener({this, &FriendManagementDialog::ShowTab});
    // Called directly and not through mTabs, so opening the dialog asks for the requests even if
    // OpenTab picks another page right after.
    ShowTab(Requests);
}

void FriendManagementDialog::OpenTab(int32_t tab) { mTabs->Select(tab, /*force=*/true); }

// Shows one page and hides the others. The first visit asks the server and draws when the answer
// comes; later visits draw at once from the provider. The tab indexes lists, mPages and mHasAsked
// unchecked, so it has to be from 0 to TabCount - 1, and a new Tab needs its entry in the table at
// the same position.
void FriendManagementDialog::ShowTab(int32_t tab) {
    // In the order of Tab.
    const struct {
        void (FriendController::*request)(Callback<>);
        void (FriendManagementDialog::*show)();
    } lists[] = {{&FriendController::GetFriendRequestList, &FriendManagementDialog::ShowRequests},
                 {&FriendController::GetFriendRecommendList, &FriendManagementDialog::ShowCandidates},
                 {&FriendController::GetFriendBlackList, &FriendManagementDialog::ShowBlackList}};
    const auto& list = lists[tab];
    for (int32_t i = 0; i < TabCount; ++i) mPages[i]->SetActive(i == tab);
    if (mHasAsked[tab]) return (this->*list.show)();
    // Set when asking, not when answered, so switching to and fro during the wait doesn't send the
    // request again.
    mHasAsked[tab] = true;
    (PlayerFriends().*list.request)({this, list.show});
}

void FriendManagementDialog::ShowRequests() {
    const RefList<FriendListModel>& requests = PlayerFriends().mProvider.mFriendRequestList;
    mNoRequestTip->SetActive(requests.empty());
    ShowRows<FriendRequestItem>(mRequests, requests);
}

void FriendManagementDialog::ShowBlackList() {
    const FriendDataProvider& data = PlayerFriends().mProvider;
    mNoBlackListTip->SetActive(data.mFriendBlackList.empty());
    // With 3 players on the list and room for 50 this reads "3/50".
    mBlackListCount->SetText(Lang::Labelled(Lang::GetString("friend_system_28"),  // "On the blacklist"
                                            Format("{0}/{1}", data.mFriendBlackList.size(), data.mBlackListMax)));
    ShowRows<FriendBlackListItem>(mBlackList, data.mFriendBlackList);
}

// ---- searching ----

void FriendManagementDialog::ShowCandidates() {
    const RefList<FriendListModel>& found = PlayerFriends().mProvider.mFriendSearchResultList;
    mSplit->SetActive(!mIsSearch);
    mNoResultTip->SetActive(mIsSearch && found.empty());
    if (!mIsSearch && mRecommended.empty()) return OnClickRefresh();
    ShowRows<FriendRecommendItem>(mResults, mIsSearch ? found : mRecommended);
}

// Draws the rows itself and doesn't go back to ShowCandidates: that one calls this method when the
// page is empty, and with nobody left to recommend the two would call each other without end.
void FriendManagementDialog::OnClickRefresh() {
    constexpr size_t RECOMMEND_FRIEND_SINGLE_PAGE_COUNT = 8;
    mRecommended = PlayerFriends().GetRandomFriendRecommendList(RECOMMEND_FRIEND_SINGLE_PAGE_COUNT);
    ShowRows<FriendRecommendItem>(mResults, mRecommended);
}

// The player who was asked leaves the list. Once all that were found have left, the recommended players return.
void FriendManagementDialog::OnAsked() {
    const RefList<FriendListModel>& left = PlayerFriends().mProvider.mFriendRecommendList;
    // The page is a pick from the provider's list, so whoever has left that list is dropped and
    // the others keep their places. With A, B and C on the page and only A, C and D left in the
    // list, A and C stay; D isn't added.
    std::erase_if(mRecommended, [&](const auto& player) { return FindPlayer(left, player->Uid) == left.end(); });
    if (PlayerFriends().mProvider.mFriendSearchResultList.empty()) mIsSearch = false;
    ShowCandidates();
}

// When he empties a field, the recommended players return.
void FriendManagementDialog::OnEndEdit() {
    // One empty field is enough to end the search. Outside a search there is nothing to undo, and
    // the recommended rows stay as they are.
    if (!mIsSearch || (!mServerInput->GetText().empty() && !mSearchInput->GetText().empty())) return;
    mIsSearch = false;
    ShowCandidates();
}

void FriendManagementDialog::OnClickSearch() {
    const std::string server = mServerInput->GetText(), name = mSearchInput->GetText();
    // The server has to match an entry of mServerList exactly; part of a name isn't enough.
    if (server.empty() || std::ranges::count(PlayerFriends().mProvider.mServerList, server) == 0)
        return ToastOf("server_not_exist");
    // Counts UTF-16 units, not bytes: a single "é" takes two bytes in UTF-8 but counts as 1 and is
    // refused, while "ab" counts as 2 and passes.
    if (Utf16Length(name) < MIN_KEY_WORD_LENGTH) return ToastOf(Lang::TypeMore, MIN_KEY_WORD_LENGTH);
    // mIsSearch turns true only with the answer, so the recommended players stay on the page
    // during the wait.
    const auto onFound = [this] {
        mIsSearch = true;
        ShowCandidates();
    };
    PlayerFriends().SearchFriend(server, name, {this, onFound});
}

// ---- one friend ----

void FriendDetailDialog::InitDisplay(const Ref<FriendListModel>& player) {
    mPerson = player;
    mPlayer->Show(*player);
}

void FriendDetailDialog::OnBind(Binder& node) {
    node("mPlayer", mPlayer);
    node("Buttons1/mBtn1", [this] {
        CloseAlert();
        Systems().Player()->ShowPlayerInfoView("", mPerson->Uid);
    });
    node("Buttons1/mBtn2", [this] {
        CloseAlert();
        Systems().Chat()->ShowPrivateChatRoom(mPerson->Uid);
    });
    node("Buttons2/mBtn3", &FriendDetailDialog::OnClickDelete);
    node("Buttons2/mBtn4", &FriendDetailDialog::OnClickBlackList);
}

void FriendDetailDialog::OnClickDelete() {
    // The dialog closes in the callback, so it stays open until the friend has really been
    // deleted.
    const auto remove = [this] { PlayerFriends().DeleteFriend(mPerson->Uid, {this, &FriendDetailDialog::CloseAlert}); };
    UIManager::CreateConfirmAlert(Lang::GetString("friend_system_8"), {this, remove});  // "End this friendship?"
}

void FriendDetailDialog::OnClickBlackList() {
    // "{0} is your friend. End that, and put them on your blacklist?"
    UIManager::CreateConfirmAlert(Lang::GetString("friend_system_11", AsTyped(mPerson->Name)),
                                  {this, &FriendDetailDialog::PutOnBlackList});
}

void FriendDetailDialog::PutOnBlackList() {
    // Tested after the confirmation and not at the first click, so it judges the list as it is
    // when the request would go out. With no room nothing is sent and the dialog stays open.
    if (PlayerFriends().TellIfBlackListFull()) return;
    PlayerFriends().AddFriendToBlackList(mPerson->Uid, {this, &FriendDetailDialog::CloseAlert});
}
