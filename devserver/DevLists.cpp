#include "devserver/DevLists.h"

#include <set>

namespace {

// Each name is that of the command and the list's key.
const std::set<std::string, std::less<>> plainLists = {"world.favo.del points"};

const std::set<std::string, std::less<>> listsInEitherForm = {
    "air.equips.strengthen.breakthrough materials",
    "al.member.item.del uuid",
    "chat.room.member.invite members",
    "chat.room.member.kick members",
    "chat.room.member.quitmult roomids",
    "chat.room.mk members",
    "create.alliance.boss points",
    "create.alliance.boss pos",
    "daily.gift.reward ids",
    "get.user.info.multi uids",
    "level.up.gem materials",
    "link.recharge.buy items",
    "plane.core.active uuids",
    "resolve.air.force.equip.batch uuids",
    "resolve.air.force.tetris.batch uuids",
    "rts.start.fight.pata heroes",
    "star.up.plane uuids",
};

bool IsReadable(const SFSValue& list, const std::string& name) {
    const bool isPlain = list.Type() != SFSType::Array;
    return isPlain == plainLists.contains(name) || listsInEitherForm.contains(name);
}

std::string UnreadableListAmong(const std::string& command, const SFSArray& elements) {
    for (const SFSObject& each : elements.Objects())
        if (const std::string key = UnreadableList(command, each); !key.empty()) return key;
    return "";
}

}  // namespace

std::string UnreadableList(const std::string& command, const SFSObject& body) {
    for (const SFSValue& each : body) {
        const std::string key(each.Key());
        if (each.IsList() && !IsReadable(each, command + " " + key)) return key;
        std::string inner;
        if (each.Is<SFSObject>()) inner = UnreadableList(command, each.As<SFSObject>());
        if (each.Type() == SFSType::Array) inner = UnreadableListAmong(command, each.Elements());
        if (!inner.empty()) return inner;
    }
    return "";
}
