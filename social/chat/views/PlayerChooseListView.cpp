/*
 * Lets the player pick others from a list or by searching for a name, and hands the selection to
 * the caller's OnChooseConfirm. The caller opens the window, sets the mode, and then calls one of
 * the two Init methods, which fill mOffered from the alliance's members or from given uids. Search
 * results go to mFound. ShowPage draws either list with the same rows, and both pages share
 * mSelected, so a choice made on one is marked on the other. Answers from the server arrive later
 * and draw the current page again.
 */
#include "social/chat/views/PlayerChooseListView.h"

#include "alliance/core/AllianceMemberCtrl.h"
#include "engine/text/Format.h"
#include "player/PlayerSystem.h"
#include "player/controllers/SearchDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"

namespace Chat {
namespace {

using Player = PlayerChooseListViewCellModel;

class PlayerChooseListViewCell : public UIItem {
public:
    Callback<> onCellClicked;

    void SetData(const Player& player, bool isSelected) {
        mPlayerHead->SetPlayerInfo(player.Uid, player.HeadPicVer);
        // A name may contain something like a tag, such as "Ada<i>". It has to be shown as typed
        // and not read as markup.
        mName->SetText(AsTyped(player.Name));
        // Groups the digits by thousands, so 199190 is shown as "199,190".
        mPower->SetText(Lang::GetString(Lang::PowerOf, Format("{0:###,###}", player.Power)));
        mCheckedMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { onCellClicked(); });
        node("mPlayerHead", mPlayerHead)("Texts/mLblPlayerName", mName);
        node("Texts/mLblPlayerPower", mPower)("Check/mSprChecked", mCheckedMark);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPower;
    Ref<Node> mCheckedMark;
};

// Copies the values as they are now. A row doesn't follow later changes of the user, such as a new
// power.
Ref<Player> PlayerOf(const IMUserInfo& user) {
    const Ref<Player> player = Make<Player>();
    player->Uid = user.Uid;
    player->Name = user.Name();
    player->HeadPicVer = user.HeadPicVer;
    player->Power = user.Power;
    return player;
}

}  // namespace

Ref<PlayerChooseListView> PlayerChooseListView::Open() {
    return UIManager::CreateActionBarView<PlayerChooseListView>();
}

PlayerChooseListView::Uids PlayerChooseListView::UidsOf(const Players& players) {
    Uids uids;
    for (const Ref<Player>& player : players) uids.push_back(player->Uid);
    return uids;
}

void PlayerChooseListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void PlayerChooseListView::OnBind(Binder& node) {
    node("mTab", mTabs);
    node("mNodeSearch", mSearchPart)("mNodeSearch/mEditBox", mSearchInput);
    node("mNodeSearch/mBtnSearch", &PlayerChooseListView::OnClickSearch);
    node("Center/mPlayersTableView", mPlayers);
    node("Center/Tip/mLblSearchTip", mEmptyHint);
    node("Center/Tip/mBtnJoinAlliance", mJoinAllianceButton,
         [] { JoinAllianceJumper(/*backToUIMainAndJump=*/true).Goto(); });
    // Nothing here closes the window. The callback gets it as its first argument and can do that
    // itself.
    node("Bottom/mBtnConfirm", mConfirmButton, [this] { OnChooseConfirm(this, mSelected); });
}

void PlayerChooseListView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("chat_choose_members"), Lang::GetString("chat_choose_search")});
    mTabs->onTabChanged.AddListener({this, [this](int32_t index) { ShowPage(/*isSearch=*/index != 0); }});
}

void PlayerChooseListView::SetBtnConfirmText(const std::string& text) { mConfirmButton->SetButtonText(text); }

// ---- the players to choose from ----

void PlayerChooseListView::Begin(const std::string& title, EnumTabType tabType) {
    ActionProvider->SetTitle(AsTyped(title));
    mTabs->SetActive(tabType == EnumTabType::All);
    // ShowPage is called right after this. With the callback the page could be drawn twice, and
    // first for the wrong tab when the window is for searching alone.
    mTabs->SetSelectTab(0, /*sendCallback=*/false);
    ShowPage(tabType == EnumTabType::SearchList);
}

void PlayerChooseListView::InitAllianceMemberChooseView(const std::string& title, EnumTabType tabType,
                                                        const Uids& excludedUids) {
    mExcludedUids = excludedUids;
    const bool isMember = Me().IsInAlliance();
    // Set before Begin, because that draws the hint from it. Waiting shows no hint, while
    // NotJoined offers to join an alliance at once.
    mMembersState = isMember ? EnumAllianceMemberListState::Waiting : EnumAllianceMemberListState::NotJoined;
    Begin(title, tabType);
    if (isMember)
        Systems().Chat()->NetManager.NetRequestGetAllianceMemberList({this, &PlayerChooseListView::OnAllianceMembers},
                                                                     /*skipMe=*/true);
}

void PlayerChooseListView::OnAllianceMembers(const Ref<AllianceMemberListData>& members) {
    mMembersState = EnumAllianceMemberListState::Normal;
    mOffered.clear();
    for (const Ref<AllianceMemberModel>& member : members->AllianceMemberList) {
        if (IsExcluded(member->Uid)) continue;
        const Ref<Player>& player = mOffered.emplace_back(Make<Player>());
        player->Uid = member->Uid;
        player->Name = member->Name;
        player->HeadPicVer = member->PicVer;
        player->Power = static_cast<double>(member->Power);
        // The server's answer is the source of the power here, so it is passed on to the cached
        // user, from which PlayerOf reads it later.
        if (const auto user = Systems().Chat()->UserManager.TryGetUserFromCache(member->Uid))
            user->Power = player->Power;  // for the list of a room's members (InitCustomChooseView)
    }
    // He may have changed to the search while the answer was on its way. Drawing the current page
    // again keeps him where he is.
    ShowPage(mIsSearching);
}

