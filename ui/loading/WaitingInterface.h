#pragma once
// The busy screen of the whole client: it takes every touch while the client waits for the server.
// UIManager::ShowWaitInterface and HideWaitInterface show it.

#include "ui/core/UIView.h"

class WaitingInterface : public UIView {
public:
    static constexpr double IndicatorDelay = 0.03;  // seconds until the busy ring is seen, here and on a page

    void ShowWithAutoHideDuration(float durationInSec);  // 0 and less: until it is hidden
    // The one that is shown now only says that the client waits, and he plays on below it: so its ring appears slowly.
    // Until it is shown anew.
    static void LetTouchesThrough();

protected:
    void OnBind(Binder& node) override;
    void OnHide() override;

private:
    Ref<Node> mBusyIndicator;
};
