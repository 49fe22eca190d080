#include "activities/battles/singlepvp/SinglePVPDataProvider.h"

#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"

int32_t SinglePVPDataProvider::GetType() const {
    return static_cast<int32_t>(UserSession::EnumCrossServerState::SinglePVP);
}

void SinglePVPDataProvider::ParseFrom(const SFSObject& data) {
    TakeTimesAndWidth(data, "et");
    data.Take("n", PlayerNum).Take("m_n", PlayerTotal);
    Changed.OnNext();
}

// Despite its name, the push removes nobody: it brings the new numbers when a player is out.
void SinglePVPDataProvider::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("battle.royale.remove.uid", {this, &SinglePVPDataProvider::ParseFrom})
        .AddTo(Disposables());
}
