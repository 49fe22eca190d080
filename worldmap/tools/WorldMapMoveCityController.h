#pragma once
// Moves the player's city on its battle field, and shows how cities leave and arrive. WorldMapCrossServerController
// moves it to other servers, with the same preview.

#include "engine/core/Callback.h"
#include "engine/math/RapidVector2Int.h"
#include "worldmap/core/WorldMapSystem.h"

class MoveCityRender;
class SFSObject;

// The reply to his city's move, by item or for free.
struct WorldMoveResponseModel {
    explicit WorldMoveResponseModel(const SFSObject& reply);

    int64_t SrcPoint = 0, DstPoint = 0, Point = 0;  // where it was, where it stands now, and where it was to go
    int32_t CityDefValueOld = 0, CityDefValue = 0;  // of its wall, before the move and after it; nothing reads them
};

// A city leaves its place, or arrives there. The other keys of the push are those of its tile.
struct PushWorldMoveModel : Counted {
    enum class EnumMoveType { Out = 0, In = 1 };
    explicit PushWorldMoveModel(const SFSObject& push);

    EnumMoveType MoveType{};
    int64_t LocationId = 0;
    std::string OwnerName, AllianceShortName, AllianceId;
    int32_t Cksid = 0;                               // the server where it comes from
    int32_t BSkin = 0, BName = 0, BIllustrated = 0;  // its skin, nameplate and badge
    int32_t ReceiveTimeStamp = 0;                    // world seconds
};

enum class EnumGoToWorldType {
    None = 0,
    MoveCityWithGold,   // to one of the next two places, without the item for it
    AllianceMoveCity1,  // near anybody of his alliance
    AllianceMoveCity2,  // near its leader
    // Nothing asks for the next four, which would move him like MoveCityWithGold.
    AllianceBoss,
    AllianceWeqpon,
    JoinArena,
    LeaveArena,
    ArenaMoveCity
};

class WorldMapMoveCityController : public KelSystemController<WorldMapSystem> {
public:
    explicit WorldMapMoveCityController(WorldMapSystem& system);

    // ---- areas ----
    static bool IsCityInBlackArea(RapidVector2Int logicPosition);  // where shields have no effect
    // A new player's city can't be put near the middle, unless the servers are at war.
    static bool IsCityInFresherForbiddenArea(RapidVector2Int logicPosition, bool isInServerFight);

    // ---- choosing a place ----
    bool IsMoving() const;  // he is choosing the place
    // Returns the open one if there is one; none while the map isn't shown.
    Ptr<MoveCityRender> ShowMoveCityRender(RapidVector2Int logicPosition, Callback<RapidVector2Int> onConfirm,
                                           bool isFree);
    void MoveCityInCurrentBattleField(RapidVector2Int logicPosition, EnumGoToWorldType alMoveType);
    void MoveCitybyUseRandomMoveCityItem();
    void MoveCityByUseAllianceInviteItem();  // to the alliance's gathering point

    // ---- what others see of it ----
    void ProcessPushWorldMove(const SFSObject& push);
    // The move of the city that has just arrived there and isn't shown yet; none otherwise.
    Ref<PushWorldMoveModel> IsCityTileInMoveInModels(int64_t locationId);
    void RemovePushWorldMoveModel(const Ref<PushWorldMoveModel>& model);

private:
    void MoveToAlly(RapidVector2Int place, EnumGoToWorldType alMoveType);
    void MoveToChosenPlace(RapidVector2Int place);
    void MoveNewcomer(RapidVector2Int place);
    // Without `onConfirm` the item is used; without `onMissingItem` he may pay with gold if he has none.
    Ptr<MoveCityRender> MoveCityByItem(RapidVector2Int place, int32_t goodsId, Callback<RapidVector2Int> onConfirm = {},
                                       Callback<> onMissingItem = {});
    void OfferForGold(RapidVector2Int place, int32_t goodsId);
    void ConfirmByItem(RapidVector2Int place, int32_t goodsId, EnumGoToWorldType alMoveType);
    void ConfirmToMoveCityByGold(RapidVector2Int place, int32_t goodsId);
    void AskToBuyAndMove(RapidVector2Int place, int32_t goodsId);
    void BuyAndMove(RapidVector2Int place, int32_t goodsId);
    void ConfirmToMoveCityFree(RapidVector2Int place);
    void SendWorldMove(int64_t locationId, int32_t goodsId, EnumGoToWorldType alMoveType = {});
    bool OnCityMoved(int64_t dstPoint);  // false: the reply names no place
    bool WouldLoseShield(RapidVector2Int place) const;
    bool CheckNoMarches() const;
    void OnSendToBack() override;

    Ref<MoveCityRender> mPreview;
    RefList<PushWorldMoveModel> mArrivals;
};
