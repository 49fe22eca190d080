/*
 * Plays an explosion that may be asked for before its model has loaded. Boom keeps the requested
 * place, and OnLoaded shows the effect there once it exists. The effect then counts down its own
 * time and switches its node off, which is what Boom::CanHide looks for.
 */
#include "towerdefence/game/monsters/Boom.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/towers/TowerMover.h"

namespace TD {

void BoomEff::Show(const Vector3& place) {
    mShowTimeLeft = m_ShowTime;
    Vector3 position = place + Vector3(m_Offset);
    if (Ptr<Camera> camera = TowerMover::GetCamera())
        position += (camera->GetNode()->Position() - position).Normalized() * m_Distance;
    SetActive(false);  // its particles begin anew
    GetNode()->SetPosition(position);
    SetActive(true);
}

void BoomEff::OnUpdate() {
    mShowTimeLeft -= static_cast<float>(Clock::FrameTime());
    if (mShowTimeLeft <= 0) SetActive(false);
}

void Boom::OnLoaded() {
    mEffect = mModel->GetBelow<BoomEff>(/*inactiveToo=*/true);
    if (mPosition)
        Show(*mPosition);
    else
        Hide();
}

void Boom::Show(const Vector3& place) {
    mPosition = place;
    if (mEffect) mEffect->Show(place);
}

void Boom::Hide() {
    mPosition.reset();
    if (mEffect) mEffect->SetActive(false);
}

}  // namespace TD
