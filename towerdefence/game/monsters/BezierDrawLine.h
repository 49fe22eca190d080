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
    static constexpr int32_t MostPoints = 10'000;  // with those of the roads that follow, whatever the map says
    static constexpr int32_t MostRoads = 1000;     // one after the other
    static constexpr int32_t MostControls = 100;   // each point of the curve takes as many steps as their square
    int32_t m_ID = 0, m_PointCount = 100;
    RefList<Node> m_WayPoint;  // if empty: its children
    RefList<BezierDrawLine> m_NextLine;

    // Without the end of each curve.
    const std::vector<MoveNode>& GetPoints(bool update = false) {
        if (!update && mIsKnown) return mPoints;
        std::vector<Vector3> controls;
        for (const Ref<Node>& point : m_WayPoint.empty() ? GetNode()->Children() : m_WayPoint)
            if (point && std::ssize(controls) < MostControls) controls.push_back(point->Position());

        mPoints.clear();
        if (joiningRoads == 0) pointsLeft = MostPoints;
        const int32_t count = controls.empty() ? 0 : std::clamp(m_PointCount, 0, pointsLeft);
        pointsLeft -= count;
        for (int32_t i = 0; i < count; ++i)
            mPoints.push_back(
                {MyBezierVector3(static_cast<float>(i) / static_cast<float>(m_PointCount), controls), i == 0});
        mIsJoining = true;
        ++joiningRoads;
        for (const Ref<BezierDrawLine>& next : m_NextLine) {
            if (std::ssize(mPoints) >= MostPoints) break;
            if (next && !next->mIsJoining && joiningRoads < MostRoads)  // one that leads back to itself ends there
                for (const MoveNode& point : next->GetPoints(update))
                    if (std::ssize(mPoints) < MostPoints) mPoints.push_back(point);
        }
        --joiningRoads;
        mIsJoining = false;
        mIsKnown = true;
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
    static inline int32_t joiningRoads = 0;  // each calls the next
    static inline int32_t pointsLeft = 0;    // for these roads together
    std::vector<MoveNode> mPoints;
    bool mIsKnown = false, mIsJoining = false;
};

}  // namespace TD
