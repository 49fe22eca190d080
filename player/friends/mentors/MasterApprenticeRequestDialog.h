/*
 * One alert body with two public ways in, one given a role and one without; both share the same
 * title, heading, tabs and table of players.
 */
#pragma once
// Finds masters and apprentices, or answers those who ask.

#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "ui/alerts/UIAlertBody.h"

class MasterApprenticeRequestDialog : public UIAlertBody {
public:
    using Role = MasterApprenticeCtrl::Role;

    void ShowSearchView(Role role);
    void ShowRequestView();

private:
    // Unscoped and based on int32_t, so its values compare directly with the index that
    // OnTabChanged receives: 0 for MastersTab, 1 for ApprenticesTab.
    enum Tab : int32_t { MastersTab, ApprenticesTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t tab);
    void OnClickSearch();
    void SearchFor(const std::string& name);
    void ShowPlayers();

    bool mIsSearch = false;
    Role mRole = Role::Master;  // of the players in the list
    MasterApprenticeModel::Players mFoundPlayers;
    Ref<StyledText> mTitle, mHeading, mEmptyHint;
    Ref<StyledTabView> mTabs;
    Ref<Node> mSearchPart;
    Ref<InputField> mSearchInput;
    Ref<TableView> mPlayers;
};
