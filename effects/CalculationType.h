#pragma once
// How an effect's value joins the others of an attribute.

#include "engine/core/Enum.h"

NAMED_ENUM(CalculationType, None = 0, Add = 1, Subtract = 2, Multiply = 3, Devided = 4, Max = 5, Min = 6, InsideAdd = 7,
           MultiplySub = 8, Customize = 9)
