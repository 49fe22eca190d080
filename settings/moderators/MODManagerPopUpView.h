#pragma once
// Finds a player on a server and makes him a moderator; lists the moderators of a server.

#include "ui/bars/UIActionBarBaseView.h"

class ModPlayerInfoCell;
class PlayerModel;

class MODManagerPopUpView : public UIActionBarBaseView {
public:
    static void Open(int32_t tab);  // 0: naming, 1: the list

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabClick(int32_t index);
    bool CheckServerAndName() const;
    void OnSearchClick();
    void OnBottomBtnClick();
    void OnServerCellClick(int32_t serverid);

    Ref<PlayerModel> mUserInfoModel;  // who was found
    Ref<StyledTabView> mTabBtns;
    Ref<Node> mNodeTab1Content, mNodeTab2Content;
    Ref<InputField> mInputServer, mInputName;
    Ref<ModPlayerInfoCell> mPlayerInfoCell;
    Ref<TableView> mGridTableView, mTableView;
};
