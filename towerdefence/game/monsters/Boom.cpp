#include "towerdefence/game/monsters/Boom.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/towers/TowerMover.h"

namespace TD {

void BoomEff::Show(const Vector3& place) {
    m_ShowTimeLeft = m_ShowTime;
    Vector3 shown = place + Vector3(m_Offset);
    if (Ptr<Camera> camera = TowerMover::GetCamera())
        shown += (camera->GetNode()->Position() - shown).Normalized() * m_Distance;
    SetActive(false);  // its particles begin anew
    GetNode()->SetPosition(shown);
    SetActive(true);
}

void BoomEff::OnUpdate() {
    if ((m_ShowTimeLeft -= static_cast<float>(Clock::FrameTime())) <= 0) SetActive(false);
}

void Boom::OnLoaded() {
    m_Eff = mEffectObject->GetBelow<BoomEff>(/*inactiveToo=*/true);
    m_Position ? Show(*m_Position) : Hide();
}

void Boom::Show(const Vector3& place) {
    m_Position = place;
    if (m_Eff) m_Eff->Show(place);
}

void Boom::Hide() {
    m_Position.reset();
    if (m_Eff) m_Eff->SetActive(false);
}

}  // namespace TD
