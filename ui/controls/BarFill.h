#pragma once
// How full a bar is, from 0 to 1. Nothing here divides by what may be 0.

#include <vector>

namespace BarFill {

double Share(double done, double whole);  // 0 where there is nothing to do

// A mark of the bar: the amount that is done there, and how full the bar then is. Marks are in ascending order.
struct Point {
    double Done = 0, At = 0;
};
double Between(double done, const std::vector<Point>& points);  // the first's fill, then evenly from point to point
double Steps(double done, const std::vector<Point>& points);    // stays at the last point reached, or at 0

}  // namespace BarFill
