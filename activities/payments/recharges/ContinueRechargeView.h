#pragma once

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace ContinueRecharge {

class ContinueRechargeActivity;

class ContinueRechargeView : public UIItem {
public:
    ContinueRechargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void OnTabChanged(int32_t idx);

    const Ref<ContinueRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTabButton;
    Ref<ActivityTaskList> mTableView;
    int32_t mCurIdx = 0;
};

}  // namespace ContinueRecharge
