#pragma once
// A button of the ring menu around a selected building. Each kind is a row in BuildingMenuEntry.cpp; BuildingSpec.cpp
// lists the kinds of each building. Its texts don't change after it is created.

#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"

class BuildingLogic;
class QueueInfo;

NAMED_ENUM(MenuEntryKind, ActivitySignInLottery, AirForce, AirForceSupply, AirforceHandbook, AirforceRefitCenter,
           AirforceTechTrain, AllianceHelp, AllianceTroopReinforce, BattleFlag, BigBook, BuildingAllianceBox,
           BuildingExchangeHouse, BuildingHospital, BuildingStorage, Bussinessmen, CardSpeedUp, CentralizedStore,
           CityDefense, CollectRes, Faq, GoldSpeedUp, HQBuffs, HeroExchange, HeroRecruit, HeroRecycle, Individuation,
           Info, Joint, Manual, Notice, OfficialAppointment, OfficialCommand, Prison, Promote, Questionnaire, RTSClimb,
           ReBuildProduction, Refuge, ResBoostRemain, ResOutputBoost, SandArena, Science, SoldierStrengthen,
           SpecialTrain, SpeedUp, TDAssemblyPlant, TDTower, TrainFort, Train, TroopsInfo, TroopsWeapon,
           TroopsWeaponList, Upgrade, Vote, Watchtower)

// The tutorial's hand finds an entry by this.
enum class BtnEntryType {
    None = 0,
    Upgrade = 2,
    SpeedCard = 5,
    Alliance_Trade = 10,
    Science_Research = 11,
    Soldier_Train = 13,
    Heal = 19,
    Trap = 21,
    Alliance_Help = 23,
    Troops_Reinforce = 24,
    RTS_Attack = 26,
    Air_Force = 27,
    Air_Force_Supply = 30,
    ResCollect = 39,
    HeroCommand = 45,
    HeroAssign = 46,
    BigBook = 59,
    TDUpdateStar = 60
};

class BuildingMenuEntry : public Counted {
public:
    BuildingMenuEntry(MenuEntryKind kind, BuildingLogic& target);

    const MenuEntryKind Kind;
    BuildingLogic& Target;
    BtnEntryType EntryType{};
    std::string Icon, Name, MenuTopText, MenuBottomText;  // MenuTopText is always empty

    std::string GetEntryName() const;  // the name of its node, for the tutorial
    bool ShouldShow() const;           // false while the system that it needs is missing
    void OnClickCallback();            // runs its action and deselects the building
};

Ptr<QueueInfo> QueueOnBuilding(const BuildingLogic& logic);  // null if it has none
