#pragma once
// Picks players among the alliance's members or those of a room, or by a search. It stays open until its caller closes
// it.

#include "ui/bars/UIActionBarBaseView.h"

class AllianceMemberListData;

namespace Chat {

struct PlayerChooseListViewCellModel : Counted {
    std::string Name, Uid;
    int32_t HeadPicVer = 0;
    double Power = 0;
};

// What a click on another player does once SelectableCount players are selected. Normal: nothing. OverlaySelect: that
// player replaces the one who was selected first. IrreversibleSelect: the same, but a second click on a selected player
// does nothing. Unlimited has no such count.
enum class EnumSelectMode { Normal = 0, OverlaySelect = 1, IrreversibleSelect = 2, Unlimited = 3 };

class PlayerChooseListView : public UIActionBarBaseView {
public:
    // Both pages, or one of them. FriendList has no friends, but whom the caller offers: by default his alliance.
    enum class EnumTabType { All = 0, FriendList = 1, SearchList = 2 };
    using Players = RefList<PlayerChooseListViewCellModel>;
    using Uids = std::vector<std::string>;

    static Ref<PlayerChooseListView> Open();
    static Uids UidsOf(const Players& players);

    Callback<Ptr<PlayerChooseListView>, Players> OnChooseConfirm;
    EnumSelectMode SelectMode = EnumSelectMode::Normal;
    size_t SelectableCount = 1;  // 0: nobody can be selected. No caller changes it yet
    void SetBtnConfirmText(const std::string& text);
    // Offers the members of his alliance, or the given players. Those in excludedUids aren't shown.
    void InitAllianceMemberChooseView(const std::string& title, EnumTabType tabType, const Uids& excludedUids);
    void InitCustomChooseView(const std::string& title, EnumTabType tabType, const Uids& offeredUids,
                              const Uids& excludedUids);

private:
    enum class EnumAllianceMemberListState { None, Normal, Waiting, NotJoined };  // None: the caller's list

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void Begin(const std::string& title, EnumTabType tabType);
    void OnAllianceMembers(const Ref<AllianceMemberListData>& members);
    void OnClickSearch();
    void OnClickPlayer(const Ref<PlayerChooseListViewCellModel>& player);
    void Select(const Ref<PlayerChooseListViewCellModel>& player);
    void Deselect(const std::string& uid);
    bool IsExcluded(const std::string& uid) const;
    bool IsSelected(const std::string& uid) const;
    void ShowPage(bool isSearch);
    void UpdateTipState();

    Uids mExcludedUids;
    Players mSelected, mOffered, mFound;
    EnumAllianceMemberListState mMembersState{};
    bool mIsSearching = false, mHasSearched = false;

    Ref<StyledTabView> mTabs;
    Ref<Node> mSearchPart;
    Ref<InputField> mSearchInput;
    Ref<TableView> mPlayers;
    Ref<StyledText> mEmptyHint;
    Ref<StyledButton> mJoinAllianceButton, mConfirmButton;
};

}  // namespace Chat
