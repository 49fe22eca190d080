#pragma once
// The page of achievements: a card for each series.

#include "ui/core/UIObject.h"

class AchievementView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView();

    Ref<TableView> mListContainer;
};
