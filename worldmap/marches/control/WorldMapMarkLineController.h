#pragma once
// The line from the city of the alliance's leader to the place that the leader has marked.

#include "worldmap/core/WorldMapSystem.h"

class LineMarkProperty;
class MarchLineProperty;

class WorldMapMarkLineController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

private:
    void OnBringToFront() override;
    void OnSendToBack() override;
    void OnUnloaded() override { OnSendToBack(); }
    void DrawLine();

    Ref<MarchLineProperty> mLine;
    Ref<LineMarkProperty> mMark;
};
