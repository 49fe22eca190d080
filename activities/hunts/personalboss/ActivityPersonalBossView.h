#pragma once
// The page of the personal bosses: each with its robot, its rewards and a button to attack it.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace PersonalBoss {

class RTSPersonalBossActivity;

class ActivityPersonalBossView : public UIItem {
public:
    ActivityPersonalBossView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void AskAfterRest();
    void ShowNextAttack();

    const Ref<RTSPersonalBossActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mBosses;
    Ref<StyledText> mAttacksLeft;
    Ref<CountdownLabel> mNextAttack;
    SerialDisposable mRestCheck;
};

}  // namespace PersonalBoss
