#pragma once
// What marches do at their targets, for the files that share it: battles and hunts (MarchFights.cpp), goods
// (MarchGoods.cpp), and stays at an ally's, in buildings and in forts (MarchStays.cpp).

#include <span>

#include "alliance/core/AllianceEventDataProvider.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace Fights {

using Team = std::vector<DevValue*>;  // marches that arrive together; the leader's is the first

constexpr const char *winPush = "push.world.march.win", *failPush = "push.world.march.fail";

// ---- one of two armies, from marches and from those at home (MarchSide.cpp) ----

class Side {
public:
    Side(DevServer& server, const Team& marches);
    void AddThoseAtHome(DevPlayer& lord);
    void AddGuards(DevPlayer& lord, DevValue& count);  // a fortress has its own, who fight for a lord, but aren't his

    int64_t Attack() const;
    int64_t Load() const;  // by weight: what soldiers can carry, with the effects that the client's march page counts
    DevReports::Army ToArmy(DevPlayer& leader) const;  // the form for reports
    // Sends what the army has lost to the hospitals; returns how many these are. Those who find no bed are dead.
    int64_t Wound(DevReports::Army& army, DevPlayer& enemy);
    int64_t FallenGuards() const { return mFallenGuards; }  // whom no lord has lost

private:
    struct Unit {
        DevPlayer* lord;
        DevValue* kind;   // his record of these troops
        DevValue* count;  // how many are here; a defeat lowers it
        bool isOut, isTrap = false, isGuard = false, isInRally = false;
    };
    void AddMarch(DevPlayer& lord, DevValue& march);
    void AddAtHome(DevPlayer& lord, int32_t armyId, bool isTrap);
    void Escort(DevPlayer& lord, const DevValue* plane) { mPlanes[&lord] = plane ? *plane : DevValue(); }
    static void LoseTraps(const Unit& unit, int32_t lost);
    static int32_t LoseSoldiers(const Unit& unit, int32_t hurt, DevPlayer& enemy);
    double PercentOf(DevPlayer& lord, AttributeType bonuses) const;
    int64_t BonusOf(const Unit& unit, bool onlyAttack = false) const;
    double OrdinaryBonus(const Unit& unit, DevPlayer& lord, bool onlyAttack) const;
    double Bonus(const Unit& unit, DevPlayer& lord, std::span<const DevTeams::Strength> strengths,
                 bool onlyAttack) const;

    std::vector<Unit> mUnits;
    std::map<DevPlayer*, DevValue> mHeroes;
    std::map<DevPlayer*, DevValue> mPlanes;  // as in DevReports::Army
    int32_t mSupport = 0;                    // of his alliance's weapons for those at home, in percent
    DevPlayer* mStrongLeader = nullptr;      // of a strong rally
    int64_t mFallenGuards = 0;
    mutable std::map<std::pair<DevPlayer*, AttributeType>, double> mPercents;
};

// Nobody dies or is captured in the war of the camps, nor on an event's battlefield, which has a "status".
bool IsInEarnest(DevPlayer& lord, DevPlayer& enemy);

// ---- battles and hunts ----

bool FightAndTell(const Team& team, DevPlayer& defender, const Side& defenders);  // true: the team has won
void AttackCity(DevPlayer& lord, const Team& team, DevPlayer& defender);
void Hunt(DevPlayer& lord, const Team& team, const DevValue& monster);
void HuntAllianceBoss(DevPlayer& lord, const Team& team, const DevValue& part);
void FindNothing(DevServer& server, const Team& team);  // the target has disappeared while they were on their way
void AllTurnBack(DevServer& server, const Team& team, const char* push, const DevValue& details = {});
// Notes in the log of the loser's alliance what he has lost, and to whom.
void LogLoss(DevPlayer& loser, const DevValue& march, DevPlayer& winner, EnumAllianceEvent event,
             const std::vector<DevValue>& lossParams = {});

// ---- goods ----

std::map<DevPlayer*, DevRewards> Plunder(const Team& team, DevPlayer& defender);  // returns each attacker's loot
bool IsGround(EnumTileType type);                                                 // where marches can camp
void TakeTile(DevPlayer& lord, const Team& team);                                 // a field or a camp
void StopGathering(DevPlayer& lord, DevValue& march);
void HandOver(DevPlayer& lord, DevValue& march, DevPlayer& ally);  // its load, as a gift

// ---- stays ----

DevPlayer* LeaderOf(DevServer& server, const Team& garrison);  // who defends a place with these troops; null: nobody
void KeepThere(DevPlayer& lord, DevValue& march, const DevValue& times);
void EnterBuilding(DevPlayer& lord, const Team& team, DevValue& building);  // an alliance's
void EnterFort(DevPlayer& lord, const Team& team, DevValue& fort);

}  // namespace Fights
