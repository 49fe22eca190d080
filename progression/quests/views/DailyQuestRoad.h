#pragma once
// The road past the day's boxes, on which a soldier shows the player's points.

#include <optional>
#include <vector>

#include "engine/object/Node.h"

struct DailyQuestRoad {
    static constexpr size_t SeatCount = 6, BendCount = 3;

    Vector3 Start;
    std::vector<Vector3> Seats, Bends;

    // There are six seats: five boxes leave the third one empty.
    static size_t SeatOf(size_t box, size_t boxes) { return boxes == 5 && box >= 2 ? box + 1 : box; }
    // By the points of the boxes. With fewer than five of them there is no road.
    std::optional<Vector3> PlaceOf(int32_t points, const std::vector<int32_t>& boxes) const;
};
