/*
 * Declares a search window that keeps players and alliances in separate lists, but has one pager,
 * one input field and one pair of state flags for both. A request and the handler of its result
 * both take a ticket of that pager.
 */
#pragma once
// Finds players and alliances by their names, page by page.

#include "alliance/views/join/SearchPager.h"
#include "net/data/SFSObject.h"
#include "ui/bars/UIActionBarBaseView.h"

class AllianceModel;
class SearchResultPlayer;

class SearchView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool SearchesAlliances() const;
    void OnTabChanged(int32_t index);
    void OnClickSearch();
    void OnTableEndDrag(Ptr<TableView> table);
    void Request(const SearchPager::Ticket& ticket);
    // A template because the two kinds of result differ in the element type of their lists.
    template <class T>
    void OnFound(const SearchPager::Ticket& ticket, const RefList<T>& found, int64_t total, int64_t max,
                 RefList<T>& all);
    void ForgetFound();
    void ShowFound();

    SearchPager mPager;
    RefList<SearchResultPlayer> mPlayers;
    RefList<AllianceModel> mAlliances;
    bool mHasMore = false, mHasSearched = false;
    Ref<StyledTabView> mTabs;
    Ref<InputField> mSearchInput;
    Ref<TableView> mPlayerList, mAllianceList;
    Ref<StyledText> mHint, mEndNote;
};
