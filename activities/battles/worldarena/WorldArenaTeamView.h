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
    void RefreshStartMarchBtn();
    void ClickStartMarch();
    void ClickResetTeam();

    const Ref<ActivityWorldArena> mActivity;
    Ref<UIHotImage> sprRank;
    Ref<StyledText> lblRank, lblTotalScore, lblTotalGame, lblTotalRate;
    Ref<Node> mTeams, BtnBattleReportRedPoint;
    Ref<StyledButton> BtnStartMatch;
    SerialDisposable mNextTime;
};

}  // namespace WorldArena
