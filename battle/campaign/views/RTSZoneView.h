#pragma once
// The screen of the campaign's map: the room's name, and the controls at its edges.

#include "ui/bars/UIActionBarBaseView.h"

class RTSZoneView : public UIActionBarBaseView {
public:
    void CheckGveLock();  // shows the sign over the alliance's bases while they are closed, and removes it afterwards
    void OnCLickedBackItem() override;
    void OnUnloaded() override;

private:
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
    void DestroyGveLock();

    Ref<UIItem> mGveLock;
};
