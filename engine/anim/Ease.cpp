#include "engine/anim/Ease.h"

#include <cmath>

#include "engine/math/Rotation.h"

namespace {

constexpr float overshoot = 1.70158f;  // back: a tenth of the way too far

// Curves that begin slowly, in the order of Ease. Those that end slowly, or do both, are made of them.
float EaseIn(int family, float t) {
    switch (family) {
        case 0: return 1 - std::cos(t * Pi / 2);
        case 1: return t * t;
        case 2: return t * t * t;
        case 3: return t * t * t * t;
        case 4: return std::exp2(10 * (t - 1));
        default: return t * t * ((overshoot + 1) * t - overshoot);
    }
}

}  // namespace

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    int family = (static_cast<int>(ease) - 1) / 3, form = (static_cast<int>(ease) - 1) % 3;
    if (form == 0) return EaseIn(family, t);
    if (form == 1) return 1 - EaseIn(family, 1 - t);
    return t < 0.5f ? EaseIn(family, t * 2) / 2 : 1 - EaseIn(family, 2 - t * 2) / 2;
}
