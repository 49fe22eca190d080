#pragma once
// Shown over the battlefield of the big smash: its stage and time, what is left of the centre, and the way home.

#include "ui/main/IMainUIProperty.h"

class BigSmashInfoItem : public IMainUIProperty {
public:
    BigSmashInfoItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBars();

    Ref<StyledText> mStage, mGarrisonValue, mDefenceValue;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Slider> mGarrisonBar, mDefenceBar;
};
