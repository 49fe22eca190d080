#pragma once
// The base of what the campaign's layer keeps. The data come at the login and with pushes in every scene, and outlive each
// visit of the map; they end with the layer.

#include "scene/properties/processes/BindSetProperty.h"

class RTSZoneLayer;

class ZoneContainer : public Counted, public ISubsetInterface {
public:
    Ptr<RTSZoneLayer> ZoneLayer() const { return mZoneLayer; }  // none before the layer stands and after it
    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnExiting() override {}
    void ClearOnLeave() override { mZoneLayer = nullptr; }

protected:
    RTSZoneLayer* mZoneLayer = nullptr;
};
