#pragma once
// The player's pieces of heroes, a stack for each kind.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/stock/HeroStockCards.h"

class HeroSystem;
class SFSArray;

class HeroPieceMgr : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParsePushInit(const SFSObject& data);

    Ptr<HeroPieceCardInfo> GetHeroPieceData(int32_t heroSpecId) const { return mPieces.Get(heroSpecId); }
    int32_t GetHeroPieceCount(int32_t heroSpecId) const;
    bool HasPiece(int32_t heroSpecId) const { return GetHeroPieceCount(heroSpecId) > 0; }
    bool CanCompose(int32_t heroSpecId) const;
    bool HasCanComposeHero() const;  // one of the handbook

    void AddHeroPiece(Ptr<HeroPieceCardInfo> card) { mPieces[card->HeroSpecId] = card; }
    void AddPieceCount(int32_t heroSpecId, int32_t delta);  // never below 0
    // Without a stack of the kind, a new one needs its uuid.
    void SetHeroPieceCount(int32_t heroSpecId, int64_t count, const std::string& uuid, int32_t partId);
    // Nobody calls it: a stack that is used up stays, with 0.
    void RemovemHeroPiece(const HeroPieceCardInfo& card) { mPieces.Remove(card.HeroSpecId); }
    // These take stacks with their new totals: {"uuid", "partId", "count"}. One without "count" changes nothing.
    Ref<HeroPieceCardInfo> SetHeroPieceCount(const SFSObject& stack);           // answers a card of the difference
    RefList<HeroPieceCardInfo> AddHeroPieceAry_Return(const SFSArray& stacks);  // answers the gains

private:
    OrderedMap<int32_t, Ref<HeroPieceCardInfo>> mPieces;
};
