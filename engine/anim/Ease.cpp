#include "engine/anim/Ease.h"

#include <cmath>

#include "engine/math/Rotation.h"

namespace {

constexpr float overshoot = 1.70158f;  // back: a tenth of the way too far

// In the order of Ease, which has each curve in each form.
enum class EaseCurve { Sine, Quad, Cubic, Quart, Expo, Back };
enum class EaseForm { In, Out, InOut };

// Begins slowly. The curves that end slowly, or do both, are made of these.
float EaseIn(EaseCurve curve, float t) {
    switch (curve) {
        case EaseCurve::Sine: return 1 - std::cos(t * Pi / 2);
        case EaseCurve::Quad: return t * t;
        case EaseCurve::Cubic: return t * t * t;
        case EaseCurve::Quart: return t * t * t * t;
        case EaseCurve::Expo: return std::exp2(10 * (t - 1));
        case EaseCurve::Back: return t * t * ((overshoot + 1) * t - overshoot);
    }
    return t;
}

}  // namespace

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    const int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const auto curve = static_cast<EaseCurve>(place / 3);
    const auto form = static_cast<EaseForm>(place % 3);
    if (form == EaseForm::In) return EaseIn(curve, t);
    if (form == EaseForm::Out) return 1 - EaseIn(curve, 1 - t);
    return t < 0.5f ? EaseIn(curve, t * 2) / 2 : 1 - EaseIn(curve, 2 - t * 2) / 2;
}
