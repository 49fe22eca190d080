/*
 * Gives other features free functions over the robot activity, so that they need not fetch it
 * themselves. Each function looks the activity up anew. While there is none, the getters give
 * null, an empty list, 0 or false, the setter and ShowView do nothing, and ShowRobot shows a
 * notice.
 */
#include "activities/heroes/crazyrobot/CrazyRobots.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobotView.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"

namespace CrazyRobot {

namespace {

Ptr<CrazyRobotOperation> RobotEvent() { return GetActivity<CrazyRobotOperation>(); }

}  // namespace

Ref<CrazyRobotModel> GetRobot(const std::string& id) {
    return RobotEvent() ? RobotEvent()->DataProvider->GetRobot(id) : nullptr;
}

RefList<CrazyRobotModel> GetAllRobot() {
    return RobotEvent() ? RobotEvent()->DataProvider->GetAllRobot() : RefList<CrazyRobotModel>();
}

float GetEffectDisplayValue(GameEffect effect) {
    return RobotEvent() ? RobotEvent()->DataProvider->GetEffectDisplayValue(effect) : 0;
}

int32_t GetDisplayRobotId() { return RobotEvent() ? NumberOrZero(RobotEvent()->GetDisplayRobotId()) : 0; }

// Replaces the earlier list as a whole, so an empty list clears the choice that IsChosenHero looks
// through.
void SetChooseHeroList(std::vector<std::string> uuids) {
    if (RobotEvent()) RobotEvent()->DataProvider->ChooseHeroList = std::move(uuids);
}

bool IsChosenHero(const std::string& uuid) {
    return RobotEvent() && std::ranges::count(RobotEvent()->DataProvider->ChooseHeroList, uuid) > 0;
}

void ShowView() {
    if (RobotEvent()) RobotEvent()->ShowView();
}

void ShowRobot(const std::string& id, RobotTab tab) {
    if (!RobotEvent()) return ToastOf(Lang::ComingSoon);
    // Exactly the needed level is enough: if it is 8, a base of level 7 gets the notice and one of
    // level 8 the page.
    const int32_t neededLevel = RobotEvent()->DataProvider->UnlockMainCityLv;
    // "Opens at Command Centre level {0}"
    if (BaseLevel() < neededLevel) return ToastOf("artsmonster_levels_open_desc5", neededLevel);
    CrazyRobotView::Open(id, tab);
}

}  // namespace CrazyRobot
