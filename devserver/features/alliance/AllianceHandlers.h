#pragma once
// Alliances, for other features of the game server. A kingdom keeps its own in "alliances", each in the client's form,
// with "members" ("uid", "rank", "jointime", "accPoint", "helpcount"; those who aren't players of this server also have
// a "name" and "power"), "applications", "log", "rights" and "shields"; and for joint work "helps", "levels" of its
// research, "taskPoints" and "chests" that need help.
//
// A player's events: "alliance.joined" before he is notified, and with the alliance's "uid" "alliance.left", then
// "alliance.dissolved" if he was the last.

#include "devserver/DevPlayer.h"

enum class EnumAllianceAuthority : int32_t;
enum class EnumAllianceEvent : int32_t;
enum class GameEffect : int32_t;

namespace DevAlliances {

constexpr int32_t PartsStore = 10'000;  // so many science parts fit into it
constexpr int32_t OfficerRank = 4;      // from this rank on, members manage its buildings

DevValue* Find(DevServer& server, const std::string& uid);
DevValue* Of(DevPlayer& player);          // null: he has none
DevValue& Own(DevPlayer& player);         // or the command is refused
DevValue& Membership(DevPlayer& player);  // his entry in "members", likewise
DevValue& OwnWithRight(DevPlayer& player, EnumAllianceAuthority right);
std::vector<DevPlayer*> Players(DevServer& server, const DevValue& alliance);
// Members of any alliance who aren't players of this server, in a kingdom (0: in all). They also have "abbr",
// "allianceId", "serverId", and a "mainCityLv" that fits their power.
DevValue OtherMembers(DevServer& server, int32_t kingdom = 0);
// One of an alliance's "members" does something: the others see that he was there.
void NoteDeed(DevServer& server, DevValue& member);
// An alliance as anybody may see it.
DevValue PublicRecordOf(DevServer& server, const std::string& uid);
// What the alliance's research adds to an effect. Its super weapons aren't included.
int32_t ResearchedEffect(DevServer& server, const DevValue& alliance, GameEffect effect);

DevValue RecordOf(DevPlayer& player);                    // whole, with his own part in it; none without an alliance
void PushUpdate(DevServer& server, DevValue& alliance);  // to all members, each his record
DevValue ScienceOf(DevPlayer& player);                   // what his alliance has researched, as replies have it
int32_t OpenHelps(DevPlayer& player);                    // requests of others that he can answer
DevValue FriendshipOf(DevPlayer& player);                // with which alliance his own is friends
void Log(DevServer& server, DevValue& alliance, EnumAllianceEvent type, const std::vector<DevValue>& params);
void Log(DevPlayer& member, EnumAllianceEvent type, const std::vector<DevValue>& params);  // if he has an alliance

void Join(DevPlayer& player, DevValue& alliance, int32_t rank = 1);  // notifies him and the others
void Expel(DevPlayer& member);                                       // likewise
void Apply(DevPlayer& player, DevValue& alliance, const std::string& message = "");

}  // namespace DevAlliances
