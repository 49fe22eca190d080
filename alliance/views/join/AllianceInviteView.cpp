/*
 * Lists players who match a search, page by page, and lets an officer invite one of them or pay
 * for a recruitment message in the world chat. A search or a drag at the bottom takes a ticket
 * from mPager, Request sends it, and OnPage adds the reply to mFound. RefreshView then builds the
 * rows anew from mFound, so a change to that list shows once RefreshView has run. Derived views
 * supply the request, the sorting and what a click does.
 */
#include "alliance/views/join/AllianceInviteView.h"

#include <map>

#include "alliance/views/AllianceViewParts.h"
#include "alliance/views/members/AllianceInfoMemberCell.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/SearchDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

// A search may find players who are listed already, and only a search tells who has got the king's present.
void MergeDoubles(RefList<SearchResultPlayer>& players) {
    std::map<std::string, Ref<SearchResultPlayer>> playersByUid;
    std::erase_if(players, [&](const Ref<SearchResultPlayer>& player) {
        // emplace leaves an entry that exists alone and returns it, so the first copy of a player
        // stays in its place and collects the flag of the later ones. If a player is listed
        // without the flag and a search finds him with it, the listed one gets the flag and the
        // new one is erased.
        const auto [first, isNew] = playersByUid.emplace(player->Uid, player);
        first->second->AdapterGranted |= player->AdapterGranted;
        return !isNew;
    });
}

int32_t RecruitmentPrice() { return Tuning().InviteCost.K1; }

// True means that the alert is already up, so the caller just has to return.
bool IsRefusedWithout(EnumAllianceAuthority right) {
    if (Alliances::May(right)) return false;
    UIManager::CreateConfirmAlert(Lang::GetString(115272));  // "Your rank doesn't allow that."
    return true;
}

// The server takes the gold.
void PostRecruitment() {
    if (!Systems().IAP()->ChecGoldAndShowGoToPay(RecruitmentPrice())) return;
    const std::string& name = Alliances::Mine().Name;
    const std::string unbroken = Replaced(name, " ", "\u00A0");  // the name stays in one line
    // "{0} is looking for new members. Join us!"
    Systems().Chat()->SendWorldMessage(Lang::GetString(115261, unbroken), "115261", Chat::POST_TYPE_INVITE, {name});
}

void AskToPostRecruitment() {
    if (IsRefusedWithout(EnumAllianceAuthority::SendRecruitmentMsg)) return;
    // "Post a call for new members in the kingdom's chat?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(115263), Lang::GetString("rts_war_game_request_now"),
                                          RecruitmentPrice(), &PostRecruitment);
}

// Lists players who have no alliance.
class AllianceInviteViewNew : public AllianceInviteView {
    void RequestData(const std::string& key, int32_t page, AllianceManager::OnPlayers onResult) override {
        Alliances::System().AllianceMgr.RequestNoAllianceUser(key, page, onResult);
    }

    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        if (IsRefusedWithout(EnumAllianceAuthority::SendInviteMember)) return;
        // The player is captured by copy, as the list may change while the question is open.
        // TakeOut needs that too: std::erase must not compare with a reference into the list it is
        // shifting.
        auto invite = [this, player] {
            Alliances::System().AllianceMgr.InvitePlayerToAlliance(player->Uid, player->Name.Value());
            TakeOut(player);
        };
        UIManager::CreateConfirmAlert(Lang::GetString(115271), {this, invite});  // "Invite this player to your..."
    }
};

}  // namespace

void AllianceSystem::ShowAllianceInviteView() { Alliances::OpenView<AllianceInviteViewNew>()->ShowView(); }

AllianceInviteView::AllianceInviteView() { SetAsset("alliancesystem/prefab/allianceinviteview.assetbundle"); }

void AllianceInviteView::OnCreateProvider() { SetActionBar(EProviderType::NORMAL_BACK); }

