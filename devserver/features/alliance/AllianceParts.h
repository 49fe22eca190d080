#pragma once
// What the files about alliances and their members share.

#include "devserver/features/alliance/AllianceHandlers.h"

class SFSObject;

namespace DevAlliances {

constexpr int32_t pageSize = 10;
constexpr const char* rankTooLow = "115272";  // "Your rank doesn't allow that."

// ---- requests ----
DevValue& AllianceIn(DevPlayer& player, const SFSObject& body, const char* key = "allianceId");
DevValue PageOf(const std::vector<DevValue>& all, const SFSObject& body, int32_t size = pageSize);
bool Mentions(const DevValue& text, const std::string& key);  // whatever the case

// ---- data for the client ----
DevValue PlayerInList(DevPlayer& player);
DevValue MemberInList(DevServer& server, const DevValue& member);
DevValue PublicRecord(DevServer& server, const DevValue& alliance);
int32_t KingdomOf(DevServer& server, const DevValue& alliance);

// ---- prices and names ----
// Keys of "alliance_cost": prices in gold, and two levels.
constexpr const char *renaming = "k1", *newTag = "k2", *newFlag = "k3", *founding = "k5", *levelToFoundForFree = "k6",
                     *levelToFound = "k8";
int32_t Cost(DevPlayer& player, const char* key);
bool IsTaken(DevPlayer& player, const char* key, const std::string& text);  // by another alliance of his kingdom

// ---- who comes and goes ----
void PushRights(DevPlayer& player);
void CheckRoomFor(DevPlayer& player, const DevValue& alliance);                // or the command is refused
void Withdraw(DevServer& server, DevValue& alliance, const std::string& uid);  // his application
void RemoveMember(DevServer& server, DevValue& alliance, const std::string& uid);

// ---- joint work (AllianceWorkHandlers.cpp) ----
DevValue Rules(DevPlayer& player, std::string_view name);
std::string NameOf(DevServer& server, const DevValue& member);
// The next request for help, or the next gift. It replaces one that still waits from before he left and came back, or
// they would come twice as often.
void AwaitNext(DevPlayer& player, const char* event, double seconds, const DevValue& data);
// Its data count the "turn". The first come soon.
void AwaitNextTurn(DevPlayer& player, const char* event, double usualSeconds, const DevValue& data);
void PushHonor(DevPlayer& player);
void RaiseDeed(DevPlayer& player, const char* kind, int32_t count);  // for tasks: three helps at once count as three

}  // namespace DevAlliances
