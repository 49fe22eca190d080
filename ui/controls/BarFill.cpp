/*
 * Turns an amount into a bar's fill: as a clamped share, or through marks.
 */
#include "ui/controls/BarFill.h"

#include <algorithm>

double BarFill::Share(double done, double whole) { return whole > 0 ? std::clamp(done / whole, 0.0, 1.0) : 0; }

double BarFill::Between(double done, const std::vector<Point>& points) {
    const Point* from = nullptr;
    for (const Point& to : points) {
        // With marks {10, 0.2} and {20, 0.6}, 15 gives 0.2 + 0.4 * 0.5 = 0.4. Below 10 it is 0.2.
        if (done < to.Done)
            return from ? from->At + (to.At - from->At) * Share(done - from->Done, to.Done - from->Done) : to.At;
        from = &to;
    }
    return from ? from->At : 0;
}

double BarFill::Steps(double done, const std::vector<Point>& points) {
    double at = 0;
    for (const Point& point : points)
        if (done >= point.Done) at = point.At;
    return at;
}
