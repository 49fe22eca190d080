#pragma once
// Shown over the battlefield of the national war: what both servers hold there, the time left, and the way home.

#include "ui/main/IMainUIProperty.h"

class NationWarUiItem : public IMainUIProperty {
public:
    NationWarUiItem() : IMainUIProperty({SceneType::BigMap}) {}

    bool VisibleCondition() const override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshRows();

    std::vector<Ref<StyledText>> mServers, mFlagCounts, mStrengths;  // his own row, and the other
    Ref<CountdownLabel> mTimeLeft;
};
