#pragma once
// Picks a player from a list that can be searched. The alliance's invitations and the king's choices derive from it.

#include "alliance/core/AllianceManager.h"
#include "alliance/views/join/SearchPager.h"
#include "ui/bars/UIActionBarBaseView.h"

class AllianceInviteView : public UIActionBarBaseView {
public:
    AllianceInviteView();
    void ShowView() { Search(""); }
    Callback<> OnPageFailed() override {
        RefreshView();  // which says that nobody is listed
        return nullptr;
    }

protected:
    virtual void RequestData(const std::string& key, int32_t page, AllianceManager::OnPlayers onResult) = 0;
    virtual void SortList() {}  // of mFound
    virtual void OnClickCell(const Ref<SearchResultPlayer>& player) = 0;
    void SetOfflineDisplay(bool showOffline);
    void RequestMore() { Request(mPager.Next()); }
    void TakeOut(const Ref<SearchResultPlayer>& player);  // of the list, but not of the number received

    Ref<StyledText> mTitle;
    Ref<IconNumberButton> mRecruitButton;
    RefList<SearchResultPlayer> mFound;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Search(const std::string& key);
    void Request(const SearchPager::Ticket& ticket);
    void OnPage(const SearchPager::Ticket& ticket, const RefList<SearchResultPlayer>& players, int64_t total);
    void RefreshView();
    bool HasMore() const { return mReceived < mTotal; }

    SearchPager mPager;
    int64_t mReceived = 0, mTotal = 0;
    bool mShowsOffline = true;
    Ref<InputField> mInput;
    Ref<TableView> mPlayers;
    Ref<Node> mNoResult;
};

// The last row of a list that comes page by page.
class AllianceListFooter : public UIItem {
public:
    void Binding(bool hasMore);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mText;
};
