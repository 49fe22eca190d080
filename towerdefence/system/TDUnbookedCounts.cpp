#include "towerdefence/system/TDUnbookedCounts.h"

#include <utility>

#include "towerdefence/system/SaveData.h"

void TDUnbookedCounts::Add(Counts& counts, const Counts& other, int32_t sign) {
    for (auto count : {&Counts::spent, &Counts::recycled, &Counts::kills, &Counts::merges})
        counts.*count += sign * other.*count;
}

TDUnbookedCounts::Counts TDUnbookedCounts::Unsent() const {
    Counts counts{mSave.ConsumeCopperCount, mSave.RecycleCopperCount, mSave.QuestData.m_KillMonsterNum,
                  mSave.QuestData.m_ComposeTowerNum};
    Add(counts, mUnderway, -1);
    return counts;
}

TDUnbookedCounts::Counts TDUnbookedCounts::Send() {
    const Counts sent = Unsent();
    Add(mUnderway, sent, 1);
    return sent;
}

void TDUnbookedCounts::Book(const Counts& sent) {
    Forget(sent);
    Forget(std::exchange(mLost, {}));
}

void TDUnbookedCounts::Refuse(const Counts& sent) { Add(mUnderway, sent, -1); }

void TDUnbookedCounts::Lose(const Counts& sent) {
    Add(mLost, sent, 1);
    mSave.Unpaid.Clear();  // the server's stock may have it by now
}

// Kills and merges are still to be sent. Requests that are underway subtract their own counts when they are answered.
void TDUnbookedCounts::BeginFoodAnew() {
    Forget(std::exchange(mLost, {}));
    mSave.ConsumeCopperCount = mUnderway.spent;
    mSave.RecycleCopperCount = mUnderway.recycled;
}

void TDUnbookedCounts::Forget(const Counts& counts) {
    Add(mUnderway, counts, -1);
    mSave.ConsumeCopperCount -= counts.spent;
    mSave.RecycleCopperCount -= counts.recycled;
    mSave.QuestData.m_KillMonsterNum -= counts.kills;
    mSave.QuestData.m_ComposeTowerNum -= counts.merges;
    mSave.Unpaid.Clear();  // each answer has paid, also one without a stock
}
