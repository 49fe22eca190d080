#pragma once
// The player's own troop: its stages, its members with places for more, and the way to the fight.

#include "ui/bars/UIActionBarBaseView.h"

namespace BigSmash {

class BigSmashActivity;
struct BigSmashTroopMemberModel;

class BigSmashTroopInfoView : public UIActionBarBaseView {
public:
    BigSmashTroopInfoView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowCheckPoints();
    void GetUnFinishedStage();
    void BtnBottom2Click();
    void CellClickCallBack(const BigSmashTroopMemberModel& member);

    const Ref<BigSmashActivity> mActivity;
    Ref<Node> mCheckPointNode, mBtnLv, mBtnBottom1;
    Ref<StyledText> mText1;
    Ref<TableView> mTableView;
    Ref<StyledButton> mBtnBottom2;
    std::string mUnFinishedStage;
    int32_t mPointPass = -1;  // the troop's stages when that was asked for
};

}  // namespace BigSmash
