#pragma once
// What the files about a kingdom share.

#include "devserver/features/worldmap/KingdomHandlers.h"
#include "worldmap/kingdom/KindomOfficerModel.h"

namespace Kingdoms {

constexpr const char* notNow = "110094";  // "That can't be done now."
constexpr int32_t hourSeconds = 3'600, daySeconds = 24 * hourSeconds;
inline int32_t NowInSec(DevPlayer& player) { return static_cast<int32_t>(player.Now() / 1000); }

// ---- its people (KingdomHandlers.cpp) ----

constexpr const char* king = OfficersModel::King;  // an office
DevPlayer* LordInOffice(DevServer& server, int32_t kingdom, const char* office);
DevValue& KingdomOfKing(DevPlayer& player);  // for what only the king may do: else the command is refused
DevPlayer& SubjectOf(DevPlayer& player, const std::string& uid);
DevValue AllianceOf(DevPlayer& lord);  // empty: he has none
// To everybody of that lord's kingdom, also in their cities, and to those who look at its map from elsewhere.
void Proclaim(DevPlayer& lord, const std::string& name, const DevValue& data);
int32_t NamedKingdom(DevPlayer& player, const SFSObject& body);  // none: where he is
// Serves requests about a throne that name no kingdom: they mean the one on his map, or else his own.
int32_t SeenKingdom(DevPlayer& player);
// In each reign a king has new presents and resources to hand out, and may change the totem once.
void BeginReign(DevPlayer& ruler);

// ---- what strengthens its people (KingdomBuffs.cpp) ----

DevValue TotemsOf(const DevValue& kingdom, DevPlayer& player);
DevValue ChangeTotem(DevPlayer& player, const SFSObject& body);
DevValue BuffsOnOffer(const DevValue& kingdom);
DevValue Decree(DevPlayer& player, const SFSObject& body);
DevValue GrantedTo(DevPlayer& lord);
void TellGrantedTo(DevPlayer& lord);
struct StrongholdEffect {
    std::string id;
    int32_t percent;
};
std::optional<StrongholdEffect> EffectOfStronghold(const DevValue& fort);  // none: it is no stronghold

// ---- the war for its throne (ThroneWarHandlers.cpp) ----

// Holding the throne for this long wins it at once; otherwise its holder at the end of the last stage has won.
constexpr struct {
    int32_t Hours, MinutesToHold;
} stages[] = {{1, 30}, {1, 15}};

// The times of a kingdom's present or next war, in seconds: these keys of its "throne". Its "opt" says when the throne
// first opened.
namespace War {
constexpr const char *Prepares = "st", *Begins = "ret", *LastStage = "o_t_s", *Ends = "et";
}
inline DevValue& WarOf(DevPlayer& lordOfKingdom) { return GroundOf(lordOfKingdom)["throne"]; }
inline DevValue TimesOf(const DevValue& war) {
    return war.Only({"opt", War::Prepares, War::Begins, War::LastStage, War::Ends});
}
bool IsAtWar(const DevWorld& world);
DevValue OfferedWarTimes(const DevValue& war, int32_t now);

// ---- its strongholds (StrongholdHandlers.cpp) ----

DevValue RewardsOfStronghold();  // for who holds one when the war ends

}  // namespace Kingdoms
