#pragma once
// Who lends heroes for strike-backs: the player asks members, sees whom they have lent, and gives them back.

#include "ui/core/UIObject.h"

class RTSJointRequestView : public UIItem {
public:
    RTSJointRequestView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Launch();

    Ref<Node> mLabelNone;
    Ref<TableView> mNodeContent;
};
