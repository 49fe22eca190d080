#pragma once
// What others need of the events of sign-ins, daily tasks and the calendar, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

class DynamicTaskActivity : public GameActivity<DefaultActivityInfo> {
public:
    void SendGetData(Callback<> callback = nullptr) { Unbuilt(); }
    void OnAllSystemInitEnd() override {
        GameActivity::OnAllSystemInitEnd();
        SendGetData();
    }
};

// Lends the anniversary's pool of heroes its name, picture and rules.
class ActivityLinkRecruitActivity : public GameActivity<SkinActivityInfoV2> {};

class MonthCheckInActivity : public GameActivity<DefaultActivityInfo> {
public:
    void OnLoginRequestReply(const SFSObject& reply) override { Unbuilt(); }
};

struct SpecialEventScheduleHandler {
    static Callback<> GetJumper(const std::string& activityId) {
        Unbuilt();
        return nullptr;
    }
};
