/*
 * Turns the player's points into a place on the road. PlaceOf finds the first box whose points are
 * not yet exceeded, and PlaceOnStretches divides the way to it along the bends.
 */
#include "progression/quests/views/DailyQuestRoad.h"

#include <cmath>

#include "ui/controls/BarFill.h"

namespace {

double StretchLength(const Vector3& a, const Vector3& b) { return std::hypot(a.x - b.x, a.y - b.y); }

// The points from one box to the next are shared among the stretches by their lengths.
Vector3 PlaceOnStretches(const std::vector<Vector3>& corners, int64_t walked, int64_t span) {
    double length = 0;
    for (size_t i = 1; i < corners.size(); ++i) length += StretchLength(corners[i - 1], corners[i]);
    int64_t left = span;
    for (size_t i = 1; i < corners.size() && length > 0; ++i) {
        const Vector3 &from = corners[i - 1], &to = corners[i];
        // The last stretch takes what is left, so rounding down loses no points. Lengths 1 and 2
        // with a span of 100 get 33 and 67.
        const int64_t share =
            i + 1 == corners.size() ? left : static_cast<int64_t>(StretchLength(from, to) / length * span);
        if (walked <= share) return from + (to - from) * static_cast<float>(BarFill::Share(walked, share));
        walked -= share;
        left -= share;
    }
    return corners.back();
}

}  // namespace

std::optional<Vector3> DailyQuestRoad::PlaceOf(int32_t points, const std::vector<int32_t>& boxes) const {
    if (boxes.size() < 5 || points < 0) return {};
    // The bends of the road before each box.
    static const std::vector<std::vector<size_t>> bendsOfSix = {{}, {}, {0}, {1}, {}, {2}},
                                                  bendsOfFive = {{}, {}, {0, 1}, {}, {2}};
    const auto& bendsBefore = boxes.size() == 5 ? bendsOfFive : bendsOfSix;
    Vector3 from = Start;
    int64_t passed = 0;
    for (size_t box = 0; box < bendsBefore.size(); ++box) {
        std::vector<Vector3> corners{from};
        for (size_t bend : bendsBefore[box]) corners.push_back(Bends[bend]);
        from = corners.emplace_back(Seats[SeatOf(box, boxes.size())]);
        // Counts from the previous box: with boxes at 20 and 40, 30 points are 10 of 20. Beyond
        // the last box the soldier stays at its seat.
        if (points <= boxes[box]) return PlaceOnStretches(corners, points - passed, boxes[box] - passed);
        passed = boxes[box];
    }
    return from;
}
