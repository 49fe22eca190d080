#pragma once
// Counts messages and delays, to debug the connection. Only in debug builds, and only where a developer calls it: the
// client itself doesn't.

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/device/Device.h"
#include "foundation/basic/statistics/FloatCounter.h"

class NetworkStatistic {
public:
    bool Enabled = Device::IsDebugBuild();

    void SendMsg(const std::string& name) { Count(mSent, mSentByName, name); }
    void RecieveMsg(const std::string& name) { Count(mReceived, mReceivedByName, name); }
    // The unit of these two is up to the caller.
    void UpdateDelay(float delayTime) { mDelay.Input(delayTime); }
    void UpdateSyncDelay(float syncCount) { mSyncDelay.Input(syncCount); }
    void Update(float delta);  // each second begins a new count of messages
    void Reset();
    void ResetMessageDetail();

    // ---- of the last full second ----
    const FloatCounter& SendStatistic() const { return mSentInLastSecond; }
    const FloatCounter& RecieveStatistic() const { return mReceivedInLastSecond; }
    // ---- since the last Reset ----
    const FloatCounter& DelayStatistic() const { return mDelay; }
    const FloatCounter& DelayLogicStatistic() const { return mSyncDelay; }
    const OrderedMap<std::string, FloatCounter>& SendMessageDetails() const { return mSentByName; }
    const OrderedMap<std::string, FloatCounter>& RecieveMessageDetails() const { return mReceivedByName; }

private:
    void Count(FloatCounter& all, OrderedMap<std::string, FloatCounter>& byName, const std::string& name);

    FloatCounter mSent, mSentInLastSecond, mReceived, mReceivedInLastSecond;
    FloatCounter mDelay, mSyncDelay;
    OrderedMap<std::string, FloatCounter> mSentByName, mReceivedByName;
    float mTime = 0, mLastCountTime = 0;
};
