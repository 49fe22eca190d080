#pragma once
// The league's sign-up stage: signing up, and the alliances that have done so.

#include "activities/alliances/alliancebattle/AllianceBattleModels.h"
#include "player/ranks/RankListTableView.h"
#include "ui/alerts/UIAlertBody.h"

namespace AllianceBattles {
class AllianceBattleSignUpList;
}

namespace BattleLeagues {

class ActivityBattleLeague;

// SignIn means sign-up.
class ActivityBattleLeagueSignInView : public UIItem {
public:
    ActivityBattleLeagueSignInView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityBattleLeague> mActivity;
    Ref<StyledText> mTip;
    Ref<StyledButton> mSignUpButton;
};

// Picks the members who fight, or shows them.
class ActivityBattleLeagueSignInDialog : public UIAlertBody {
public:
    ActivityBattleLeagueSignInDialog();
    void SetData(const RefList<AllianceBattles::AllianceBattleMemberInfoModel>& members);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshButton();
    void AskToSignUp();

    const Ref<ActivityBattleLeague> mActivity;
    int32_t mMemberCount = 0;
    Ref<StyledText> mTitle, mTip;
    Ref<AllianceBattles::AllianceBattleSignUpList> mMembers;
    Ref<StyledButton> mSignUpButton;
};

// The alliances that have signed up.
class ActivityBattleLeagueAllianceRankListView : public RankListTableView {
public:
    ActivityBattleLeagueAllianceRankListView();

private:
    void OnInitializeComponent() override;
    void GetMoreData();
    void OnEndDrag();

    const Ref<ActivityBattleLeague> mActivity;
};

}  // namespace BattleLeagues
