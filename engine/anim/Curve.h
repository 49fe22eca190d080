#pragma once
// A value over time, drawn through points that say how steeply it arrives and leaves.

#include "engine/object/Fields.h"

struct CurvePoint {
    float Time = 0, Value = 0, In = 0, Out = 0;  // slopes before and after it; an infinite one makes a step
    void ListFields(Fields& f) { f("time", Time)("value", Value)("in", In)("out", Out); }
};

struct Curve {
    std::vector<CurvePoint> Points;  // by time

    static Curve Constant(float value) { return {{{0, value, 0, 0}}}; }
    static Curve Line(float from, float to) {  // in a time of 1
        return {{{0, from, to - from, to - from}, {1, to, to - from, to - from}}};
    }
    float At(float time) const;  // the first and last value hold beyond the ends; 0 without points
    float Length() const { return Points.empty() ? 0 : Points.back().Time; }
    void ListFields(Fields& f) { f("points", Points); }
};
