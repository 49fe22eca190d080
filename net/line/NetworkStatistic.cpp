#include "net/line/NetworkStatistic.h"

namespace {
constexpr float CalcDuration = 1;  // seconds
}

void NetworkStatistic::Count(FloatCounter& all, OrderedMap<std::string, FloatCounter>& byName,
                             const std::string& name) {
    if (!Enabled) return;
    all.Input(1);
    byName[name].Input(1);
}

void NetworkStatistic::Update(float delta) {
    if (!Enabled) return;
    mTime += delta;
    if (mTime <= mLastCalcTime + CalcDuration) return;
    mLastCalcTime = mTime;
    mLastCalcSendMsgCounter = mSendMessageCounter.Snapshot();
    mLastCalcRecieveMsgCounter = mRecieveMessageCounter.Snapshot();
    mSendMessageCounter.Reset();
    mRecieveMessageCounter.Reset();
}

void NetworkStatistic::Reset() {
    if (!Enabled) return;
    for (FloatCounter* each : {&mSendMessageCounter, &mLastCalcSendMsgCounter, &mRecieveMessageCounter,
                               &mLastCalcRecieveMsgCounter, &mNetworkDelayCounter, &mSyncLogicDelayCounter})
        each->Reset();
    mTime = mLastCalcTime = 0;
    ResetMessageDetail();
}

void NetworkStatistic::ResetMessageDetail() {
    mInDurationSendMsgCounter.Clear();
    mInDurationReceiveMsgCounter.Clear();
}
