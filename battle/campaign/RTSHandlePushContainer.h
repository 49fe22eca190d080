#pragma once
// The pushes that change the campaign, in whatever scene the player is.

#include "battle/campaign/ZoneContainer.h"
#include "engine/core/Disposable.h"

class SFSObject;

class RTSHandlePushContainer : public ZoneContainer {
public:
    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnLeave() override;

private:
    void HandleGVELevels(const SFSObject& push);
    void HandleResAttacked(const SFSObject& push);
    void HandleResRefresh(const SFSObject& push);
    void HandleActivityBossReport(const SFSObject& push);

    DisposableGroup mDisposable;
};
