/*
 * Bends a posed figure by turning its bones in the world: first spine, head and eyes towards a
 * target, then each arm so that its hand gets to a goal. Each turn goes through Turn, which notes
 * the pose from before and the result in mTurned. The next OnLateUpdate starts by taking these
 * turns back, so that they don't pile up on bones that no animation poses again.
 */
#include "foundation/toolkit/motion/IKHandling.h"

#include <algorithm>

void IKHandling::OnLateUpdate() {
    // Stands before the check, so that switching the component off gives the figure its pose back.
    UndoTurns();
    if (!m_IsActive) return;
    if (m_LookTarget) {
        // A turn carries the bones below along, so the order goes from the body outwards, and the
        // arms come last, when their shoulders have found their place.
        TurnToTarget("Spine", m_LookAtBodyWeight);
        TurnToTarget("Head", m_LookAtHeadWeight);
        TurnToTarget("LeftEye", m_LookAtEyesWeight);
        TurnToTarget("RightEye", m_LookAtEyesWeight);
    }
    Reach("RightHand", m_RightHandTarget, m_RightHandWeight, m_RightElbowTarget, m_RightElbowWeight);
    Reach("LeftHand", m_LeftHandTarget, m_LeftHandWeight, m_LeftElbowTarget, m_LeftElbowWeight);
}

// Undoes the turns of the last frame, except for bones that an animation has posed since.
void IKHandling::UndoTurns() {
    // The list is emptied as it is read, ready for this frame's turns. A rotation that differs
    // from the one set here comes from elsewhere and is kept.
    for (const TurnedBone& each : std::exchange(mTurned, {}))
        if (each.bone && each.bone->LocalRotation() == each.turned) each.bone->SetLocalRotation(each.posed);
}

void IKHandling::Turn(Node& bone, const Quaternion& rotation) {
    auto turned =
        std::find_if(mTurned.begin(), mTurned.end(), [&](const TurnedBone& each) { return each.bone == &bone; });
    // A bone turned twice in a frame keeps its first entry, so the pose to go back to is the one
    // before both turns.
    if (turned == mTurned.end()) turned = mTurned.insert(turned, {&bone, bone.LocalRotation(), {}});
    bone.SetRotation(rotation);
    // Read back from the bone, because the rotation was set in the world while UndoTurns compares
    // the one from the parent.
    turned->turned = bone.LocalRotation();
}

// Turns the bone so that what is at `from` moves towards `to`.
void IKHandling::Aim(Node& bone, const Vector3& from, const Vector3& to) {
    // Only the direction changes: what is at `from` keeps its distance from the bone and reaches
    // `to` only if that is equally far.
    const Vector3 place = bone.Position();
    Turn(bone, Quaternion::FromToRotation(from - place, to - place) * bone.Rotation());
}

void IKHandling::TurnToTarget(const char* bone, float weight) {
    Ptr<Node> node = GetNode()->FindDeep(bone);
    if (!node || weight <= 0) return;
    const Vector3 ahead = GetNode()->Forward(), toTarget = m_LookTarget->Position() - node->Position();
    // With the clamp at 0.3 the limit is 180 * 0.7 = 126 degrees from the figure's own forward
    // direction. A target at 150 degrees then gets 126 / 150 = 0.84 of the full turn.
    const float angle = Angle(ahead, toTarget), maxAngle = 180 * (1 - m_LookAtClampWeight);
    const Quaternion fullTurn = Quaternion::FromToRotation(ahead, toTarget);
    const Quaternion limitedTurn = angle > maxAngle ? Quaternion::Slerp({}, fullTurn, maxAngle / angle) : fullTurn;
    // A bone looks along its own forward axis.
    const Quaternion facing = Quaternion::FromToRotation(node->Forward(), limitedTurn * ahead) * node->Rotation();
    Turn(*node, Quaternion::Slerp(node->Rotation(), facing, std::min(weight * m_LookAtWeight, 1.0f)));
}

void IKHandling::Reach(const char* hand, const Ref<Node>& target, float weight, const Ref<Node>& elbowTarget,
                       float elbowWeight) {
    Ptr<Node> end = GetNode()->FindDeep(hand);
    Ptr<Node> elbow = end ? end->Parent() : nullptr, shoulder = elbow ? elbow->Parent() : nullptr;
    // Without any target the arm keeps its pose. With only an elbow target the hand's place is the
    // goal, so the arm just swings around the line from shoulder to hand.
    if (!shoulder || (!target && !elbowTarget)) return;
    const Vector3 shoulderPlace = shoulder->Position(), elbowPlace = elbow->Position(), handPlace = end->Position();
    const float upper = Distance(shoulderPlace, elbowPlace), lower = Distance(elbowPlace, handPlace);

    const Vector3 goal = target ? Lerp(handPlace, target->Position(), weight) : handPlace;
    // The arm can't be longer than both parts or shorter than their difference. With parts of 3
    // and 2, a goal 6 away is cut to 5 and one 0.5 away is moved out to 1.
    const float length = std::clamp(Distance(shoulderPlace, goal), std::abs(upper - lower), upper + lower);
    // Happens when both parts are equally long and the goal is at the shoulder; the division below
    // needs more than 0.
    if (length <= 0) return;
    const Vector3 along = (goal - shoulderPlace).Normalized();
    // The elbow stands aside of the way to the goal, on the side of what it points to.
    const Vector3 towards =
        (elbowTarget ? Lerp(elbowPlace, elbowTarget->Position(), elbowWeight) : elbowPlace) - shoulderPlace;
    const Vector3 side = (towards - along * Dot(towards, along)).Normalized();
    // By the law of cosines: how far along the way to the goal the elbow stands, and then how far beside it.
    const float alongGoal = (upper * upper - lower * lower + length * length) / (2 * length);
    // With parts of 3 and 4 and a goal 5 away, the elbow stands 1.8 along and 2.4 beside. The max
    // keeps rounding from giving a negative root when the arm is straight.
    const float besideGoal = std::sqrt(std::max(upper * upper - alongGoal * alongGoal, 0.0f));
    Aim(*shoulder, elbowPlace, shoulderPlace + along * alongGoal + side * besideGoal);
    // The shoulder's turn has moved the hand, so its place is read again here; `handPlace` no
    // longer holds.
    Aim(*elbow, end->Position(), shoulderPlace + along * length);
    // Comes last, as the turns of shoulder and elbow also turn the hand.
    if (target) Turn(*end, Quaternion::Slerp(end->Rotation(), target->Rotation(), weight));
}

void IKHandling::ListFields(Fields& f) {
    f("isActive", m_IsActive)("lookTarget", m_LookTarget)("lookAtWeight", m_LookAtWeight);
    f("lookAtBodyWeight", m_LookAtBodyWeight)("lookAtHeadWeight", m_LookAtHeadWeight);
    f("lookAtEyesWeight", m_LookAtEyesWeight)("lookAtClampWeight", m_LookAtClampWeight);
    f("rightHandTarget", m_RightHandTarget)("rightHandWeight", m_RightHandWeight);
    f("rightElbowTarget", m_RightElbowTarget)("rightElbowWeight", m_RightElbowWeight);
    f("leftHandTarget", m_LeftHandTarget)("leftHandWeight", m_LeftHandWeight);
    f("leftElbowTarget", m_LeftElbowTarget)("leftElbowWeight", m_LeftElbowWeight);
}
