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

    void OnRalliesChanged();
    void ShowRally(const Ref<MassMarchTeamModel>& rally);
    void Refresh();  // all that changes by itself; called each second
    void ShowTop(int32_t now);
    void ShowCounts(int64_t ownCount, int64_t otherCount, int64_t troops, int64_t maxTroops);
    void ShowMembers();
    void ShowButtons(int32_t now);
    bool IsOwnRally() const;
    RefList<MassMarchTeamMemberModel> MembersThatCount() const;

    Ref<MassMarchTeamModel> mRally;
    bool mIsMarching = false;
    std::set<std::string> mExpanded;  // by the uuids of their marches

    Ref<AllianceWarCellUpper> mBand;
    Ref<TableView> mMembers;
    Ref<Slider> mProgress;
    Ref<StyledText> mOwnCount, mOtherCount, mStatusText, mTroopsText;
    Ref<Node> mBackgroundAttack, mBackgroundDefend, mBonusButton, mBottom, mSupportButton, mGoHomeButton;
    Ref<StyledButton> mDismissButton, mJoinButton, mStartEarlyButton;
    Ref<UIRedPointDigital> mEarlyStartsLeft;
};
