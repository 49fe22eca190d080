#pragma once
// The items that are shown over one building: at most one of each type.

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

class BuildingLogic;
class HudBuildingBubble;
class HudBuildingMenu;
class Node;
class UIItem;

enum class HomeBuildingHudType {
    Head_Clickable_Bubble = 0,
    Body_ProgressBar = 1,
    Foot_Name = 2,
    Head_Name = 3,
    Foot_Level = 4,
    Body_Menu = 5,
    Body_Unlock = 6,
    Body_Rest = 7,   // nothing shows it
    Guide_Build = 8  // a hand, which isn't stored here as it closes by itself
};

class HomeBuildingHudMgr {
public:
    explicit HomeBuildingHudMgr(BuildingLogic& target);

    BuildingLogic& Target;

    void ShowHud(HomeBuildingHudType type);  // in his own city and a visited one
    void RemoveHud(HomeBuildingHudType type);
    void HideHudBuyType(HomeBuildingHudType type);  // by its type, until ResumeShowHudByType
    void ResumeShowHudByType(HomeBuildingHudType type);
    void Refresh();  // updates the level
    void Clear(bool shouldClearInputState);

    Ptr<UIItem> GetHud(HomeBuildingHudType type) const;
    bool HasHud(HomeBuildingHudType type) const { return mHuds.Find(type); }
    Ptr<HudBuildingBubble> GetBubble() const;
    Ptr<HudBuildingMenu> GetMenu() const;
    // Creates it if needed, but only while the building is shown.
    Ptr<HudBuildingBubble> TryGetBubble();
    Ptr<HudBuildingMenu> TryGetMenu();

private:
    template <class T>
    Ptr<T> TryGetHud(HomeBuildingHudType type);
    template <class T>
    Ref<T> CreateHud(HomeBuildingHudType type) const;
    Ptr<Node> GetBindingTransform(HomeBuildingHudType type) const;
    void ShowNameHud(HomeBuildingHudType type);

    OrderedMap<HomeBuildingHudType, Ref<UIItem>> mHuds;
};
