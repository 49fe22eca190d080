/*
 * Reckons what a kingdom's neighbours have done to a shared boss since it was last asked, instead
 * of acting on a timer. The record lies in the kingdom's data under the boss's key: the run's
 * start, the moment counted up to, and for each neighbour what he could deal and what he did.
 * BeginsAnew empties it for a new run and so must be asked before LetOthersStrike.
 */
#include "devserver/features/activities/hunts/SharedBosses.h"

#include "devserver/features/worldmap/DevCrossings.h"

namespace {

DevValue& BlowsOf(DevPlayer& lordOfKingdom, const SharedBoss& boss) {
    return lordOfKingdom.Kingdom()[boss.Rules]["blows"];
}

}  // namespace

bool SharedBoss::BeginsAnew(DevPlayer& player) const {
    const DevValue start = RunOf(RunningActivity(player, ActivityId)).start;
    DevValue& blows = BlowsOf(player, *this);
    if (blows["start"] == start) return false;
    blows = DevValue{{"start", start}, {"until", start}};
    return true;
}

void SharedBoss::LetOthersStrike(DevPlayer& player, const Strike& strike) const {
    DevValue& blows = BlowsOf(player, *this);
    const std::vector<DevPlayer*> lords = player.Server.Players(DevCrossings::KingdomOf(player));
    // Spreads the blows evenly over the time not yet counted: three lords and 40 minutes give
    // blows at minutes 10, 20 and 30.
    const int64_t countedUntil = blows["until"].Long(),
                  interval = (player.Now() - countedUntil) / (std::ssize(lords) + 1);
    int64_t time = countedUntil;
    for (DevPlayer* lord : lords) {
        time += interval;
        if (!lord->IsNeighbour()) continue;
        DevValue& record = blows["by"][lord->GameUid];
        // "able" is the total up to his last blow, so only the growth since then strikes.
        const int64_t ableDamage = NeighbourScore(*lord, ActivityId, StrengthPerPoint),
                      damage = ableDamage - record["able"].Long();
        // A small growth isn't noted, so it adds up: with a least blow of 50,000, a growth of
        // 30,000 waits until it has become, say, 60,000, and then strikes whole.
        if (damage < LeastBlow) continue;
        record["able"] = ableDamage;
        record["dealt"] = record["dealt"].Long() + strike(*lord, damage, time);
    }
    blows["until"] = player.Now();
}

int64_t SharedBoss::DealtBy(DevPlayer& neighbour) const {
    return std::as_const(BlowsOf(neighbour, *this))["by"][neighbour.GameUid]["dealt"].Long();
}
