#pragma once
// Starts the tutorial about downloads, once the main building is high enough.

#include "app/KelBaseSystem.h"

class PlayerSystem;

class DownloadGuideController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr const char* ShownKey = "BeginnerDownloadGuideSection";  // PlotViewCCB sets it

    bool IsAutoPopup() const;  // he is far enough, and hasn't had it yet

private:
    void OnLoaded() override;
    void ShowPopupView();
};
