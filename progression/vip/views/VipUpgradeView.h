#pragma once
// The player's VIP level rose: what grew with it. It closes by itself. isSuper: the window of the super levels, and
// of all levels under the new VIP table.

#include "ui/alerts/UIAlertBody.h"

class VipUpgradeView : public UIAlertBody {
public:
    explicit VipUpgradeView(bool isSuper);
    static void Open(bool isSuper, int32_t oldLevel, int32_t newLevel);

private:
    void OnBind(Binder& node) override;
    void OnShow() override;
    void OnHide() override;
    void SetData(int32_t oldLevel, int32_t newLevel);

    const bool mIsSuper;
    Ref<StyledText> LbTitle, LbTitle1;
    Ref<Node> Inactive;  // tells that what he has reached doesn't count yet
    Ref<TableView> UpgradeList;
    SerialDisposable mClosing;
};
