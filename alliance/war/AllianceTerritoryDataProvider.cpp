/*
 * Both checks go through one command, check.if.storage: the player's own is the kick-out check
 * with his own uid, and only a reply whose "ret" is exactly 1 gives true.
 */
#include "alliance/war/AllianceTerritoryDataProvider.h"

#include "alliance/core/AllianceCommon.h"
#include "net/Command.h"

void AllianceTerritoryDataProvider::RequestCheckIfStorageInTerritory(Callback<bool> callback) {
    RequestKickoutMemberCheckIfStorageInTerritory(Alliances::Me().Uid, callback);
}

void AllianceTerritoryDataProvider::RequestKickoutMemberCheckIfStorageInTerritory(const std::string& uid,
                                                                                  Callback<bool> callback) {
    Command("check.if.storage").PutUtfString("uid", uid).Send([callback](const SFSObject& reply) {
        callback(reply.EnsureGetInt("ret") == 1);
    });
}
