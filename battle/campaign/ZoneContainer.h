#pragma once
// The base class for the data of the campaign's layer. They arrive at the login and by pushes, in every scene. They
// last as long as the layer, not just for one visit to the map.

#include "scene/properties/processes/BindSetProperty.h"

class RTSZoneLayer;

class ZoneContainer : public Counted, public ISubsetInterface {
public:
    Ptr<RTSZoneLayer> ZoneLayer() const { return mZoneLayer; }  // none before the layer exists, and after it has ended
    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnExiting() override {}
    void ClearOnLeave() override { mZoneLayer = nullptr; }

protected:
    RTSZoneLayer* mZoneLayer = nullptr;
};
