#pragma once
// The buttons for the campaign's events and for the first purchase, also used on the first days' map and in the short
// campaign.

#include "ui/core/UIObject.h"

class RTSEventEntries : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRedPoint();
    void RefreshFirstRecharge();
    void PlayFirstRecharge();

    Ref<Node> mEventsButton, mRedDot, mFirstRechargeButton;
};
