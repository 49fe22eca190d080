#pragma once
// A button of the ring menu around a selected building. Each kind is a row in BuildingMenuEntry.cpp; BuildingSpec.cpp says
// which building has which. Its texts are those of the moment in which it was made.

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

// By which a guide hand finds an entry.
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
    std::string Icon, Name, MenuTopText, MenuBottomText;

    std::string GetEntryName() const;  // of its node, for the tutorial
    bool ShouldShow() const;           // never while the system that it opens is missing
    void OnClickCallback();            // its action; then no building is selected
};

// ---- what menus and bubbles share ----
Ptr<QueueInfo> QueueOnBuilding(const BuildingLogic& logic);
int32_t GoldToFinish(const QueueInfo& queue, bool isInstant);  // its free last seconds cost nothing
