#pragma once
// Lies over the battlefield of two alliances: their points, and who holds which building.

#include "ui/main/IMainUIProperty.h"

class AllianceArenaInfoItem : public IMainUIProperty {
public:
    AllianceArenaInfoItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowScore();

    Ref<StyledText> mSelfScore, mEnemyScore;
    Ref<Node> mBuildings;
};
