#pragma once
// The war of the four kingdoms: each kingdom is a camp of its own, and while the war lasts there are strongholds and
// mines on all their maps.

#include "config/types/GameEffect.h"
#include "devserver/features/worldmap/DevHunts.h"

namespace DevFourKings {

int32_t CampOf(DevPlayer& lord);                           // 0: there is no war where he is
bool AreEnemies(DevPlayer& one, DevPlayer& other);         // in the war; its wounded go to the field hospital
int64_t EndOfVisit(DevServer& server);                     // visitors to another kingdom may stay until then; 0: no war
double EffectOn(DevPlayer& lord, GameEffect effect);       // that he has bought for his score
void PayForCure(DevPlayer& lord, const DevValue& troops);  // paid with his score; "id" and "count" of each kind

// ---- materials on the map, for DevHunts.cpp ----
DevValue TellMaterials(DevPlayer& viewer, const DevValue& materials);  // nothing: they have no details
// His troops have reached them: he gets a reward by mail and score, and they disappear.
void Explore(DevPlayer& lord, const DevHunt::Team& team, const DevValue& materials);

// ---- strongholds and mines, for DevForts.cpp ----
DevValue TellFort(const DevWorld& world, const DevValue& fort);  // its camp and times; none without a war
bool MayEnterFort(DevPlayer& lord, const DevValue& fort);        // to fight its holder, or to help him

}  // namespace DevFourKings
