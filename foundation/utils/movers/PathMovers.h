#pragma once
// Moves one object, or a group one after the other, along a path on the ground. The owner calls it with the time of
// each frame. It may be disposed or started again from its own callbacks.

#include "engine/object/Node.h"
#include "foundation/utils/time/LerpTimer.h"

class GoPathMove : public Counted {
public:
    // Only x and z of the points count. With an empty path it arrives at the first tick.
    void SetMoveData(Ref<Node> trans, std::vector<Vector3> path, Callback<Ref<Node>> onMovePathComplete);
    void Start();
    void Update(float deltaTime);
    void Dispose();
    bool IsRun() const { return mIsRunning; }

    float MoveSpeed = 10;
    float RotSpeed = 0;  // how much of the remaining turn it makes in a second; 0: it faces each leg at once

private:
    void CalculateNextPosition();  // heads for the next point
    void Arrive();

    Ref<Node> mNode;
    std::vector<Vector3> mPath;
    Callback<Ref<Node>> mOnArrived;
    size_t mNextIndex = 0;
    Vector3 mNextPoint, mDirection;
    LerpTimer mLegTimer;  // from one point to the next
    bool mIsRunning = false;
};

class GoGroupPathMove : public Counted {
public:
    void SetMoveData(const RefList<Node>& transList, const std::vector<Vector3>& path, Callback<> onStartMove,
                     Callback<Ref<Node>> onOnceMoveComplete, Callback<> onAllMoveComplete);
    void Start();
    void Update(float deltaTime);
    void Dispose();
    bool IsRun() const { return mIsRunning; }

    float StayTimer = 1;            // seconds before the first sets out; 0: at once, and without onStartMove
    float PerInternalTimer = 0.5f;  // from one to the next

private:
    void Next();
    void OnOnceMoveComplete(const Ref<Node>& trans);  // one of them has arrived

    RefList<GoPathMove> mMovers;
    Callback<> mOnStart, mOnAllArrived;
    Callback<Ref<Node>> mOnOneArrived;
    LerpTimer mPauseTimer;  // until the next one sets out
    size_t mStartedCount = 0, mArrivedCount = 0;
    bool mIsWaiting = false, mIsRunning = false;
};
