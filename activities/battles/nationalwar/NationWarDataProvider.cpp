/*
 * Keeps the state of the battlefield as the server sends it, and answers questions about its
 * sides, flags and forbidden places. The login's data come through ParsePushInit, which clears old
 * state and then reads them like a push; later pushes go straight to ParseFrom. Both end in
 * Changed, which tells the views to draw anew.
 */
#include "activities/battles/nationalwar/NationWarDataProvider.h"

#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "worldmap/nationalwar/NationalWarTiles.h"

void NationWarServerModel::ParseFrom(const SFSObject& data) {
    data.Take("server", ServerId).Take("oc_b", OccupiedNum).Take("v", BuffVal);
}

NationWarDataProvider::NationWarDataProvider(PlayerSystem& system) : IWorldMapSizeOverride(system) {}

void NationWarDataProvider::ParsePushInit(const SFSObject& data) {
    // Starts from the known time, so data without a start_time count as the same war. The
    // comparison has to come before ParseFrom, which reads the times anew.
    int64_t start = StartTime;
    data.TakeSeconds("start_time", start);
    if (start != StartTime) {
        mFlagModels.Clear();
        mEnemyMainFlags.clear();
    }
    ServerModels.clear();
    SelfScore.SetValue(0);
    ParseFrom(data);
}

int32_t NationWarDataProvider::GetType() const {
    return static_cast<int32_t>(UserSession::EnumCrossServerState::NationWar);
}

void NationWarDataProvider::ParseFrom(const SFSObject& data) {
    TakeTimesAndWidth(data);
    data.Take("black_s", BlackAreaWidth).Take("green_s", GreenAreaWidth);
    data.Take("area", SelfSide).Take("my_score", SelfScore).Take("act_data", ServerModels);
    Changed.OnNext();
}

void NationWarDataProvider::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.national.war.buff", {this, &NationWarDataProvider::ParseFrom})
        .AddTo(Disposables());
}

// ---- its sides ----

bool NationWarDataProvider::IsSelfServer(int32_t server) { return server == User().SelfServerId; }

int32_t NationWarDataProvider::GetEnemyServerId() const {
    for (const Ref<NationWarServerModel>& server : ServerModels)
        if (!IsSelfServer(server->ServerId)) return server->ServerId;
    return -1;
}

// ---- its flags ----

void NationWarDataProvider::AddOrUpdateFlagModel(const Ref<NationalWarBaseTileModel>& flag) {
    mFlagModels.Set(flag->LocationId, flag);
}

void NationWarDataProvider::SetEnemyBlackAreaList(RapidVector2Int mainFlag) {
    if (!std::ranges::count(mEnemyMainFlags, mainFlag)) mEnemyMainFlags.push_back(mainFlag);
}

bool NationWarDataProvider::IsEnemyBlackArea(RapidVector2Int place) const {
    return std::ranges::any_of(mEnemyMainFlags, [&](RapidVector2Int flag) {
        return WorldMapSpec::IsTileInRange(place, flag, BlackAreaWidth);
    });
}

// Counts the known flags on the tile's side that are in the state OccupiedTime under the opposing
// server: with one, 1 < 2 and the tile is protected; with two it is not. The opponent depends on
// the side: the enemy's server for his own side, his own server for the other. Flags that haven't
// been added to mFlagModels don't count.
bool NationWarDataProvider::HasFlagProtect(const NationalWarBaseTileModel& tile) const {
    constexpr int32_t lostFlagsThatEndProtection = 2;
    if (tile.TileOwnerType == EnumTileOwnerType::PlayerOther) return false;
    const std::string opponent = std::to_string(IsSelfSide(tile.Side) ? GetEnemyServerId() : User().SelfServerId);
    return std::ranges::count_if(mFlagModels.Values(), [&](const Ref<NationalWarBaseTileModel>& flag) {
               return flag->Side == tile.Side && flag->HasOwner() &&
                      flag->Status.Value() == EnumNationWarStatus::OccupiedTime &&
                      flag->ReactiveServerId.Value() == opponent;
           }) < lostFlagsThatEndProtection;
}
