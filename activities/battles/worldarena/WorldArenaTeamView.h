#pragma once
// His standing in the world arena, his three teams, and the next match.

#include "ui/core/UIObject.h"

namespace WorldArena {

class ActivityWorldArena;

class WorldArenaTeamView : public UIItem {
public:
    WorldArenaTeamView();
    void RefreshView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowWait();
    void OnChallenge();
    void OnClearTeams();

    const Ref<ActivityWorldArena> mActivity;
    Ref<UIHotImage> mSprRank;
    Ref<StyledText> mLblRank, mLblTotalScore, mLblTotalGame, mLblTotalRate;
    Ref<Node> mTeams, mBtnBattleReportRedPoint;
    Ref<StyledButton> mBtnStartMatch;
    SerialDisposable mWaitTimer;
};

}  // namespace WorldArena
