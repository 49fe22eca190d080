#pragma once
// The four times of a kingdom's throne, and the state that follows from them. Used by the throne's tile, the turrets
// beside it and the kingdom's record.

#include <cstdint>

// OpenNoKing: the time of its opening is set, and still to come.
enum class EnumBigThroneState { NotOpen = 0, OpenNoKing, PeaceTime, ReadyTime, WarTime };

struct ThroneCalendar {
    // World milliseconds: it opens, preparations start, the war begins (ready) and ends.
    int64_t OpenTimeStamp = 0, StartTimeStamp = 0, ReadyTimeStamp = 0, EndTimeStamp = 0;

    EnumBigThroneState BigThroneState() const;
    int64_t StateEndTimeStamp() const;  // before the throne opens: when the first preparations start
    int32_t LeftTime() const;           // seconds until then; negative once all times have passed
    bool IsShielded() const { return BigThroneState() <= EnumBigThroneState::PeaceTime; }

    template <class Source>  // has the times in seconds; missing ones keep their values
    void TakeTimes(const Source& source) {
        TakeTime(source, "opt", OpenTimeStamp);
        TakeTime(source, "st", StartTimeStamp);
        TakeTime(source, "ret", ReadyTimeStamp);
        TakeTime(source, "et", EndTimeStamp);
    }

private:
    template <class Source>
    static void TakeTime(const Source& source, const char* key, int64_t& milliseconds) {
        int64_t seconds = milliseconds / 1000;
        source.Take(key, seconds);
        milliseconds = seconds * 1000;
    }
};
