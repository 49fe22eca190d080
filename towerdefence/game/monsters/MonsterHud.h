#pragma once
// What a monster shows above itself: its hit points, and the damage that it takes. All of it faces the camera.

#include "engine/world/TextMesh.h"

namespace TD {

// The bar.
class BloodCtrl : public WorldRenderer {
public:
    float Value = 1, ShowRedThreshold = 0.2f;
    Vector2 Size{0.6f, 0.08f};
    Color Green, Red, Ground;

    Bounds WorldBounds() const override { return {GetNode()->Position(), {Size.x, Size.y, Size.x}}; }
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    void ListFields(Fields& f) override;
};

// A number that flies from one pose to another, each time a little otherwise, and vanishes.
class HurtNumber : public Component {
public:
    Ref<TextMesh> m_txtHurt;
    Ref<Node> m_StartTarget, m_Target;
    Vector3 m_PosOffset, m_ScaleOffset;
    float m_TotalTime = 1;

    void Play(const std::string& hit, const Color& color);
    bool IsPlaying() const { return GetNode()->IsActive(); }

    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    Vector3 mStart, mTarget, mStartScale, mTargetScale;
    float mPassedSeconds = 0;
};

class MonsterHud : public Component {
public:
    Ref<BloodCtrl> m_Blood;
    RefList<HurtNumber> m_HurtNumbers;  // needs at least one; more are copied from it

    void ShowNumber(const std::string& hit, const Color& color);
    void ListFields(Fields& f) override { f("blood", m_Blood)("numbers", m_HurtNumbers); }
};

}  // namespace TD
