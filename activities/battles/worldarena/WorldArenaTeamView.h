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
    Ref<UIHotImage> mRankIcon;
    Ref<StyledText> mRankName, mScore, mWins, mWinRate;
    Ref<Node> mTeams, mReportRedDot;
    Ref<StyledButton> mMatchButton;
    SerialDisposable mWaitTimer;
};

}  // namespace WorldArena
