#pragma once
// Where something stands in a rectangle: row by row, three in each.

#include "engine/core/Enum.h"

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
ENUM_NAMES(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
           LowerCenter, LowerRight)

// 0 at the left or top, 0.5 in the middle, 1 at the right or bottom. Axis 0 is the width, 1 the height.
inline float AnchorShare(TextAnchor anchor, int axis) {
    const int place = static_cast<int>(anchor);
    return static_cast<float>(axis ? place / 3 : place % 3) / 2;
}
