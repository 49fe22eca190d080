/*
 * Walks nodes along a path leg by leg, driven by the frame times passed to Update. GoPathMove
 * times each leg by its length and speed, then snaps to the point and heads for the next.
 * GoGroupPathMove owns one such mover per node, starts them one after another and counts the
 * arrivals they report. Both need SetMoveData before Start, and check their running flag around
 * callbacks, since those may dispose or restart them.
 */
#include "foundation/utils/movers/PathMovers.h"

void GoPathMove::SetMoveData(Ref<Node> trans, std::vector<Vector3> path, Callback<Ref<Node>> onMovePathComplete) {
    mNode = std::move(trans);
    mPath = std::move(path);
    mOnArrived = std::move(onMovePathComplete);
    mNextIndex = 0;
    mIsRunning = false;
}

// Goes on from mNextIndex. Arrive sets that back to 0, so another Start walks the same path again
// from where the node stands.
void GoPathMove::Start() {
    mIsRunning = true;
    CalculateNextPosition();
}

void GoPathMove::CalculateNextPosition() {
    const Vector3 position = mNode->Position().Flat();
    mNextPoint = mNextIndex < mPath.size() ? mPath[mNextIndex].Flat() : position;
    mDirection = (mNextPoint - position).Normalized();
    // A leg of 20 at speed 10 takes 2 seconds. The time is fixed here, so MoveSpeed must not be 0,
    // and changing it on the way alters the steps but not when the leg ends.
    mLegTimer.Start(Distance(position, mNextPoint) / MoveSpeed);
    if (RotSpeed == 0) mNode->SetRotation(Quaternion::LookRotation(mDirection));
}

void GoPathMove::Update(float deltaTime) {
    if (!mIsRunning) return;
    const Ref<GoPathMove> held = this;  // a callback may release it
    mLegTimer.Update(deltaTime);
    if (RotSpeed != 0) {
        const Quaternion turned =
            Quaternion::Slerp(mNode->Rotation(), Quaternion::LookRotation(mDirection), RotSpeed * deltaTime);
        // Only the turn about the vertical axis is kept, so the node stays upright.
        mNode->SetRotation(Quaternion::Euler(0, turned.EulerAngles().y, 0));
    }
    if (mLegTimer.Progress() < 1) {
        mNode->SetPosition(mNode->Position() + mDirection * (MoveSpeed * deltaTime));
        return;
    }
    // Setting the exact point removes what the frame steps missed or overshot. Time left over
    // isn't carried into the next leg.
    mNode->SetPosition(mNextPoint);
    ++mNextIndex;
    if (mNextIndex < mPath.size())
        CalculateNextPosition();
    else
        Arrive();
}

void GoPathMove::Arrive() {
    mIsRunning = false;  // the callback may start it anew
    mNextIndex = 0;
    // A copy, because the callback may call Dispose, which clears mNode.
    const Ref<Node> trans = mNode;
    mOnArrived(trans);
}

void GoPathMove::Dispose() {
    mIsRunning = false;
    mNode = nullptr;
    mPath.clear();
    mOnArrived = nullptr;
}

void GoGroupPathMove::SetMoveData(const RefList<Node>& transList, const std::vector<Vector3>& path,
                                  Callback<> onStartMove, Callback<Ref<Node>> onOnceMoveComplete,
                                  Callback<> onAllMoveComplete) {
    // Comes first, as it clears the callbacks and stops the movers of an earlier group.
    Dispose();
    mOnStart = std::move(onStartMove);
    mOnOneArrived = std::move(onOnceMoveComplete);
    mOnAllArrived = std::move(onAllMoveComplete);
    for (const Ref<Node>& trans : transList) {
        mMovers.push_back(Make<GoPathMove>());
        mMovers.back()->SetMoveData(trans, path, {this, &GoGroupPathMove::OnOnceMoveComplete});
    }
}

void GoGroupPathMove::Start() {
    mIsRunning = true;
    mStartedCount = mArrivedCount = 0;
    mIsWaiting = StayTimer != 0;
    if (mIsWaiting)
        mPauseTimer.Start(StayTimer);
    else
        Next();
}

void GoGroupPathMove::Next() {
    // With the default times the movers set out after about 1, 1.5 and 2 seconds.
    mPauseTimer.Start(PerInternalTimer);
    if (mStartedCount == mMovers.size()) return;
    ++mStartedCount;
    mMovers[mStartedCount - 1]->Start();
}

void GoGroupPathMove::Update(float deltaTime) {
    const Ref<GoGroupPathMove> held = this;  // a callback may release it
    // Walks over a copy, since a callback may empty mMovers. Movers that haven't started ignore
    // the call.
    for (const Ref<GoPathMove>& each : RefList<GoPathMove>(mMovers)) {
        if (!mIsRunning) return;  // disposed by a callback
        each->Update(deltaTime);
    }
    if (!mIsRunning || (mStartedCount == mMovers.size() && !mIsWaiting)) return;
    mPauseTimer.Update(deltaTime);
    if (mPauseTimer.Progress() < 1) return;
    // The flag is cleared before the callback, so the start is reported once, and a callback that
    // starts the group anew can set it again.
    if (std::exchange(mIsWaiting, false)) mOnStart();
    if (mIsRunning) Next();
}

void GoGroupPathMove::OnOnceMoveComplete(const Ref<Node>& trans) {
    ++mArrivedCount;
    mOnOneArrived(trans);
    if (!mIsRunning || mArrivedCount != mMovers.size()) return;
    // Cleared before the last callback, so that a Start from there stays in force.
    mIsRunning = false;
    mOnAllArrived();
}

void GoGroupPathMove::Dispose() {
    mIsRunning = false;
    for (const Ref<GoPathMove>& each : std::exchange(mMovers, {})) each->Dispose();
    mOnStart = mOnAllArrived = nullptr;
    mOnOneArrived = nullptr;
}
