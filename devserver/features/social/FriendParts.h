#pragma once
// What the files about friends and about mentors share.

#include "devserver/DevHandlers.h"

namespace Friends {

DevValue SocialRecord(DevPlayer& other);  // as all their lists show him
DevValue SocialRecords(DevPlayer& player, const DevValue& uids);
void Forget(DevValue& uids, const std::string& uid);
DevPlayer& OtherPlayerIn(DevPlayer& player, const SFSObject& body);  // or the command is refused
DevValue PlayersCalled(DevPlayer& player, int32_t kingdom, const std::string& name);
void LetApprenticesWork(DevPlayer& player);

}  // namespace Friends
