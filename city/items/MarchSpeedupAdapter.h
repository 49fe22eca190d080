#pragma once
// A march, or a member's march to a rally, as the window that speeds it up sees it.

#include <string>

#include "engine/core/Ref.h"
#include "worldmap/marches/MarchState.h"

class IMarchSpeedupToolViewDataAdapter : public Counted {
public:
    virtual std::string Uuid() const = 0;
    virtual int32_t StartTime() const = 0;  // world seconds
    virtual int32_t EndTime() const = 0;
    virtual EnumMarchState MarchState() const = 0;
};

// Made of a MarchQueueEntry, whose times are milliseconds.
template <class Entry>
class MarchSpeedupToolViewMarchQueueEntryAdapter : public IMarchSpeedupToolViewDataAdapter {
public:
    explicit MarchSpeedupToolViewMarchQueueEntryAdapter(Ref<Entry> entry) : mData(std::move(entry)) {}

    std::string Uuid() const override { return mData->GetSpeedUpUuid(); }
    int32_t StartTime() const override { return static_cast<int32_t>(mData->StartTime / 1000); }
    int32_t EndTime() const override { return static_cast<int32_t>(mData->EndTime.Value() / 1000); }
    EnumMarchState MarchState() const override { return mData->MarchState; }

private:
    Ref<Entry> mData;
};

// Made of a MassMarchTeamMemberModel.
template <class Member>
class MarchSpeedupToolViewMassMarchModelAdapter : public IMarchSpeedupToolViewDataAdapter {
public:
    explicit MarchSpeedupToolViewMassMarchModelAdapter(Ref<Member> member) : mData(std::move(member)) {}

    std::string Uuid() const override { return mData->Uuid; }
    int32_t StartTime() const override { return mData->StartTime; }
    int32_t EndTime() const override { return mData->ArrivalTime; }
    EnumMarchState MarchState() const override { return EnumMarchState::StateMarch; }

private:
    Ref<Member> mData;
};
