#include "foundation/utils/movers/PathMovers.h"

void GoPathMove::SetMoveData(Ref<Node> trans, std::vector<Vector3> path, Callback<Ref<Node>> onMovePathComplete) {
    mTrans = std::move(trans);
    mListPath = std::move(path);
    mOnMovePathComplete = std::move(onMovePathComplete);
    mCurrentIndex = 0;
    mIsRun = false;
}

void GoPathMove::Start() {
    mIsRun = true;
    CalculateNextPosition();
}

void GoPathMove::CalculateNextPosition() {
    const Vector3 here = mTrans->Position().Flat();
    mNextPosi = mCurrentIndex < mListPath.size() ? mListPath[mCurrentIndex].Flat() : here;
    mDir = (mNextPosi - here).Normalized();
    mTimer.Start(Distance(here, mNextPosi) / MoveSpeed);
    if (RotSpeed == 0) mTrans->SetRotation(Quaternion::LookRotation(mDir));
}

void GoPathMove::Update(float deltaTime) {
    if (!mIsRun) return;
    Ref<Counted> held(this);
    mTimer.Update(deltaTime);
    if (RotSpeed != 0) {
        const Quaternion turned =
            Quaternion::Slerp(mTrans->Rotation(), Quaternion::LookRotation(mDir), RotSpeed * deltaTime);
        mTrans->SetRotation(Quaternion::Euler(0, turned.EulerAngles().y, 0));
    }
    if (mTimer.Progress() < 1) {
        mTrans->SetPosition(mTrans->Position() + mDir * (MoveSpeed * deltaTime));
        return;
    }
    mTrans->SetPosition(mNextPosi);
    if (++mCurrentIndex < mListPath.size())
        CalculateNextPosition();
    else
        Arrive();
}

void GoPathMove::Arrive() {
    mIsRun = false;  // the callback may start it anew
    mCurrentIndex = 0;
    const Ref<Node> trans = mTrans;
    mOnMovePathComplete(trans);
}

void GoPathMove::Dispose() {
    mIsRun = false;
    mTrans = nullptr;
    mListPath.clear();
    mOnMovePathComplete = nullptr;
}

void GoGroupPathMove::SetMoveData(const RefList<Node>& transList, const std::vector<Vector3>& path,
                                  Callback<> onStartMove, Callback<Ref<Node>> onOnceMoveComplete,
                                  Callback<> onAllMoveComplete) {
    Dispose();
    mOnStartMove = std::move(onStartMove);
    mOnOnceMoveComplete = std::move(onOnceMoveComplete);
    mOnAllMoveComplete = std::move(onAllMoveComplete);
    for (const Ref<Node>& trans : transList) {
        mGoPathMoveList.push_back(Make<GoPathMove>());
        mGoPathMoveList.back()->SetMoveData(trans, path, {this, &GoGroupPathMove::OnOnceMoveComplete});
    }
}

void GoGroupPathMove::Start() {
    mIsRun = true;
    mStarted = mOverNum = 0;
    mStaying = StayTimer != 0;
    if (mStaying)
        mLerpTimer.Start(StayTimer);
    else
        Next();
}

void GoGroupPathMove::Next() {
    mLerpTimer.Start(PerInternalTimer);
    if (mStarted < mGoPathMoveList.size()) mGoPathMoveList[mStarted++]->Start();
}

void GoGroupPathMove::Update(float deltaTime) {
    Ref<Counted> held(this);
    for (const Ref<GoPathMove>& each : RefList<GoPathMove>(mGoPathMoveList)) {
        if (!mIsRun) return;  // disposed by a callback
        each->Update(deltaTime);
    }
    if (!mIsRun || (mStarted == mGoPathMoveList.size() && !mStaying)) return;
    mLerpTimer.Update(deltaTime);
    if (mLerpTimer.Progress() < 1) return;
    if (std::exchange(mStaying, false)) mOnStartMove();
    if (mIsRun) Next();
}

void GoGroupPathMove::OnOnceMoveComplete(const Ref<Node>& trans) {
    ++mOverNum;
    mOnOnceMoveComplete(trans);
    if (!mIsRun || mOverNum != mGoPathMoveList.size()) return;
    mIsRun = false;
    mOnAllMoveComplete();
}

void GoGroupPathMove::Dispose() {
    mIsRun = false;
    for (const Ref<GoPathMove>& each : std::exchange(mGoPathMoveList, {})) each->Dispose();
    mOnStartMove = mOnAllMoveComplete = nullptr;
    mOnOnceMoveComplete = nullptr;
}
