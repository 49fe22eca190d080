#pragma once
// The effects of all offices together.

#include "ui/alerts/UIAlertBody.h"

class OfficeGainEffectView : public UIAlertBody {
public:
    static void Open() { OpenAlert<OfficeGainEffectView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mEffects;
    Ref<Node> mEmptyHint;
};

// The button in the top bar of the list.
class OfficeGainEffectActionBarButton : public UIItem {
    void OnBind(Binder& node) override {
        node("btnIconButton", [] { OfficeGainEffectView::Open(); });
    }
};
