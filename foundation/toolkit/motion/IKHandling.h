#pragma once
// Turns a figure's bones after its animator has posed them: the head looks at something, and the hands reach for what
// they should hold. The bones are nodes named "Spine", "Head", "LeftEye", "RightEye", "LeftHand" and "RightHand"; an
// arm is a hand with the two nodes above it. Only tests use it.

#include "engine/object/Node.h"

class IKHandling : public Component {
public:
    bool m_IsActive = false;

    Ref<Node> m_LookTarget;
    float m_LookAtWeight = 1, m_LookAtBodyWeight = 1, m_LookAtHeadWeight = 1, m_LookAtEyesWeight = 0;
    float m_LookAtClampWeight = 0.3f;  // 0: it looks everywhere, 1: straight ahead

    // Where a hand goes and how it is turned, and what its elbow points to.
    Ref<Node> m_RightHandTarget, m_RightElbowTarget, m_LeftHandTarget, m_LeftElbowTarget;
    float m_RightHandWeight = 1, m_RightElbowWeight = 1, m_LeftHandWeight = 1, m_LeftElbowWeight = 1;

    void OnLateUpdate() override;
    void ListFields(Fields& f) override;

private:
    struct TurnedBone {
        Ref<Node> bone;
        Quaternion posed, turned;  // from its parent
    };
    void UndoTurns();
    void Turn(Node& bone, const Quaternion& rotation);
    void Aim(Node& bone, const Vector3& from, const Vector3& to);
    void TurnToTarget(const char* bone, float weight);
    void Reach(const char* hand, const Ref<Node>& target, float weight, const Ref<Node>& elbowTarget,
               float elbowWeight);

    std::vector<TurnedBone> mTurned;
};
