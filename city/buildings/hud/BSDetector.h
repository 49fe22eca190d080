#pragma once
// Decides once a second whether a bubble, bar or effect is shown over a building. BuildingSpec.cpp says which kind of building has which.

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BuildingLogic;

NAMED_ENUM(DetectorKind, ActivitySignInLottery, AirforceFreeLotteryTime, AirforceTrain, AllianceHelp, BarrackZzz,
           BluePrint, BuildingStorage, BuildingUpdateEffect, Bussinessmen, CollectArmy, CollectResource, FreeSpeedUp,
           GameBox, HalloweenCollection, HelpAndSupport, HelpMe, HospitalWounded, OfficerGuard, OfficerOffice,
           OutputBoost, Prison, ProgressHUD, RebuildProduction, RefugeEffect, RTSChallenge, RTSFirstWin, RTSGVE,
           RTSJoint, RTSResAttacked, RTSResReward, SandArena, ScienceSpec, StoryBook, TDAssemblyPlant, TDTower,
           UpgradeCondition, Vote, WallFire)

enum class StateCheckerGroup { Default = 0, Bubble = 1, Progress = 2, Effect = 3, Other = 4 };

class BSDetector : public Counted {
public:
    BSDetector(DetectorKind kind, BuildingLogic& target) : Kind(kind), Target(target) {}

    const DetectorKind Kind;
    BuildingLogic& Target;

    StateCheckerGroup Group() const { return Unbuilt(); }  // the place for which it competes
    bool IsShow() const { return Unbuilt(); }
    void Decide() { Unbuilt(); }
    void Reset() { Unbuilt(); }
    void Click() { Unbuilt(); }  // as a tap on its bubble
};