void AllianceInviteView::OnBind(Binder& node) {
    node("TitleNode/Title", mTitle)("TitleNode/BtnInvite", mRecruitButton, &AskToPostRecruitment);
    node("topNode/searchNode", mInput)("topNode/btnSearch", [this] { Search(mInput->GetText()); });
    node("VerticalTable", mPlayers)("NoResult", mNoResult);
}

void AllianceInviteView::OnInitializeComponent() {
    Alliances::ShowPrice(mRecruitButton, RecruitmentPrice());
    const auto loadMore = [this] {
        // Dragging again before the reply has come sends the same ticket again, because Next keeps
        // an unanswered one. Take then accepts one of the two replies.
        if (mPlayers->IsContentBottom(0) && HasMore()) RequestMore();
    };
    mPlayers->onTableViewEndDrag.AddListener({this, loadMore});
}

void AllianceInviteView::Search(const std::string& key) {
    // No ticket means that this key's list is already shown. An empty key is valid otherwise:
    // ShowView opens the list with it.
    if (const auto ticket = mPager.Search(key))
        Request(*ticket);
    else if (key.empty())
        ToastOf("search_needs_name");
}

void AllianceInviteView::Request(const SearchPager::Ticket& ticket) {
    auto onPage = [this, ticket](const RefList<SearchResultPlayer>& players, int64_t total) {
        // If "ab" and then "abc" are searched, the late reply for "ab" doesn't match the awaited
        // ticket and is dropped before it can touch mFound.
        if (mPager.Take(ticket)) OnPage(ticket, players, total);
    };
    RequestData(ticket.Key, ticket.Page, {this, onPage});
}

void AllianceInviteView::OnPage(const SearchPager::Ticket& ticket, const RefList<SearchResultPlayer>& players,
                                int64_t total) {
    if (ticket.Page == 1) {
        mFound.clear();
        mReceived = 0;
    }
    mFound.insert(mFound.end(), players.begin(), players.end());
    // Counts what came, before doubles are merged. If 20 arrive and 2 are doubles, mFound grows by
    // 18, and its size could never reach the total.
    mReceived += std::ssize(players);
    // An empty page ends the list whatever total came with it: with 37 received and 200 told,
    // mTotal becomes 37 and HasMore turns false.
    mTotal = players.empty() ? mReceived : total;  // one of the searches always tells 200
    MergeDoubles(mFound);
    SortList();
    RefreshView();
    if (ticket.Page == 1) mPlayers->ResetScroll();
}

void AllianceInviteView::SetOfflineDisplay(bool showOffline) {
    mShowsOffline = showOffline;
    // With an empty list RefreshView would show the "no result" node, even while the first page is
    // still on its way.
    if (!mFound.empty()) RefreshView();
}

void AllianceInviteView::TakeOut(const Ref<SearchResultPlayer>& player) {
    std::erase(mFound, player);
    RefreshView();
    // Without rows there is nothing left to drag, so the next page must be requested from here.
    if (mFound.empty() && HasMore()) RequestMore();
}

void AllianceInviteView::RefreshView() {
    RefList<AllianceMemberModel> members;
    for (const Ref<SearchResultPlayer>& player : mFound)
        members.push_back(AllianceMemberModel::FromSearchResult(*player));
    auto pick = [this](const Ref<AllianceMemberModel>& clicked) {
        // The rows hold models converted from mFound, so the click is led back to its player by
        // Uid. One who has left the list meanwhile is ignored.
        const auto found = std::ranges::find(mFound, clicked->Uid, &SearchResultPlayer::Uid);
        if (found != mFound.end()) OnClickCell(*found);
    };
    RowList rows;
    AllianceInviteCell::AddRows(rows, members, {{this, pick}, mShowsOffline});
    if (!members.empty()) rows.Add<AllianceListFooter>(HasMore());
    ShowRows(mPlayers, rows);
    mNoResult->SetActive(members.empty());
}

void AllianceListFooter::OnBind(Binder& node) { node("LblUpdateDesc", mText); }

void AllianceListFooter::Binding(bool hasMore) {
    mText->SetText(hasMore ? Lang::GetString(115189) : Lang::GetString(113912));  // "Pull up for more", "That is all"
}
