#pragma once
// The groups of tasks that bring score. A press on a group shows its tasks, or collects the group's score once all are
// done.

#include "ui/core/UIObject.h"

namespace BattlefieldPass {

class BattlefieldPassActivity;

class BattlefieldPassTaskView : public UIItem {
public:
    BattlefieldPassTaskView();

    void RefreshView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<TableView> mGroups;
    Ref<StyledText> mTip;
};

}  // namespace BattlefieldPass
