#include "foundation/toolkit/motion/IKHandling.h"

#include <algorithm>

void IKHandling::OnLateUpdate() {
    TakeBack();
    if (!m_IsActive) return;
    if (m_LookTarget) {
        Look("Spine", m_LookAtBodyWeight);
        Look("Head", m_LookAtHeadWeight);
        Look("LeftEye", m_LookAtEyesWeight);
        Look("RightEye", m_LookAtEyesWeight);
    }
    Reach("RightHand", m_RightHandTarget, m_RightHandWeight, m_RightElbowTarget, m_RightElbowWeight);
    Reach("LeftHand", m_LeftHandTarget, m_LeftHandWeight, m_LeftElbowTarget, m_LeftElbowWeight);
}

// Undoes the turns of the last frame, except for bones that an animation has posed since.
void IKHandling::TakeBack() {
    for (const TurnedBone& each : std::exchange(mTurned, {}))
        if (each.bone && each.bone->LocalRotation() == each.turned) each.bone->SetLocalRotation(each.posed);
}

void IKHandling::Turn(Node& bone, const Quaternion& rotation) {
    auto turned =
        std::find_if(mTurned.begin(), mTurned.end(), [&](const TurnedBone& each) { return each.bone == &bone; });
    if (turned == mTurned.end()) turned = mTurned.insert(turned, {&bone, bone.LocalRotation(), {}});
    bone.SetRotation(rotation);
    turned->turned = bone.LocalRotation();
}

// Turns the bone so that what is at `from` moves towards `to`.
void IKHandling::Aim(Node& bone, const Vector3& from, const Vector3& to) {
    const Vector3 place = bone.Position();
    Turn(bone, Quaternion::FromToRotation(from - place, to - place) * bone.Rotation());
}

void IKHandling::Look(const char* bone, float weight) {
    Ptr<Node> looking = GetNode()->FindDeep(bone);
    if (!looking || weight <= 0) return;
    const Vector3 ahead = GetNode()->Forward(), toTarget = m_LookTarget->Position() - looking->Position();
    const float angle = Angle(ahead, toTarget), widest = 180 * (1 - m_LookAtClampWeight);
    const Quaternion whole = Quaternion::FromToRotation(ahead, toTarget);
    const Quaternion held = angle > widest ? Quaternion::Slerp({}, whole, widest / angle) : whole;
    const Quaternion seen = Quaternion::FromToRotation(looking->Forward(), held * ahead) * looking->Rotation();
    Turn(*looking, Quaternion::Slerp(looking->Rotation(), seen, std::min(weight * m_LookAtWeight, 1.0f)));
}

void IKHandling::Reach(const char* hand, const Ref<Node>& target, float weight, const Ref<Node>& elbowTarget,
                       float elbowWeight) {
    Ptr<Node> end = GetNode()->FindDeep(hand);
    Ptr<Node> elbow = end ? end->Parent() : nullptr, shoulder = elbow ? elbow->Parent() : nullptr;
    if (!shoulder || (!target && !elbowTarget)) return;
    const Vector3 root = shoulder->Position(), bend = elbow->Position(), held = end->Position();
    const float upper = Distance(root, bend), lower = Distance(bend, held);

    const Vector3 goal = target ? Lerp(held, target->Position(), weight) : held;
    const float length = std::clamp(Distance(root, goal), std::abs(upper - lower), upper + lower);
    if (length <= 0) return;
    const Vector3 along = (goal - root).Normalized();
    // The elbow stands aside of the way to the goal, on the side of what it points to.
    const Vector3 towards = (elbowTarget ? Lerp(bend, elbowTarget->Position(), elbowWeight) : bend) - root;
    const Vector3 side = (towards - along * Dot(towards, along)).Normalized();
    const float forth = (upper * upper - lower * lower + length * length) / (2 * length);
    const float aside = std::sqrt(std::max(upper * upper - forth * forth, 0.0f));
    Aim(*shoulder, bend, root + along * forth + side * aside);
    Aim(*elbow, end->Position(), root + along * length);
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
