#pragma once
// Merges the towers that wait: while its skill lasts, and always in an elite battle. Each round takes the lowest pair
// of each family; the younger tower glides to the older.

#include "engine/core/Ref.h"

namespace TD {

class Tower;

class AutoTower : public Counted {
public:
    void Init() { mSinceLastRound = 0; }
    void Update();
    static bool HasPair();  // two that it would merge

private:
    struct Pair {
        Ref<Tower> to, from;  // none where no two are alike
    };
    static Pair LowestPair(int32_t family);
    static void MergeLowestPair(int32_t family);
    static void Finish(Ptr<Tower> from, Ptr<Tower> to);

    float mSinceLastRound = 0;  // seconds
};

}  // namespace TD
