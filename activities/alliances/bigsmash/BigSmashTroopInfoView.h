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
    void AskForStagesLeft();
    void ShowStagesLeft() const;
    void OnClickFight();
    void OnClickMember(const BigSmashTroopMemberModel& member);

    const Ref<BigSmashActivity> mActivity;
    Ref<Node> mCheckPoints, mStagesLeftButton, mDisbandButton;
    Ref<StyledText> mMemberCount;
    Ref<TableView> mMembers;
    Ref<StyledButton> mFightButton;
    std::string mStagesLeft;  // which he hasn't won yet: "3, 4"
    int32_t mStagesWon = -1;  // by his troop, when the page last asked for mStagesLeft
};

}  // namespace BigSmash