void PlayerChooseListView::InitCustomChooseView(const std::string& title, EnumTabType tabType, const Uids& offeredUids,
                                                const Uids& excludedUids) {
    mExcludedUids = excludedUids;
    // Adds to mOffered, which is empty in a new window. The excluded uids must be stored before
    // this, as the filter reads them.
    for (const std::string& uid : offeredUids)
        if (!IsExcluded(uid)) mOffered.push_back(PlayerOf(*Systems().Chat()->UserManager.EnsureGetUser(uid)));
    Begin(title, tabType);
}

void PlayerChooseListView::OnClickSearch() {
    if (mSearchInput->GetText().empty()) return ToastOf("search_needs_name");
    const auto onFound = [this](const SearchResultProperty<Ref<IMUserInfo>>& found) {
        // Tells "not searched yet" from "nothing found", so that the hint about an unknown name
        // doesn't appear before the first answer.
        mHasSearched = true;
        mFound.clear();
        for (const Ref<IMUserInfo>& user : found.ResultList)
            if (!IsExcluded(user->Uid)) mFound.push_back(PlayerOf(*user));
        ShowPage(mIsSearching);
    };
    Systems().Player()->SearchDataProvider.SearchPlayerAsChatUser(mSearchInput->GetText(), {this, onFound}, /*page=*/1);
}

// If the caller excludes players, those whom he has selected before the list came are left out, too.
bool PlayerChooseListView::IsExcluded(const std::string& uid) const {
    if (uid.empty()) return true;
    // Without exclusions, selected players stay in the list, where they can be seen marked and
    // clicked away again.
    if (mExcludedUids.empty()) return false;
    return std::ranges::count(mExcludedUids, uid) > 0 || IsSelected(uid);
}

// ---- selecting. Players are compared by their uids, as the same one can be on both pages ----

bool PlayerChooseListView::IsSelected(const std::string& uid) const {
    return std::ranges::count(mSelected, uid, &Player::Uid) > 0;
}

void PlayerChooseListView::OnClickPlayer(const Ref<Player>& player) {
    if (IsSelected(player->Uid))
        Deselect(player->Uid);
    else
        Select(player);
    // All rows are drawn again and not just the clicked one, as selecting one player can take the
    // mark from another.
    mPlayers->RefreshDisplay();
    ImageExtension::SetGrayForUI(mConfirmButton->BG(), mSelected.empty());
}

void PlayerChooseListView::Select(const Ref<Player>& player) {
    const bool isFull = SelectMode != EnumSelectMode::Unlimited && mSelected.size() >= SelectableCount;
    if (isFull) {
        // A SelectableCount of 0 is full and empty at once. The second condition returns then,
        // since there is no first element to erase.
        if (SelectMode == EnumSelectMode::Normal || mSelected.empty()) return;
        // The one selected longest ago makes room. With two places, A and B selected and C
        // clicked, B and C remain.
        mSelected.erase(mSelected.begin());
    }
    mSelected.push_back(player);
}

void PlayerChooseListView::Deselect(const std::string& uid) {
    // A second click doesn't free the place, but Select can still replace the player when another
    // is clicked and all places are taken.
    if (SelectMode == EnumSelectMode::IrreversibleSelect) return;
    std::erase_if(mSelected, [&](const Ref<Player>& each) { return each->Uid == uid; });
}

// ---- display ----

void PlayerChooseListView::ShowPage(bool isSearch) {
    mIsSearching = isSearch;
    mSearchPart->SetActive(isSearch);
    ShowRows<PlayerChooseListViewCell>(mPlayers, isSearch ? mFound : mOffered,
                                       [this](PlayerChooseListViewCell& cell, const Ref<Player>& player) {
                                           // The callback holds its own reference to the player,
                                           // so he outlives a list that is cleared when a new
                                           // answer comes.
                                           cell.onCellClicked = {this, [this, player] { OnClickPlayer(player); }};
                                           cell.SetData(*player, IsSelected(player->Uid));
                                       });
    ImageExtension::SetGrayForUI(mConfirmButton->BG(), mSelected.empty());
    UpdateTipState();
}

void PlayerChooseListView::UpdateTipState() {
    using enum EnumAllianceMemberListState;
    const bool isWithoutAlliance = !mIsSearching && mMembersState == NotJoined;
    // An empty list is explained only once the members have arrived and he is away from his
    // kingdom. While the answer is awaited, or at home, the hint stays empty.
    const bool isAway = !mIsSearching && mMembersState == Normal && mOffered.empty() && IsCrossKingArea();
    std::string tip;
    if (isWithoutAlliance) tip = Lang::GetString(164324);  // "You aren't in an alliance. Join one, and..."
    if (isAway) tip = Lang::GetString(164344);             // "No members are here while you are away from..."
    // "Nobody has such a name."
    if (mIsSearching && mHasSearched && mFound.empty()) tip = Lang::GetString(115204);
    mEmptyHint->SetText(tip);
    mJoinAllianceButton->SetActive(isWithoutAlliance);
}

}  // namespace Chat
