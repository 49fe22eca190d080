#pragma once
// What the templates of towers carry.

#include <algorithm>

#include "engine/anim/ParticleSystem.h"
#include "engine/object/Node.h"
#include "engine/time/Clock.h"
#include "engine/ui/text/Text.h"
#include "towerdefence/game/ui/Tool.h"

namespace TD {

class TowerRender : public Component {
public:
    // A muzzle. Each shot sends one bullet from each.
    struct FireCtrl {
        Ref<Node> m_Fire;
        RefList<Node> m_FireEffs;  // flashes; the first is used
        void ListFields(Fields& f) { f("fire", m_Fire)("flashes", m_FireEffs); }
    };

    Ref<Node> m_Header;    // turns to the target
    Ref<Node> m_Body;      // each child is the base of one level, and the last that of all above
    Ref<Node> m_NameSlot;  // the tower's level is shown over it
    Ref<Node> m_Trim;      // each child comes with a further level, and stays; the special tower has none
    std::vector<FireCtrl> m_FirePoint;
    int32_t m_AreaId = NoId;  // of its seat; nobody reads it yet

    void ShowLevel(int32_t level) {
        if (!m_Trim) return;
        for (int32_t further = 2; const Ref<Node>& part : m_Trim->Children()) part->SetActive(level >= further++);
        const int32_t highest = static_cast<int32_t>(m_Body->ChildCount());
        for (int32_t its = 1; const Ref<Node>& base : m_Body->Children())
            base->SetActive(its++ == std::clamp(level, 1, highest));
    }
    void ListFields(Fields& f) override {
        f("head", m_Header)("body", m_Body)("name", m_NameSlot)("trim", m_Trim)("muzzles", m_FirePoint);
    }
};

// A muzzle's flash, which switches itself off.
class FireEff : public Component {
public:
    float m_ShowTime = 1;
    Ref<ParticleSystem> m_Particle;

    void StartEff() {
        mStartTime = Clock::RealTime();
        SetActive(true);
        if (m_Particle) m_Particle->Play();
    }
    void OnUpdate() override {
        if (Clock::RealTime() - mStartTime >= m_ShowTime) SetActive(false);
    }
    void ListFields(Fields& f) override { f("showTime", m_ShowTime)("particle", m_Particle); }

private:
    double mStartTime = 0;
};

// For a template of the window with a tower's level that names its texts. Ours doesn't need it: the window finds them.
class TowerHud : public Component {
public:
    Ref<Text> m_txtLevel, m_txtLevelLimit;

    void ListFields(Fields& f) override { f("level", m_txtLevel)("limit", m_txtLevelLimit); }
};

// Flies the picture of a sold tower into the back seat.
class TowerDestroyCtrl : public Component {
public:
    Vector3 m_TargetPos;
    float m_Time = 0.8f;

    void OnUpdate() override {
        mPassedSeconds += static_cast<float>(Clock::FrameTime());
        Ptr<Node> node = GetNode();
        node->SetPosition(Lerp(node->Position(), m_TargetPos, mPassedSeconds / m_Time));
        node->SetLocalScale(Lerp(node->LocalScale(), Vector3::Zero, mPassedSeconds / m_Time));
        if (mPassedSeconds >= m_Time) Destroy(node);
    }

private:
    float mPassedSeconds = 0;
};

}  // namespace TD
