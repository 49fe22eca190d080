#pragma once
// The page of achievements: a card for each series.

#include "ui/core/UIObject.h"

class AchievementView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowSeries();

    Ref<TableView> mSeries;
};
