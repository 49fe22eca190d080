#include "city/buildings/hud/HomeBuildingHudMgr.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "ui/main/HudBuildingItems.h"

void HomeBuildingHudMgr::Clear(bool shouldClearInputState) {
    Unbuilt();  // the items
    if (shouldClearInputState) Systems().Building()->InputMgr().OnHudClear();
}

Ptr<HudBuildingBubble> HomeBuildingHudMgr::GetBubble() const { return Unbuilt(), nullptr; }
Ptr<HudBuildingMenu> HomeBuildingHudMgr::GetMenu() const { return Unbuilt(), nullptr; }
Ptr<HudBuildingMenu> HomeBuildingHudMgr::TryGetMenu() { return Unbuilt(), nullptr; }
