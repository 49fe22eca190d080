// The events that the server runs.
#pragma once

#include "activities/framework/ActivityTypes.h"
#include "app/KelBaseSystem.h"
#include "app/KelSystemManager.h"
#include "engine/core/Unbuilt.h"

struct ActivityInfo {
    int64_t StartTime = 0, EndTime = 0;  // world seconds
    std::string FaQ_Id;
};

class ActivitySystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        bool IsActivityOpen(EnumActivityEventType type) const { return Unbuilt(); }
        ActivityInfo* GetActivityInfoByType(EnumActivityEventType type) const { return Unbuilt(); }
    } DataProvider;
    struct {
        void ShowActivityView(EnumActivityEventType type) { Unbuilt(); }
        void ShowDefaultView(EnumActivityDisplayGroup group) { Unbuilt(); }
    } UIControl;

    void ShowActivityView(EnumActivityEventType type) { UIControl.ShowActivityView(type); }
};

// For whoever isn't sure that there are events at all.
inline bool IsActivityOpen(EnumActivityEventType type) {
    Ptr<ActivitySystem> events = Systems().Activity();
    return events && events->DataProvider.IsActivityOpen(type);
}

inline Ptr<ActivityInfo> GetActivityInfoByType(EnumActivityEventType type) {
    Ptr<ActivitySystem> events = Systems().Activity();
    return events ? events->DataProvider.GetActivityInfoByType(type) : nullptr;
}
