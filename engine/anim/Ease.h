#pragma once
// How a glide is spread over its time: in starts slowly, out ends slowly, back swings past the end.

#include "engine/core/Enum.h"

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
           OutQuart, InOutQuart, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack)

constexpr Ease DefaultEase = Ease::OutQuad;

// The share of the way covered after the share t of the time; exactly 0 and 1 at the ends, between them it may
// overshoot.
float Eased(Ease ease, float t);
