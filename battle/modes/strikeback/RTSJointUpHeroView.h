#pragma once
// The heroes with a bonus, and how to get them.

#include "ui/alerts/UIAlertBody.h"

class RTSJointUpHeroView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    Ref<Node> mHeroes;
};
