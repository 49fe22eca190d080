#pragma once
// One rally: its sides, its members, and what the player can do about it. It closes when the rally is gone.

#include <set>

#include "ui/bars/UIActionBarBaseView.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

class AllianceWarCellUpper;
class UIRedPointDigital;

class AllianceWarDetailView : public UIActionBarBaseView {
public:
    static void Open(const Ref<MassMarchTeamModel>& rally);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void RefreshDetailView();
    void SetDetailViewInfo(const Ref<MassMarchTeamModel>& rally);
    void UpdateTime();
    void SetTopPart(int32_t now);
    void SetMidPart();
    void SetBottomPart(int32_t now);
    bool IsLeaderUser() const;
    RefList<MassMarchTeamMemberModel> MembersThatCount() const;

    Ref<MassMarchTeamModel> mData;
    bool mOnMarching = false;
    std::set<std::string> mExpanded;  // by the uuids of their marches

    Ref<AllianceWarCellUpper> mUpper;
    Ref<TableView> mTableView;
    Ref<Slider> mClipper;
    Ref<StyledText> mOwnCount, mOtherCount, mStatusTxt, mArmyNum;
    Ref<Node> mBackgroundAttack, mBackgroundDefend, mBtnTouch, mBottom, mSupportBtn, mGoHomeBtn;
    Ref<StyledButton> mDismissBtn, mJoinBtn, mAttackImmediatelyBtn;
    Ref<UIRedPointDigital> mAttackCount;
};
