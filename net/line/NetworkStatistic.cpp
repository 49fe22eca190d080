/*
 * Counts messages in total and by name while Enabled, and about once a second turns the totals
 * into a snapshot.
 */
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
    // The next second starts at this update: after one at 1.3, the next snapshot is due past 2.3.
    if (mTime <= mLastCountTime + CalcDuration) return;
    mLastCountTime = mTime;
    mSentInLastSecond = mSent.Snapshot();
    mReceivedInLastSecond = mReceived.Snapshot();
    mSent.Reset();
    mReceived.Reset();
}

void NetworkStatistic::Reset() {
    if (!Enabled) return;
    for (FloatCounter* each : {&mSent, &mSentInLastSecond, &mReceived, &mReceivedInLastSecond, &mDelay, &mSyncDelay})
        each->Reset();
    mTime = mLastCountTime = 0;
    ResetMessageDetail();
}

// Update leaves the counts by name alone, so they grow until this.
void NetworkStatistic::ResetMessageDetail() {
    mSentByName.Clear();
    mReceivedByName.Clear();
}
