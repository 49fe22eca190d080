#pragma once
// The list of marches that are on their way to the player.

#include "ui/bars/UIActionBarBaseView.h"

class WatchtowerView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowEnemies();
    void ShowTurkeys();

    Ref<TableView> mEnemies;
    Ref<Node> mContent, mBottom, mNobodyComesText, mTurkeyPanel;
    int64_t mAttackTime = -1;  // that the countdown shows; -1: none yet
    Ref<StyledText> mWaveText;
    Ref<CountdownLabel> mWaveCountdown;
    Ref<StyledButton> mIgnoreButton;
    SerialDisposable mTurkeyTimer;
};
