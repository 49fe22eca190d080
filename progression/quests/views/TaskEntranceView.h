#pragma once
// The window of quests: main quests, those of the day, and achievements.

#include "ui/bars/UIActionBarBaseView.h"

template <class T>
class ReactiveProperty;
class UIRedPointDigital;

class TaskEntranceView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowCount(int32_t tab, ReactiveProperty<int32_t>& count);  // on the tab's badge
    void OnTab(int32_t index);

    Ref<StyledTabView> mTabs;
    Ref<Node> mContent, mDailyLock;
    RefList<UIRedPointDigital> mBadges;
};
