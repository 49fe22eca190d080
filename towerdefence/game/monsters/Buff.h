#pragma once
// A temporary effect on a monster. Each monster has at most one of each type.

#include <optional>

#include "engine/object/Node.h"

namespace TD {

class Monster;
class Tower;

enum class BuffType : int32_t {
    Slow = 1,    // by its value
    Freeze = 2,  // each hit may freeze the monster; its value is the chance
    Hurt = 3     // its value times the tower's attack, as damage at each interval
};

struct BuffData {
    BuffType type{};
    int32_t value = 0, keep_time = 0, interval = 0;  // ten-thousandths, and milliseconds

    static std::vector<BuffData> Parse(std::string_view text);  // type+value+time+interval|...
};

class Buff : public Counted {
public:
    Buff(const BuffData& data, Ptr<Tower> tower);
    ~Buff() override;
    void OnMade() override;

    static void Destroy();  // destroys the effects kept for reuse

    void Update(Monster& defender);
    bool IsOver() const;

    const BuffType m_Type;
    const float m_Value;
    float m_StartTime, m_KeepTime;  // battle time

private:
    const float mInterval;
    double mTowerAttack = 0;
    std::optional<double> mLastDamageTime;
    Ref<Node> mEffect;
};

}  // namespace TD
