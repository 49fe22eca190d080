#pragma once
// The battlefield of the national war: how large it is, how long it lasts, and whose flags protect a main flag. The
// map adds the flags as they come into view.

#include "engine/core/OrderedMap.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "player/controllers/IWorldMapSizeOverride.h"

class NationalWarBaseTileModel;

struct NationWarServerModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t ServerId = 0;
    int32_t OccupiedNum = 0;  // flags that it holds
    float BuffVal = 0;        // percent
};

class NationWarDataProvider : public IWorldMapSizeOverride {
public:
    explicit NationWarDataProvider(PlayerSystem& system);

    // Tiles: the sides of two squares around a main flag. The green one is only drawn.
    int32_t BlackAreaWidth = 0, GreenAreaWidth = 0;
    int32_t SelfSide = 0;
    ReactiveProperty<int32_t> SelfScore;         // nobody reads it: the event's page asks for his points itself
    RefList<NationWarServerModel> ServerModels;  // his own first
    Subject<> Changed;

    void ParsePushInit(const SFSObject& data);  // at each login there; the flags of another war are forgotten
    void ParseFrom(const SFSObject& data);
    void AddPushCommandHandler();
    int32_t GetType() const override;

    bool IsSelfSide(int32_t side) const { return side == SelfSide; }
    static bool IsSelfServer(int32_t server);
    int32_t GetEnemyServerId() const;  // -1: not known

    void AddOrUpdateFlagModel(const Ref<NationalWarBaseTileModel>& flag);
    void SetEnemyBlackAreaList(RapidVector2Int mainFlag);  // adds the square around it
    bool IsEnemyBlackArea(RapidVector2Int place) const;    // no city can move there
    // Protected until the other server has taken two flags on the same side, or another player the flag itself.
    bool HasFlagProtect(const NationalWarBaseTileModel& tile) const;

private:
    OrderedMap<int64_t, Ref<NationalWarBaseTileModel>> mFlagModels;  // by location
    std::vector<RapidVector2Int> mEnemyMainFlags;
};
