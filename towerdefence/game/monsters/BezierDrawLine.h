#pragma once
// A path that monsters walk: the control points of a curve, and the paths that follow it.

#include "engine/object/Node.h"

namespace TD {

struct MoveNode {
    Vector3 m_Pos;
    bool m_Start = false;  // of a curve: a monster jumps there
};

class BezierDrawLine : public Component {
public:
    // Of a road with those that follow, whatever the map says.
    static constexpr int32_t MostPoints = 10'000, MostRoads = 1000;
    static constexpr int32_t MostControls = 100;  // each point of the curve takes as many steps as their square
    int32_t m_ID = 0, m_PointCount = 100;
    RefList<Node> m_WayPoint;  // if empty: its children
    RefList<BezierDrawLine> m_NextLine;

    // Without the end of each curve.
    const std::vector<MoveNode>& GetPoints(bool update = false) {
        Joining joining{update ? ++lastJoining : 1};
        Join(joining);
        return mPoints;
    }

    // The point at t, from 0 to 1, of the curve with these control points.
    static Vector3 MyBezierVector3(float t, std::vector<Vector3> points) {
        for (size_t left = points.size(); left > 1; --left)
            for (size_t i = 0; i + 1 < left; ++i) points[i] = LerpUnclamped(points[i], points[i + 1], t);
        return points.at(0);
    }

    void ListFields(Fields& f) override {
        f("id", m_ID)("pointCount", m_PointCount)("points", m_WayPoint)("next", m_NextLine);
    }

private:
    struct Joining {
        int64_t number;  // a road that was worked out in this one, or a later one, is known
        int32_t pointsLeft = MostPoints, roadsLeft = MostRoads;
    };

    void Join(Joining& joining) {
        if (mJoining >= joining.number || joining.roadsLeft == 0) return;
        mJoining = joining.number;
        --joining.roadsLeft;
        mPoints.clear();  // one that leads back here ends there
        std::vector<MoveNode> points = OwnPoints(joining.pointsLeft);
        joining.pointsLeft -= static_cast<int32_t>(points.size());
        for (const Ref<BezierDrawLine>& next : m_NextLine) {
            if (!next) continue;
            next->Join(joining);
            const auto room = std::min(next->mPoints.size(), MostPoints - points.size());
            points.insert(points.end(), next->mPoints.begin(), next->mPoints.begin() + room);
        }
        mPoints = std::move(points);
    }

    std::vector<MoveNode> OwnPoints(int32_t most) const {
        std::vector<Vector3> controls;
        for (const Ref<Node>& point : m_WayPoint.empty() ? GetNode()->Children() : m_WayPoint)
            if (point && std::ssize(controls) < MostControls) controls.push_back(point->Position());
        std::vector<MoveNode> points;
        for (int32_t i = 0; i < std::min(m_PointCount, most) && !controls.empty(); ++i)
            points.push_back(
                {MyBezierVector3(static_cast<float>(i) / static_cast<float>(m_PointCount), controls), i == 0});
        return points;
    }

    static inline int64_t lastJoining = 1;
    int64_t mJoining = 0;  // in which it was worked out last
    std::vector<MoveNode> mPoints;
};

}  // namespace TD
