#pragma once
// A floor of a strike-back: four levels, of which he must win any one, and the heroes who have a bonus there.

#include "battle/modes/strikeback/StrikeBackModels.h"
#include "ui/alerts/UIAlertBody.h"

class ClimbTowerAttackBubble;
class ItemPresenter;

class RTSJointAttackView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnDestroy() override;
    void ShowView();
    void ShowUntilRenewal(const std::string& text);
    void ShowFloorAndRenewal(int32_t floor);
    void ShowWonFloor();
    void GoToNextFloor();
    void ShowAllPassed();
    void ShowFloor();
    void ShowStrongHeroes();
    void OnLevel(int32_t index);
    void CloseBubble();
    void OnSecretWar();

    Ref<Node> mFloorPart, mStrongHeroes;
    RefList<Node> mLevels;
    RefList<StyledText> mLabels;  // of the levels
    Ref<CountdownLabel> mFloor;
    Ref<StyledText> mStrongHeroesTitle, mAllWonText, mSecretWarHint;
    Ref<StyledButton> mSecretWarButton;
    Ref<ClimbTowerAttackBubble> mBubble;
    bool mIsShowingVictory = false;
    SerialDisposable mVictoryTimer, mRenewalTimer;
};
