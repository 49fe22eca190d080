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
    bool IsRun() const { return mIsRun; }

    float MoveSpeed = 10;
    float RotSpeed = 0;  // how much of the remaining turn it makes in a second; 0: it faces each leg at once

private:
    void CalculateNextPosition();
    void Arrive();

    Ref<Node> mTrans;
    std::vector<Vector3> mListPath;
    Callback<Ref<Node>> mOnMovePathComplete;
    size_t mCurrentIndex = 0;
    Vector3 mNextPosi, mDir;
    LerpTimer mTimer;
    bool mIsRun = false;
};

class GoGroupPathMove : public Counted {
public:
    void SetMoveData(const RefList<Node>& transList, const std::vector<Vector3>& path, Callback<> onStartMove,
                     Callback<Ref<Node>> onOnceMoveComplete, Callback<> onAllMoveComplete);
    void Start();
    void Update(float deltaTime);
    void Dispose();
    bool IsRun() const { return mIsRun; }

    float StayTimer = 1;            // seconds before the first sets out; 0: at once, and without onStartMove
    float PerInternalTimer = 0.5f;  // from one to the next

private:
    void Next();
    void OnOnceMoveComplete(const Ref<Node>& trans);

    RefList<GoPathMove> mGoPathMoveList;
    Callback<> mOnStartMove, mOnAllMoveComplete;
    Callback<Ref<Node>> mOnOnceMoveComplete;
    LerpTimer mLerpTimer;
    size_t mStarted = 0, mOverNum = 0;
    bool mStaying = false, mIsRun = false;
};
