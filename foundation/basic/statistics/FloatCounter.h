#pragma once
// Running statistics over samples.

#include <cstdint>

template <class T>
class AbsStatistic {
public:
    virtual ~AbsStatistic() = default;

    const T& Current() const { return current; }  // the last sample
    float Time() const { return time; }           // the sum of all updates, which only tests make; Reset keeps it
    virtual void Input(T t) { current = t; }
    virtual void Reset() { current = T(); }
    virtual void Update(float deltaTime) { time += deltaTime; }

private:
    T current{};
    float time = 0;
};

class FloatCounter : public AbsStatistic<float> {
public:
    void Input(float val) override;
    void Reset() override;
    FloatCounter Snapshot() const { return *this; }

    float Max() const { return max; }  // at least 0
    float Min() const { return min; }  // 999999 between a Reset and the next sample
    float Avg() const { return avg; }
    float Sum() const { return sum; }
    int32_t Count() const { return count; }

private:
    float max = 0, min = 0, avg = 0, sum = 0;
    int32_t count = 0;
};
