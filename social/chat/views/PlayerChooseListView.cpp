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
#include "ui/richtext/AsTyped.h"

namespace Chat {
namespace {

using Player = PlayerChooseListViewCellModel;

class PlayerChooseListViewCell : public UIItem {
public:
    Callback<> onCellClicked;

    void SetData(const Player& player, bool isSelected) {
        mPlayerHead->SetPlayerInfo(player.Uid, player.HeadPicVer);
        mLblPlayerName->SetText(AsTyped(player.Name));
        mLblPlayerPower->SetText(Lang::GetString(Lang::PowerOf, Format("{0:###,###}", player.Power)));
        mSprChecked->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { onCellClicked(); });
        node("mPlayerHead", mPlayerHead)("Texts/mLblPlayerName", mLblPlayerName);
        node("Texts/mLblPlayerPower", mLblPlayerPower)("Check/mSprChecked", mSprChecked);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mLblPlayerName, mLblPlayerPower;
    Ref<Node> mSprChecked;
};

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

void PlayerChooseListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void PlayerChooseListView::OnBind(Binder& node) {
    node("mTab", mTab);
    node("mNodeSearch", mNodeSearch)("mNodeSearch/mEditBox", mEditBox);
    node("mNodeSearch/mBtnSearch", &PlayerChooseListView::OnClickSearch);
    node("Center/mPlayersTableView", mPlayersTableView);
    node("Center/Tip/mLblSearchTip", mLblSearchTip);
    node("Center/Tip/mBtnJoinAlliance", mBtnJoinAlliance,
         [] { JoinAllianceJumper(/*backToUIMainAndJump=*/true).Goto(); });
    node("Bottom/mBtnConfirm", mBtnConfirm, [this] { OnChooseConfirm(this, mSelectedList); });
}

void PlayerChooseListView::OnInitializeComponent() {
    mTab->InitTabs({Lang::GetString("chat_choose_members"), Lang::GetString("chat_choose_search")});
    mTab->onTabChanged.AddListener({this, [this](int32_t index) { ShowPage(/*isSearch=*/index != 0); }});
}

void PlayerChooseListView::SetBtnConfirmText(const std::string& text) { mBtnConfirm->SetButtonText(text); }

// ---- the players to choose from ----

void PlayerChooseListView::Begin(const std::string& title, EnumTabType tabType) {
    ActionProvider->SetTitle(AsTyped(title));
    mTab->SetActive(tabType == EnumTabType::All);
    mTab->SetSelectTab(0, /*sendCallback=*/false);
    ShowPage(tabType == EnumTabType::SearchList);
}

void PlayerChooseListView::InitAllianceMemberChooseView(const std::string& title, EnumTabType tabType,
                                                        const Uids& excludedUids) {
    mExcludedUids = excludedUids;
    const bool isMember = Me().IsInAlliance();
    mAllianceMemberListState = isMember ? EnumAllianceMemberListState::Waiting : EnumAllianceMemberListState::NotJoined;
    Begin(title, tabType);
    if (isMember)
        Systems().Chat()->NetManager.NetRequestGetAllianceMemberList({this, &PlayerChooseListView::OnAllianceMembers},
                                                                     /*skipMe=*/true);
}

void PlayerChooseListView::OnAllianceMembers(const Ref<AllianceMemberListData>& members) {
    mAllianceMemberListState = EnumAllianceMemberListState::Normal;
    mFriendList.clear();
    for (const Ref<AllianceMemberModel>& member : members->AllianceMemberList) {
        if (IsExcluded(member->Uid)) continue;
        const Ref<Player>& player = mFriendList.emplace_back(Make<Player>());
        player->Uid = member->Uid;
        player->Name = member->Name;
        player->HeadPicVer = member->PicVer;
        player->Power = static_cast<double>(member->Power);
        if (const auto user = Systems().Chat()->UserManager.TryGetUserFromCache(member->Uid))
            user->Power = player->Power;  // for the list of a room's members (InitCustomChooseView)
    }
    ShowPage(mIsSearching);
}

void PlayerChooseListView::InitCustomChooseView(const std::string& title, EnumTabType tabType, const Uids& offeredUids,
                                                const Uids& excludedUids) {
    mExcludedUids = excludedUids;
    for (const std::string& uid : offeredUids)
        if (!IsExcluded(uid)) mFriendList.push_back(PlayerOf(*Systems().Chat()->UserManager.EnsureGetUser(uid)));
    Begin(title, tabType);
}

void PlayerChooseListView::OnClickSearch() {
    if (mEditBox->GetText().empty()) return ToastOf("search_needs_name");
    const auto onFound = [this](const SearchResultProperty<Ref<IMUserInfo>>& found) {
        mHasSearched = true;
        mSearchList.clear();
        for (const Ref<IMUserInfo>& user : found.ResultList)
            if (!IsExcluded(user->Uid)) mSearchList.push_back(PlayerOf(*user));
        ShowPage(mIsSearching);
    };
    Systems().Player()->SearchDataProvider.SearchPlayerAsChatUser(mEditBox->GetText(), {this, onFound}, /*page=*/1);
}

bool PlayerChooseListView::IsExcluded(const std::string& uid) const {
    if (uid.empty()) return true;
    return !mExcludedUids.empty() && (std::ranges::count(mExcludedUids, uid) || IsSelected(uid));
}

// ---- selecting. Players are compared by their uids, as the same one can be on both pages ----

bool PlayerChooseListView::IsSelected(const std::string& uid) const {
    return std::ranges::count(mSelectedList, uid, &Player::Uid) > 0;
}

void PlayerChooseListView::OnClickPlayer(const Ref<Player>& player) {
    using enum EnumSelectMode;
    if (IsSelected(player->Uid)) {
        if (SelectMode == IrreversibleSelect) return;
        std::erase_if(mSelectedList, [&](const Ref<Player>& each) { return each->Uid == player->Uid; });
    } else {
        const bool isFull = SelectMode != Unlimited && mSelectedList.size() >= SelectableCount;
        if (isFull && (SelectMode == Normal || mSelectedList.empty())) return;
        if (isFull) mSelectedList.erase(mSelectedList.begin());
        mSelectedList.push_back(player);
    }
    mPlayersTableView->RefreshDisplay();
}

// ---- display ----

void PlayerChooseListView::ShowPage(bool isSearch) {
    mIsSearching = isSearch;
    mNodeSearch->SetActive(isSearch);
    ShowRows<PlayerChooseListViewCell>(mPlayersTableView, isSearch ? mSearchList : mFriendList,
                                       [this](PlayerChooseListViewCell& cell, const Ref<Player>& player) {
                                           cell.onCellClicked = {this, [this, player] { OnClickPlayer(player); }};
                                           cell.SetData(*player, IsSelected(player->Uid));
                                       });
    UpdateTipState();
}

void PlayerChooseListView::UpdateTipState() {
    using enum EnumAllianceMemberListState;
    const bool isWithoutAlliance = !mIsSearching && mAllianceMemberListState == NotJoined;
    const bool isAway = !mIsSearching && mAllianceMemberListState == Normal && mFriendList.empty() && IsCrossKingArea();
    std::string tip;
    if (isWithoutAlliance) tip = Lang::GetString(164324);  // "You are in no alliance. Join one, and you..."
    if (isAway) tip = Lang::GetString(164344);             // "No members are here while you are away from..."
    // "Nobody has such a name."
    if (mIsSearching && mHasSearched && mSearchList.empty()) tip = Lang::GetString(115204);
    mLblSearchTip->SetText(tip);
    mBtnJoinAlliance->SetActive(isWithoutAlliance);
}

}  // namespace Chat
