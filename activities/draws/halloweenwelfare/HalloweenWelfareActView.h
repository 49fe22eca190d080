#pragma once
// The chests' page: the board, when the next one comes, and who has taken what.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace HalloweenWelfare {

class HalloweenWelfareActivity;

class HalloweenWelfareActView : public UIItem {
public:
    HalloweenWelfareActView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<HalloweenWelfareActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> HotImage;
    Ref<StyledText> m_canGetCountLb;
    Ref<CountdownLabel> m_timeLb;
    Ref<TableView> mScrollView;
    Ref<Node> BusyIndicator;
};

}  // namespace HalloweenWelfare
