#pragma once
// Looks for the game that belongs to the store's account, to go on with it on this device.

#include "ui/bars/UIActionBarBaseView.h"

class RetrieveAccount : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
};
