#include "devserver/DevMemory.h"

#include <algorithm>
#include <cstdio>

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"

namespace {

constexpr size_t checkSize = 32;  // the file begins with the digest of the rest

}  // namespace

void DevMemory::Open(const std::string& file) {
    mFile = file;
    mDayBegan = Clock::UtcMs();
    const std::optional<std::string> bytes = Files::Read(mFile);
    if (!bytes) return;
    const std::string_view wire = std::string_view(*bytes).substr(std::min(checkSize, bytes->size()));
    if (bytes->substr(0, checkSize) == Md5Text(wire)) {
        mSaved = SFSObject::FromWire(Make<SFSBytes>(std::string(wire)), 0, wire.size());
        mChanges = mSaved;
        // A device whose clock was set back begins a new day.
        const int64_t before = mSaved["dayBegan"].Long();
        if (before <= mDayBegan && mDayBegan - before < DateTime::Day) mDayBegan = before;
        return;
    }
    const std::string damagedFile = mFile + ".damaged";
    if (std::rename(mFile.c_str(), damagedFile.c_str()) == 0) {
        Log::Warning("The game server's memory is damaged and set aside as {0}; the game begins anew", damagedFile);
    } else {
        Log::Warning("The game server's memory {0} is damaged and can't be moved; this game isn't kept", mFile);
        mFile.clear();
    }
}

void DevMemory::KeepAsMade(const char* group, const std::string& id, const DevValue& state) {
    mAsMade[group][id] = state;
}

const DevValue& DevMemory::ChangesOf(const char* group, const std::string& id) const { return mChanges[group][id]; }

void DevMemory::KeepNow(const char* group, const std::string& id, const DevValue& state) {
    mChanges[group][id] = state.ChangesSince(mAsMade[group][id]);
}

bool DevMemory::Save() {
    mChanges["dayBegan"] = mDayBegan;
    if (mChanges == mSaved) return true;
    const std::string wire(mChanges.ToObject().Wire());
    if (!Files::Write(mFile, Md5Text(wire) + wire)) return false;
    mSaved = mChanges;
    return true;
}
