#pragma once
// What the program's game server remembers from one start to the next: how players and kingdoms differ from what its
// data files make of them.
//
// So a feature that is added later also reaches existing players, and unchanged times count from the first start of a
// day: a shield that ends in an hour ends, but events never run out.

#include "devserver/DevValue.h"

class DevMemory {
public:
    void Open(const std::string& file);  // reads it; until then nothing is remembered
    bool IsOpen() const { return !mFile.empty(); }
    // When the game was first started today, in milliseconds: the data files' times count from there. 0 until Open.
    int64_t DayBegan() const { return mDayBegan; }

    // The group is "players" or "kingdoms", the id that of one of them.
    void KeepAsMade(const char* group, const std::string& id, const DevValue& state);
    const DevValue& ChangesOf(const char* group, const std::string& id) const;  // none: it was left as it was made
    void KeepNow(const char* group, const std::string& id, const DevValue& state);
    bool Save();  // if anything has changed since the last time; false if it can't be written

private:
    std::string mFile;
    int64_t mDayBegan = 0;
    DevValue mAsMade;           // by group and id
    DevValue mChanges, mSaved;  // by group and id, with "dayBegan": now, and as they are in the file
};
