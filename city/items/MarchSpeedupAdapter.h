#pragma once
// The data about a march, or a member's march to a rally, that the speed-up window needs.

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "worldmap/marches/MarchState.h"

class IMarchSpeedupToolViewDataAdapter : public Counted {
public:
    virtual std::string Uuid() const = 0;
    virtual int32_t StartTime() const = 0;  // world seconds
    virtual int32_t EndTime() const = 0;
    virtual int64_t EndTimeInMilliSec() const { return int64_t{EndTime()} * 1000; }
    virtual EnumMarchState MarchState() const = 0;
};

// Created from a MarchQueueEntry, whose times are in milliseconds.
template <class Entry>
class MarchSpeedupToolViewMarchQueueEntryAdapter : public IMarchSpeedupToolViewDataAdapter {
public:
    explicit MarchSpeedupToolViewMarchQueueEntryAdapter(Ref<Entry> entry) : mMarch(std::move(entry)) {}

    std::string Uuid() const override { return mMarch->GetSpeedUpUuid(); }
    int32_t StartTime() const override { return static_cast<int32_t>(mMarch->StartTime / 1000); }
    int32_t EndTime() const override { return static_cast<int32_t>(mMarch->EndTime.Value() / 1000); }
    int64_t EndTimeInMilliSec() const override { return mMarch->EndTime.Value(); }
    EnumMarchState MarchState() const override { return mMarch->MarchState; }

private:
    Ref<Entry> mMarch;
};

// Made of a MassMarchTeamMemberModel. Each push of the rallies brings new ones: `find` answers which is his now.
template <class Member>
class MarchSpeedupToolViewMassMarchModelAdapter : public IMarchSpeedupToolViewDataAdapter {
public:
    MarchSpeedupToolViewMassMarchModelAdapter(const Member& member, Function<Ptr<Member>, std::string> find)
        : mUuid(member.Uuid), mStartTime(member.StartTime), mFind(std::move(find)) {}

    std::string Uuid() const override { return mUuid; }
    int32_t StartTime() const override { return mStartTime; }
    int32_t EndTime() const override {
        const Ptr<Member> member = mFind(mUuid);
        return member ? member->ArrivalTime : 0;
    }
    EnumMarchState MarchState() const override { return EnumMarchState::StateMarch; }

private:
    std::string mUuid;
    int32_t mStartTime;
    Function<Ptr<Member>, std::string> mFind;
};
