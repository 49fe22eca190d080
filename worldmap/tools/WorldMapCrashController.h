#pragma once
// The player's city was destroyed: he has to have it rebuilt, elsewhere, before he goes on.

#include "worldmap/core/WorldMapSystem.h"

class SFSObject;
class UIAlertView;

class WorldMapCrashController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void CheckAndShowCrashView();
    void ReceivePushWorldUserCrash(const SFSObject&) { ShowCrashView(); }

private:
    void ShowCrashView();
    void SendRebuildCommand();
    void OnRebuilt(const SFSObject& reply);

    Ref<UIAlertView> mQuestion;
};
