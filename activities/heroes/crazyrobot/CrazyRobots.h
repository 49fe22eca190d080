#pragma once
// What others ask of the robots. Before the login there are none.
//
//   if (const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot("10100")) ...

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"

namespace CrazyRobot {

Ref<CrazyRobotModel> GetRobot(const std::string& id);
RefList<CrazyRobotModel> GetAllRobot();          // those that he owns and those that he can get, by their ids
float GetEffectDisplayValue(GameEffect effect);  // what they add to an effect
int32_t GetDisplayRobotId();                     // the one that stands in his city

// ---- the next battle ----
void SetChooseHeroList(std::vector<std::string> uuids);  // who fights beside the robot
bool IsChosenHero(const std::string& uuid);

// ---- windows ----
void ShowView();
// His robots, with that one in front, at its level (0), skills (1) or weapon (2); or at which level he gets any.
void ShowRobot(const std::string& id, int32_t tab = 0);

}  // namespace CrazyRobot
