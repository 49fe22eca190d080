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

    void SendMsg(const std::string& name) { Count(mSendMessageCounter, mInDurationSendMsgCounter, name); }
    void RecieveMsg(const std::string& name) { Count(mRecieveMessageCounter, mInDurationReceiveMsgCounter, name); }
    // The unit of these two is up to the caller.
    void UpdateDelay(float delayTime) { mNetworkDelayCounter.Input(delayTime); }
    void UpdateSyncDelay(float syncCount) { mSyncLogicDelayCounter.Input(syncCount); }
    void Update(float delta);  // each second begins a new count of messages
    void Reset();
    void ResetMessageDetail();

    // ---- of the last full second ----
    const FloatCounter& SendStatistic() const { return mLastCalcSendMsgCounter; }
    const FloatCounter& RecieveStatistic() const { return mLastCalcRecieveMsgCounter; }
    // ---- since the last Reset ----
    const FloatCounter& DelayStatistic() const { return mNetworkDelayCounter; }
    const FloatCounter& DelayLogicStatistic() const { return mSyncLogicDelayCounter; }
    const OrderedMap<std::string, FloatCounter>& SendMessageDetails() const { return mInDurationSendMsgCounter; }
    const OrderedMap<std::string, FloatCounter>& RecieveMessageDetails() const { return mInDurationReceiveMsgCounter; }

private:
    void Count(FloatCounter& all, OrderedMap<std::string, FloatCounter>& byName, const std::string& name);

    FloatCounter mSendMessageCounter, mLastCalcSendMsgCounter, mRecieveMessageCounter, mLastCalcRecieveMsgCounter;
    FloatCounter mNetworkDelayCounter, mSyncLogicDelayCounter;
    OrderedMap<std::string, FloatCounter> mInDurationSendMsgCounter, mInDurationReceiveMsgCounter;
    float mTime = 0, mLastCalcTime = 0;
};
