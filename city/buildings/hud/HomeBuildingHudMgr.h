#pragma once
// The items that are shown over one building: at most one of each type.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BuildingLogic;
class HudBuildingBubble;
class HudBuildingMenu;

enum class HomeBuildingHudType {
    Head_Clickable_Bubble = 0,
    Body_ProgressBar = 1,
    Foot_Name = 2,
    Head_Name = 3,
    Foot_Level = 4,
    Body_Menu = 5,
    Body_Unlock = 6,
    Body_Rest = 7,
    Guide_Build = 8
};

class HomeBuildingHudMgr {
public:
    explicit HomeBuildingHudMgr(BuildingLogic& target) : Target(target) {}

    BuildingLogic& Target;

    void ShowHud(HomeBuildingHudType type) { Unbuilt(); }
    void RemoveHud(HomeBuildingHudType type) { Unbuilt(); }
    void HideHudBuyType(HomeBuildingHudType type) { Unbuilt(); }
    void ResumeShowHudByType(HomeBuildingHudType type) { Unbuilt(); }
    void Refresh() { Unbuilt(); }
    void Clear(bool shouldClearInputState);

    Ptr<HudBuildingBubble> GetBubble() const;
    Ptr<HudBuildingMenu> GetMenu() const;
    Ptr<HudBuildingMenu> TryGetMenu();  // made when there is none: topmost, and scaled with the camera
};
