#pragma once
// Running statistics over samples.

#include <cstdint>

template <class T>
class AbsStatistic {
public:
    virtual ~AbsStatistic() = default;

    const T& Current() const { return mCurrent; }  // the last sample
    float Time() const { return mTime; }           // the sum of all updates, which only tests make; Reset keeps it
    virtual void Input(T t) { mCurrent = t; }
    virtual void Reset() { mCurrent = T(); }
    virtual void Update(float deltaTime) { mTime += deltaTime; }

private:
    T mCurrent{};
    float mTime = 0;
};

class FloatCounter : public AbsStatistic<float> {
public:
    void Input(float val) override;
    void Reset() override;
    FloatCounter Snapshot() const { return *this; }

    float Max() const { return mMax; }  // at least 0
    float Min() const { return mMin; }  // 999999 between a Reset and the next sample
    float Avg() const { return mAverage; }
    float Sum() const { return mSum; }
    int32_t Count() const { return mCount; }

private:
    float mMax = 0, mMin = 0, mAverage = 0, mSum = 0;
    int32_t mCount = 0;
};
