#pragma once
// Lies over the map of the battle league: how long it lasts, and the way home.

#include "ui/main/IMainUIProperty.h"

class BattleLeagueInfoItem : public IMainUIProperty {
public:
    BattleLeagueInfoItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void CountDown();

    Ref<CountdownLabel> mTime;
};
