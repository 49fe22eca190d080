/*
 * Keeps the players whom somebody has blocked in chat, as entries under "chatShield". "chat.lock"
 * looks for a duplicate and a full list before BlockInChat makes a new entry from the other's
 * public data. Removal goes by the entry's own "uuid" instead, which the client gets with the list
 * or with the reply to the lock.
 */
#include "devserver/features/social/BlockListHandlers.h"

#include "devserver/DevHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"

void BlockInChat(DevPlayer& player, const std::string& uid) {
    const DevValue other = PublicInfo(player.Server, uid);
    if (other.IsNone()) throw DevError("block_list_no_such_player");
    // A second call for the same uid changes nothing. The limit is left to the callers.
    if (player["chatShield"].Find("other", uid)) return;
    DevValue entry = other.Only({"name", "pic", "picVer", "power", "abbr", "serverId"});
    player["chatShield"].Add(entry.Merge({{"other", uid}, {"uuid", player.NewUuid()}}));
}

namespace {

DevValue BlockPlayer(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.GetUtfString("uid");
    // Asked before the limit, so blocking somebody again is no error even when the list is full.
    if (player["chatShield"].Find("other", uid)) return {};
    // "Your blacklist is full."
    if (player["chatShield"].Size() >= player["dataConfig"]["chatShieldMax"].Int()) throw DevError("friend_system_29");
    BlockInChat(player, uid);
    return {{"chatShield", DevValue::List({player["chatShield"].Get("other", uid)})}};
}

}  // namespace

void AddBlockListHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) {
        for (DevValue& entry : player["chatShield"])
            entry["power"] = PublicInfo(player.Server, entry["other"].Text())["power"].Long();
    });
    server.Handle("chat.shield.list", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"chatShield", player["chatShield"]}};
    });
    server.Handle("chat.lock", BlockPlayer);
    server.Handle("chat.unlock", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        const std::string uuid = body.GetUtfString("uuid");
        player["chatShield"].RemoveWhere("uuid", uuid);
        return {{"uuid", uuid}};
    });
}
