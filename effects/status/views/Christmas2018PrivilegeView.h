#pragma once
// What the Christmas privilege brings, and how long. It closes when that ends.

#include "ui/bars/UIActionBarBaseView.h"

class Christmas2018PrivilegeView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTime();

    Ref<StyledText> mPrivilegeTimeLeft;
    RefList<StyledButton> mBuyButtons;
};
