/*
 * Keeps the things under way in a set: the insert claims a thing, and the callback given to
 * Finally releases it again.
 */
#include "net/SendOnce.h"

#include <set>

#include "engine/core/Slot.h"

void SendOnce(const std::string& thing, Command& command, Callback<SFSObject> onResponse) {
    static Slot<std::set<std::string>> underWay;
    if (!underWay->insert(thing).second) return;
    command.WaitingWhenLag()
        .Finally([thing] {
            if (underWay.IsFilled()) underWay->erase(thing);  // not at the program's end
        })
        .Send(std::move(onResponse));
}
