#pragma once
// Shows what a new VIP level brings, and closes by itself. isSuper: the window of the super levels, and of all levels
// under the new VIP table.

#include "ui/alerts/UIAlertBody.h"

class VipUpgradeView : public UIAlertBody {
public:
    explicit VipUpgradeView(bool isSuper);
    static void Open(bool isSuper, int32_t oldLevel, int32_t newLevel);

private:
    void OnBind(Binder& node) override;
    void OnShow() override;
    void OnHide() override;
    void ShowLevels(int32_t oldLevel, int32_t newLevel);

    const bool mIsSuper;
    Ref<StyledText> mTitle, mNewLevel;
    Ref<Node> mInactive;  // says that the new level has no effect while VIP is inactive
    Ref<TableView> mRaised;
    SerialDisposable mCloseTimer;
};
