#include "engine/anim/Curve.h"

float Curve::At(float time) const {
    if (Points.empty()) return 0;
    if (!(time > Points.front().Time)) return Points.front().Value;  // so a time that is no number ends here, too
    if (!(time < Points.back().Time)) return Points.back().Value;
    size_t next = 1;
    while (Points[next].Time <= time) ++next;
    const CurvePoint &a = Points[next - 1], &b = Points[next];
    if (!std::isfinite(a.Out) || !std::isfinite(b.In)) return a.Value;
    // The cubic (Hermite) that leaves `a` and arrives at `b` with their slopes.
    float span = b.Time - a.Time, t = (time - a.Time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * a.Out * span + (3 * t2 - 2 * t3) * b.Value +
           (t3 - t2) * b.In * span;
}
