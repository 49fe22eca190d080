#pragma once
// The player's pieces of equipment. Each is a single object that the bag, slots and windows share.

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "app/KelBaseSystem.h"
#include "engine/core/SafeAction.h"

class AirforceSystem;
class SFSArray;

class AirplaneEquipControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    using Piece = Ref<AirplaneEquipInfo>;
    using Pieces = RefList<AirplaneEquipInfo>;

    ReactiveProperty<bool> ReactiveCurAirplaneEquipsFlag;  // notifies after each update
    SafeAction<Piece> NotifyAddInfo, NotifyRemoveInfo;     // after a piece was added; before one is removed
    OrderedMap<int32_t, std::string> CommonToolRefineDic;  // "item;count", by the refine level to reach

    // ---- from the server ----
    bool ParseOnInit(const SFSObject& data);
    void UpdateEquipDict(const SFSArray& pieces);  // the complete list: removes pieces that it lacks
    Piece UpdateOrAddToDict(const SFSObject& data);
    void RemoveEquipInfo(const std::string& uuid);
    void UpdateCommonRefineToolData(const SFSArray& tools);

    // ---- the planes' slots; a piece learns its own place from the server ----
    void InitUpPlane();
    void MoveEquip(const std::string& uuid, int32_t planeId);  // -1: into the bag

    // ---- questions ----
    const OrderedMap<std::string, Piece>& MapCurAirplaneEquips() const { return mPieces; }
    Piece GetInfoForCurAirplaneEquipsDict(const std::string& uuid) const { return mPieces.Get(uuid); }
    bool IsMyEquipByUid(const std::string& uuid) const { return mPieces.Has(uuid); }
    bool IsHaveEquipById(int32_t configId) const;
    Pieces GetEquipListByEquipPos(int32_t pos) const;
    Pieces GetFreeEquipListByPos(int32_t pos) const;
    Pieces GetRefineMaterialList(const AirplaneEquipInfo& piece) const;
    // A free piece fits there.
    bool IsEquipUseful(int32_t pos) const { return pos != 0 && !GetFreeEquipListByPos(pos).empty(); }
    bool IsAirforceEquipCanChange(Ptr<AirplaneEquipInfo> piece) const;  // there is a better one in the bag
    static bool IsAirforceEquipCanStrength(Ptr<AirplaneEquipInfo> piece);
    static bool IsAirforceEquipCanIdentify(Ptr<AirplaneEquipInfo> piece);
    int32_t GetAirplaneCurSeriesCount(std::string_view series, int32_t planeId) const;  // of the series' own quality
    int32_t GetAirplaneCurSeriesCount(const AirplaneEquipInfo& piece) const;
    static int32_t GetRefineMaxLevel();

private:
    void OnUnloaded() override { mHasInitData = false; }
    Piece UpdateOrAddInfo(const SFSObject& data);
    template <class Filter>
    Pieces Where(Filter isWanted) const;

    OrderedMap<std::string, Piece> mPieces;
    bool mHasInitData = false;
};
