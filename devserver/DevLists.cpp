#include "devserver/DevLists.h"

#include <set>

namespace {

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

}  // namespace

std::string UnreadableList(const std::string& command, const SFSObject& body) {
    for (const SFSValue& each : body) {
        const std::string key(each.Key()), name = command + " " + key;
        const bool isArray = each.Type() == SFSType::Array;
        if (each.IsList() && !listsInEitherForm.contains(name) && isArray == plainLists.contains(name)) return key;
        if (each.Is<SFSObject>())
            if (const std::string inner = UnreadableList(command, each.As<SFSObject>()); !inner.empty()) return inner;
        if (isArray)
            for (const SFSObject& element : each.Elements().Objects())
                if (const std::string inner = UnreadableList(command, element); !inner.empty()) return inner;
    }
    return "";
}
