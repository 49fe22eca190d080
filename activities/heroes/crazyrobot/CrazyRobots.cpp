#include "activities/heroes/crazyrobot/CrazyRobots.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobotView.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"

namespace CrazyRobot {

namespace {

Ptr<CrazyRobotOperation> Event() { return GetActivity<CrazyRobotOperation>(); }

}  // namespace

Ref<CrazyRobotModel> GetRobot(const std::string& id) { return Event() ? Event()->DataProvider->GetRobot(id) : nullptr; }

RefList<CrazyRobotModel> GetAllRobot() {
    return Event() ? Event()->DataProvider->GetAllRobot() : RefList<CrazyRobotModel>();
}

float GetEffectDisplayValue(GameEffect effect) {
    return Event() ? Event()->DataProvider->GetEffectDisplayValue(effect) : 0;
}

int32_t GetDisplayRobotId() { return Event() ? NumberOrZero(Event()->GetDisplayRobotId()) : 0; }

void SetChooseHeroList(std::vector<std::string> uuids) {
    if (Event()) Event()->DataProvider->ChooseHeroList = std::move(uuids);
}

bool IsChosenHero(const std::string& uuid) {
    return Event() && std::ranges::count(Event()->DataProvider->ChooseHeroList, uuid) > 0;
}

void ShowView() {
    if (Event()) Event()->ShowView();
}

void ShowRobot(const std::string& id, int32_t tab) {
    if (!Event()) return ToastOf(Lang::ComingSoon);
    const int32_t needed = Event()->DataProvider->UnlockMainCityLv;
    // "Opens at Command Center level {0}"
    if (BaseLevel() < needed) return ToastOf("artsmonster_levels_open_desc5", needed);
    CrazyRobotView::Open(id, tab);
}

}  // namespace CrazyRobot
