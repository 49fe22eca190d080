#pragma once
// Shown over the battlefield of single players: the time left, how many are left, and the way out.

#include "ui/main/IMainUIProperty.h"

class SinglePVPInfoItem : public IMainUIProperty {
public:
    SinglePVPInfoItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowNumbers();

    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mPlayerCount;
};
