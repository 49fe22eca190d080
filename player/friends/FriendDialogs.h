#pragma once
// Where friends are made and lost.

#include "player/friends/FriendModels.h"
#include "ui/alerts/UIAlertBody.h"

class SocialPlayerItem;

// Who asks the player, whom he may ask, and who is on his black list.
class FriendManagementDialog : public UIAlertBody {
public:
    enum Tab : int32_t { Requests, Search, BlackList, TabCount };

    void OpenTab(int32_t tab);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowRequests();
    void ShowCandidates();  // recommended players, or those whom he has searched for
    void ShowBlackList();
    void OnClickRefresh();
    void OnAsked();
    void OnEndEdit();
    void OnClickSearch();

    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mPages;
    Ref<TableView> mRequests, mResults, mBlackList;
    Ref<Node> mNoRequestTip, mNoResultTip, mNoBlackListTip, mSplit;
    Ref<StyledText> mSearchLimit, mBlackListCount;
    Ref<InputField> mServerInput, mSearchInput;
    RefList<FriendListModel> mRecommended;
    bool mIsSearch = false;         // false: shows recommended players
    bool mHasAsked[TabCount] = {};  // each list is asked for when its tab is first seen
};

class FriendDetailDialog : public UIAlertBody {
public:
    void InitDisplay(const Ref<FriendListModel>& player);

private:
    void OnBind(Binder& node) override;
    void OnClickDelete();
    void OnClickBlackList();
    void PutOnBlackList();

    Ref<FriendListModel> mPerson;
    Ref<SocialPlayerItem> mPlayer;
};
