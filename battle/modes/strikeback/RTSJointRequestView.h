#pragma once
// Where the player asks members to lend him heroes for strike-backs, and returns them.

#include "ui/core/UIObject.h"

class RTSJointRequestView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Launch();

    Ref<Node> mEmptyHint;
    Ref<TableView> mMembers;
};
