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
