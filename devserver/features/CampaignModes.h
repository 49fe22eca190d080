#pragma once
// What the campaign's map is told of its modes.

#include "devserver/DevPlayer.h"

DevValue GveOfCampaign(DevPlayer& player);  // none without an alliance
DevValue RobotBossOf(DevPlayer& player);    // none while its event doesn't run

inline DevValue ModesOfCampaign(DevPlayer& player) {
    DevValue modes = {{"gve_levels", GveOfCampaign(player)}, {"rts_robot_boss", RobotBossOf(player)}};
    if (modes.Has("rts_robot_boss")) modes["ra"] = player.Kingdom()["robotBoss"]["luck"];
    return modes;
}
