#pragma once
// The planes that guard the economic zone and the defence zone.

#include "ui/alerts/UIAlertBody.h"

class AirplaneGuardView : public UIAlertBody {
public:
    static void Open() { OpenAlert<AirplaneGuardView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mZones;
};
