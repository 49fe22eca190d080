#pragma once
// Lets the player choose a place for something that a feature puts on the map. The feature stores what it is, then
// calls StartPlacing, which first opens the map if necessary. Its controller overrides the virtual functions.

#include "engine/math/RapidVector2Int.h"
#include "worldmap/core/WorldMapSystem.h"

class MoveTileRenderProperty;

class WorldMapPlacingController : public KelSystemController<WorldMapSystem> {
public:
    explicit WorldMapPlacingController(WorldMapSystem& system);

    virtual bool IsPlacing() const = 0;  // something waits for its place; false once the map is left
    virtual void DoPlace();              // shows the preview in the middle of the view, unless one is shown
    void PlaceOnArrival();               // once no window lies over the map
    Ptr<MoveTileRenderProperty> Preview() const;

protected:
    void StartPlacing();
    virtual Ref<MoveTileRenderProperty> CreatePreview() { return nullptr; }  // initialized; none: it can't be placed
    // Despite its name, it moves no city: it sends the feature's request to put its object there.
    virtual void ConfirmToMoveCity(RapidVector2Int place) {}
    virtual void ForgetObject() {}  // once the map is left. After it, IsPlacing() must be false
    void OnSendToBack() override;

private:
    Ref<MoveTileRenderProperty> mPreview;
    SerialDisposable mArrival;
};
