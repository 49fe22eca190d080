#pragma once
// For tests that go through all events.

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "devserver/DevServer.h"

namespace AllEvents {

// From the next login on.
inline void Run(DevServer& server) {
    for (const std::string& id : server.Read({"activities"}).Keys()) server.Activities.insert(DevValue(id).Int());
}

// Those that have a page and run now.
inline std::set<EnumActivityEventType> Open() {
    std::set<EnumActivityEventType> open;
    const ActivityDataProvider& events = Systems().Activity()->DataProvider();
    for (const EnumActivityEventType type : EnumValues<EnumActivityEventType>())
        if (events.IsActivityOpen(type) &&
            events.GetActivityInfoByType(type)->DisplayGroup != EnumActivityDisplayGroup::None)
            open.insert(type);
    return open;
}

}  // namespace AllEvents
