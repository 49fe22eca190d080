#pragma once
// Finds a player on a server and names that player a moderator; lists the moderators of a server.

#include "ui/bars/UIActionBarBaseView.h"

class ModPlayerInfoCell;
class PlayerModel;

class MODManagerPopUpView : public UIActionBarBaseView {
public:
    enum class Tab : int32_t { Naming = 0, List = 1 };
    static void Open(Tab tab);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    bool CheckServerAndName() const;
    void OnClickSearch();
    void OnClickName();
    void OnClickServer(int32_t serverid);

    Ref<PlayerModel> mFoundPlayer;
    Ref<StyledTabView> mTabs;
    Ref<Node> mNamingPage, mListPage;
    Ref<InputField> mServerField, mNameField;
    Ref<ModPlayerInfoCell> mPlayerCard;
    Ref<TableView> mServers, mModerators;
};
