#pragma once
// Explosions: where a shot hits, and where a monster dies.

#include "towerdefence/game/assets/ABLoader.h"

namespace TD {

// On an explosion's template; it switches itself off.
class BoomEff : public Component {
public:
    float m_ShowTime = 1;
    float m_Distance = 0.5f;  // towards the camera, so that it covers what it hits
    Vector2 m_Offset;

    void Show(const Vector3& place);
    void OnUpdate() override;
    void ListFields(Fields& f) override { f("showTime", m_ShowTime)("distance", m_Distance)("offset", m_Offset); }

private:
    float mShowTimeLeft = 0;
};

class Boom : public Counted {
public:
    explicit Boom(std::string abName) : m_AbName(std::move(abName)) {}
    void OnMade() override { mModel.Load(m_AbName, {this, &Boom::OnLoaded}); }

    void Show(const Vector3& place);
    void Hide();
    bool CanHide() const { return mEffect && !mEffect->GetNode()->IsActive(); }  // it has played

    const std::string m_AbName;

private:
    void OnLoaded();

    SceneObject mModel;
    Ref<BoomEff> mEffect;
    std::optional<Vector3> mPosition;  // none while it is hidden
};

}  // namespace TD
