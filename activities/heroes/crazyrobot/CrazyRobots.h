#pragma once
// The robots' data and windows for other features. There are no robots before the login.
//
//   if (const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot("10100")) ...

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"

namespace CrazyRobot {

Ref<CrazyRobotModel> GetRobot(const std::string& id);
RefList<CrazyRobotModel> GetAllRobot();          // owned ones and those that he can get, by id
float GetEffectDisplayValue(GameEffect effect);  // of the first robot that lists it, owned or not
int32_t GetDisplayRobotId();                     // the one that stands in his city

// ---- the next battle ----
void SetChooseHeroList(std::vector<std::string> uuids);  // sets the heroes who fight beside the robot
bool IsChosenHero(const std::string& uuid);              // one of those

// ---- windows ----
enum RobotTab : int32_t { AttributesTab, SkillsTab, WeaponTab };  // of a robot's page

void ShowView();
// Shows his robots with this one in front. If he has none yet, a notice says at which level he gets one.
void ShowRobot(const std::string& id, RobotTab tab = AttributesTab);

}  // namespace CrazyRobot
