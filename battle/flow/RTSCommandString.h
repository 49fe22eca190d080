/*
 * Gives the names of the requests and pushes as compile-time constants, so that the code that uses
 * them, such as the table of BattleGames.cpp, shares one spelling.
 */
#pragma once
// The names of the requests and pushes for real-time battles and their campaign. Nobody listens to
// RTS_BOSS_REPORT_PUSH: the reports are asked for with RTS_BOSS_REPORT_LIST.

namespace RTSCommandString {

// One declaration for all names: each needs its own `*`, and constexpr makes the pointers
// themselves constant. These are plain C strings, so == compares addresses; compare their contents
// instead. Search by value as well as by name, since the two don't always match:
// RTS_FIELDRELEASE_ATTACK is "rts.attack.world.boss", while RTS_BOSS_ATTACK is
// "rts.robot.boss.attack". Some differ only in their ending, as the two fight results do with
// ".pata". A misspelt string still compiles.
inline constexpr const char *RTSGAMELEVEL_FIGHT_RESULT = "rts.send.fight.result",
                            *RTS_FIELD_ATTACK = "rts.attack.field.monster",
                            *RTS_FIELD_RESULT = "rts.send.field.monster.result", *RTS_START_FIGHT = "rts.start.fight",
                            *RTS_FIELDRELEASE_ATTACK = "rts.attack.world.boss",
                            *RTS_FIELDRELEASE_RESULT = "rts.send.world.boss.result",
                            *RTS_START_FIGHT_CLIMBTOWER = "rts.start.fight.pata",
                            *RTS_FIGHT_RESULT_CLIMBTOWER = "rts.send.fight.result.pata",
                            *RTS_CLIMB_ATTACK = "rts.climb.attack", *RTS_BOX_REWARD = "rts.box.reward",
                            *RTS_BOX_CD_CLEAR = "rts.box.cd.clear", *RTS_ALLIANCE_TACTICS = "rts.alliance.tactics",
                            *RTS_ALLIANCE_GVE_OPEN = "rts.alliance.gve.open",
                            *RTS_CHALLENGE_OPEN = "rts.challenge.open",
                            *RTS_UNLOCK_CHEST_GET = "rts.kaiyun.chest.reward",
                            *RTS_RES_LEVEL_REFRESH = "rts.res.level.refresh",
                            *RTS_RES_REWARD_GET = "rts.res.reward.get",
                            *RTS_RES_BATTLE_RECORD = "rts.res.battle.record",
                            *RTS_RES_PLACE_BUILDING = "rts.pvp.island.set", *RTS_BOSS_ATTACK = "rts.robot.boss.attack",
                            *RTS_BOSS_RESULT = "rts.robot.boss.settle",
                            *RTS_BOSS_REPORT_LIST = "rts.robot.boss.report.list",
                            *RTS_BOSS_REPORT_PUSH = "push.rts.robot.boss.report",
                            *RTS_STAGE_REWARD = "rts.stage.reward", *CLIMBTOWER_GET_INFO = "rts.enter.world.pata",
                            *CLIMBTOWER_UNLOCK = "rts.unlock.cloud", *GET_GUIDE_CMD = "get.guide.reward",
                            *RTS_ITEM_REFRESH = "rts.item.refresh";

}  // namespace RTSCommandString
