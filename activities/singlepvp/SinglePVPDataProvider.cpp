/*
 * Keeps the end time, the player counts and the map width that the server sends, and raises
 * Changed once they are all read.
 */
#include "activities/singlepvp/SinglePVPDataProvider.h"

#include "net/NetSystem.h"
#include "player/PlayerSystem.h"

void SinglePVPDataProvider::ParseFrom(const SFSObject& data) {
    constexpr int32_t smallest = 50;
    // Without "et" the earlier end stays. The division drops the rest: 61999 becomes 61.
    if (const SFSValue end = data.GetData("et")) EndTime = end.ToLong() / 1000;
    data.Take("n", PlayerNum).Take("m_n", PlayerTotal).Take("m_s", WorldMapWidth);
    // Raises a smaller or missing width to the minimum: 30 becomes 50.
    WorldMapWidth = std::max(WorldMapWidth, smallest);
    Changed.OnNext();
}

void SinglePVPDataProvider::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("battle.royale.remove.uid", {this, &SinglePVPDataProvider::ParseFrom})
        .AddTo(Disposables());
}
