#pragma once
// The page of the daily tasks of players who have come back. Its source is BackFlowHardWorkActivity.cpp.

#include "ui/core/UIObject.h"

class ActivityTaskList;

namespace BackFlowHardWork {

class BackFlowHardWorkActivity;

class BackFlowHardWorkView : public UIItem {
public:
    BackFlowHardWorkView();
    ~BackFlowHardWorkView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<BackFlowHardWorkActivity> mActivity;
    Ref<StyledText> m_lblStage;
    Ref<CountdownLabel> m_lblTime, m_stageTips;
    Ref<ActivityTaskList> m_tableNode;
};

}  // namespace BackFlowHardWork
