/*
 * Searches for players or alliances, page by page, and shows the results in one of two tables. A
 * click starts a search and a pull at the end of the table asks for the next page; each gets a
 * ticket from mPager, which Request sends along and OnFound checks when the answer comes. The
 * selected tab decides the kind of search and is read afresh each time. Whatever changes the
 * results ends in ShowFound, which draws the view from the members.
 */
#include "settings/SearchView.h"

#include "alliance/core/AllianceModel.h"
#include "alliance/views/join/AllianceSearchItem.h"
#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/controllers/SearchDataProvider.h"
#include "settings/CommanderBtnsView.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace {

constexpr int32_t minSearchLength = 3;

class SearchPlayerCell : public UIItem {
public:
    void Binding(const Ref<SearchResultPlayer>& player) {
        mPlayer = player;
        mHead->SetPlayerInfo(player->Uid, player->PicVer.Value());
        mName->SetText(AsTyped(player->Name.Value()));
        mAlliance->SetText(Lang::Labelled(Lang::GetString("shelves_alliance"),
                                          player->Abbr.empty() ? Lang::GetString(Lang::None) : AsTyped(player->Abbr)));
        mServer->SetText(Lang::GetString(108755) + std::to_string(player->ServerId));  // "VRX-S"
    }

private:
    void OnBind(Binder& node) override {
        // Reads mPlayer at the touch, so a row that was bound again opens the player it shows now.
        node("", [this] { CommanderBtnsView::Open(mPlayer); });
        node("PlayerIconNode", mHead)("Texts/NameLabel", mName);
        node("Texts/MyAlliNameLabel", mAlliance)("Texts/ServerLabel", mServer);
    }

    Ref<SearchResultPlayer> mPlayer;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mAlliance, mServer;
};

}  // namespace

void SearchView::Open() { UIManager::CreateActionBarView<SearchView>(); }

// "Search"
void SearchView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115269)); }

void SearchView::OnBind(Binder& node) {
    node("TypeTab", mTabs)("Top/searchInput", mSearchInput)("Top/btnSearch", &SearchView::OnClickSearch);
    node("List/PlayerGridView", mPlayerList)("List/AllianceTableView", mAllianceList);
    node("BottomLabel", mEndNote)("List/ExplainLabel", mHint);
}

void SearchView::OnInitializeComponent() {
    // SearchesAlliances relies on this order: index 1 is the alliances.
    mTabs->InitTabs({Lang::GetString("search_players"), Lang::GetString("search_alliances")});
    mTabs->onTabChanged.AddListener({this, &SearchView::OnTabChanged});
    for (const Ref<TableView>& table : {mPlayerList, mAllianceList})
        table->onTableViewEndDrag.AddListener({this, &SearchView::OnTableEndDrag});
    // Comes after InitTabs, as it reads the selected tab, and puts up the hint before anything has
    // been searched.
    ShowFound();
}

bool SearchView::SearchesAlliances() const { return mTabs->SelectedIndex() == 1; }

// What was found on the other tab is forgotten, and a page that is still on its way is dropped.
void SearchView::OnTabChanged(int32_t) {
    mSearchInput->SetText("");
    ForgetFound();
}

void SearchView::ForgetFound() {
    mPager = {};
    mPlayers.clear();
    mAlliances.clear();
    mHasSearched = false;
    ShowFound();
}

void SearchView::OnClickSearch() {
    const std::string key = mSearchInput->GetText();
    // Counted in UTF-16 units and not in bytes: two Chinese characters take six bytes in UTF-8 but
    // count as 2 here, which is too short. A short name also clears earlier results, so the hint
    // returns.
    if (Utf16Length(key) < minSearchLength) return ForgetFound();
    // The pager may give no ticket, and then nothing is sent.
    if (const auto ticket = mPager.Search(key)) Request(*ticket);
}

void SearchView::OnTableEndDrag(Ptr<TableView> table) {
    // mHasMore comes from the page taken last, so once all is shown a pull sends nothing.
    if (mHasMore && table->IsContentBottom(0)) Request(mPager.Next());
}

void SearchView::Request(const SearchPager::Ticket& ticket) {
    SearchDataProvider& provider = Systems().Player()->SearchDataProvider;
    if (SearchesAlliances()) {
        // The ticket is captured by copy, because the caller's own is gone by the time the answer
        // comes.
        const auto onFound = [this, ticket](const SearchResultProperty<Ref<AllianceModel>>& result) {
            OnFound(ticket, result.ResultList, result.Total, result.Max, mAlliances);
        };
        return provider.SearchAlliance(ticket.Key, ticket.Page, {this, onFound});
    }
    const auto onFound = [this, ticket](const SearchResultProperty<Ref<SearchResultPlayer>>& result) {
        OnFound(ticket, result.ResultList, result.Total, result.Max, mPlayers);
    };
    provider.SearchPlayer(ticket.Key, ticket.Page, {this, onFound});
}

// Adds one page to the list of its kind. T says what the answer holds, and it must fit the tab
// that is open now; an answer of the other kind is dropped before the pager is asked about its
// ticket.
template <class T>
void SearchView::OnFound(const SearchPager::Ticket& ticket, const RefList<T>& found, int64_t total, int64_t max,
                         RefList<T>& all) {
    // The other tab may have been searched for the same name.
    if (SearchesAlliances() != std::is_same_v<T, AllianceModel> || !mPager.Take(ticket)) return;
    // Cleared only when the first page has come, so earlier results stay in view while a new
    // search is on its way.
    if (ticket.Page == 1) all.clear();
    all.insert(all.end(), found.begin(), found.end());
    // The smaller count is the limit: with a total of 120, a max of 100 and 40 gathered, 40 < 100
    // means there is more. An empty page ends it too, or each pull would ask again without gaining
    // anything.
    mHasMore = !found.empty() && std::ssize(all) < std::min(total, max);
    mHasSearched = true;
    ShowFound();
}

void SearchView::ShowFound() {
    const bool showsAlliances = SearchesAlliances(), isEmpty = showsAlliances ? mAlliances.empty() : mPlayers.empty();
    mPlayerList->SetActive(!showsAlliances && !isEmpty);
    mAllianceList->SetActive(showsAlliances && !isEmpty);
    mEndNote->SetActive(!isEmpty);
    mHint->SetActive(isEmpty);
    // The list is empty both before a search and after one without results; this flag picks the
    // hint that fits.
    if (mHasSearched)
        mHint->SetText(Lang::GetString(showsAlliances ? 113998 : 113910));  // "Nothing was found.", "No player has..."
    else
        // "Type at least {0} characters."
        mHint->SetText(Lang::GetString(showsAlliances ? 113997 : Lang::TypeMore, minSearchLength));
    mEndNote->SetText(Lang::GetString(mHasMore ? 115189 : 113912));  // "Pull up for more", "That is all"
    // The hidden table gets its rows as well, so a list that was emptied leaves no old rows
    // behind.
    ShowRows<SearchPlayerCell>(mPlayerList, mPlayers);
    ShowRows<AllianceSearchItem>(mAllianceList, mAlliances);
}
