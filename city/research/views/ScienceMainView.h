#pragma once
// The institute's screen: the stages of common research, and the groups of precision research.

#include "ui/bars/UIActionBarBaseView.h"

class ScienceQueueStrip;

class ScienceMainView : public UIActionBarBaseView {
public:
    static void Open(const std::string& displayName, int32_t level, int32_t targetClassId);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowLevel(int32_t level);
    void ShowPage(int32_t index);
    void ShowStages(int32_t targetClassId);  // scrolls to the class and marks it; -1: none
    void ShowClasses();

    std::string mInstituteName;
    Ref<StyledTabView> mTabs;
    Ref<Node> mCommonPage, mPrecisionPage, mGroups;
    Ref<TableView> mStages;
    Ref<ScienceQueueStrip> mQueues;
};
