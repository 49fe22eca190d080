#pragma once
// A button of the ring menu around a selected building. BuildingSpec.cpp says which kind of building has which.

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BuildingLogic;

NAMED_ENUM(MenuEntryKind, ActivitySignInLottery, AirForce, AirForceSupply, AirforceHandbook, AirforceRefitCenter,
           AirforceTechTrain, AllianceHelp, AllianceTroopReinforce, BattleFlag, BigBook, BuildingAllianceBox,
           BuildingExchangeHouse, BuildingHospital, BuildingStorage, Bussinessmen, CardSpeedUp, CentralizedStore,
           CityDefense, CollectRes, Faq, GoldSpeedUp, HQBuffs, HeroExchange, HeroRecruit, HeroRecycle, Individuation,
           Info, Joint, Manual, Notice, OfficialAppointment, OfficialCommand, Prison, Promote, Questionnaire, RTSClimb,
           ReBuildProduction, Refuge, ResBoostRemain, ResOutputBoost, SandArena, Science, SoldierStrengthen,
           SpecialTrain, SpeedUp, TDAssemblyPlant, TDTower, TrainFort, Train, TroopsInfo, TroopsWeapon,
           TroopsWeaponList, Upgrade, Vote, Watchtower)

class BuildingMenuEntry : public Counted {
public:
    BuildingMenuEntry(MenuEntryKind kind, BuildingLogic& target) : Kind(kind), Target(target) {}

    const MenuEntryKind Kind;
    BuildingLogic& Target;

    bool ShouldShow() const { return Unbuilt(), true; }
};
