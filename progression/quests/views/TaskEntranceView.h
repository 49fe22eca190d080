#pragma once
// The window of quests: main quests, those of the day, and achievements.

#include "ui/bars/UIActionBarBaseView.h"

class UIRedPointDigital;

class TaskEntranceView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTab(int32_t index);

    Ref<StyledTabView> mTabs;
    Ref<Node> mContent;
    RefList<UIRedPointDigital> mBadges;
};
