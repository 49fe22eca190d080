/*
 * Keeps a raw pointer to the layer, which doesn't own it.
 */
#include "battle/campaign/ZoneContainer.h"

#include "battle/campaign/RTSZoneLayer.h"

void ZoneContainer::SetSuperset(Ptr<ISupersetInterface> super) { mZoneLayer = Cast<RTSZoneLayer>(super).Raw(); }
