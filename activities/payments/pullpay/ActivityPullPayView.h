#pragma once
// The page of all six events.

#include "ui/core/UIObject.h"

class ActivityTaskList;

namespace PullPay {

class PullPayActivity;

class ActivityPullPayView : public UIItem {
public:
    explicit ActivityPullPayView(Ptr<PullPayActivity> activity);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<PullPayActivity> mActivity;
    Ref<UIHotImage> m_hotBg;
    Ref<StyledText> m_lblTip, m_lblStage, m_stageTips;
    Ref<CountdownLabel> m_lblTime;
    Ref<ActivityTaskList> m_tableNode;
};

}  // namespace PullPay
