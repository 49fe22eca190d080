#pragma once
// A value that is worked out at most once a frame, however often it is read. Only tests use it.

#include "engine/core/Callback.h"
#include "engine/time/Clock.h"

template <class T>
class RenderFrameValueCache {
public:
    explicit RenderFrameValueCache(Function<T> updater) : mUpdater(std::move(updater)) {}

    const T& Value() const {
        if (mFrame != Clock::FrameNumber()) {
            mValue = mUpdater();
            mFrame = Clock::FrameNumber();
        }
        return mValue;
    }

private:
    Function<T> mUpdater;
    mutable T mValue{};
    mutable uint64_t mFrame = 0;  // frames count from 1
};
