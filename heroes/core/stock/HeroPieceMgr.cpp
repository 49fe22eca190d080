/*
 * Keeps the player's stacks of hero pieces, keyed by the hero they make and not by the piece's own
 * id. Login data replaces the whole collection, while rewards and other changes adjust single
 * stacks. The server tells new totals, so SetHeroPieceCount compares them with the stock to find
 * out what was gained.
 */
#include "heroes/core/stock/HeroPieceMgr.h"

#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroSpec.h"
#include "net/data/SFSObject.h"

void HeroPieceMgr::ParsePushInit(const SFSObject& data) {
    // Stacks the server no longer lists vanish with this. The cards are new objects afterwards, so
    // one kept from before no longer follows the stock.
    mPieces.Clear();
    for (const SFSObject& stack : data.GetSFSArray("heroPartList").Objects())
        AddHeroPiece(HeroPieceCardInfo::Parse(stack));
}

int32_t HeroPieceMgr::GetHeroPieceCount(int32_t heroSpecId) const {
    const Ptr<HeroPieceCardInfo> card = GetHeroPieceData(heroSpecId);
    return card ? static_cast<int32_t>(card->Count.Value()) : 0;
}

bool HeroPieceMgr::CanCompose(int32_t heroSpecId) const {
    const Ptr<HeroPieceCardInfo> card = GetHeroPieceData(heroSpecId);
    // Exactly the needed number is enough. Whether the hero is in the handbook isn't asked here;
    // HasCanComposeHero adds that.
    return card && !card->Config.IsUnknow && card->Count.Value() >= card->Config.GetPieceCount();
}

bool HeroPieceMgr::HasCanComposeHero() const {
    return std::ranges::any_of(mPieces.Keys(), [&](int32_t specId) {
        return CanCompose(specId) && mParentSystem.HeroDataHandler.IsInHandBook(specId);
    });
}

void HeroPieceMgr::AddPieceCount(int32_t heroSpecId, int32_t delta) {
    // Taking 5 from a stack of 3 leaves 0, and the stack stays. A loss without a stack does
    // nothing.
    if (const Ptr<HeroPieceCardInfo> card = GetHeroPieceData(heroSpecId))
        card->Count.SetValue(std::max<int64_t>(card->Count.Value() + delta, 0));
    else if (delta > 0)  // the server has only told their number; the uuid comes with the next gain or login
        AddHeroPiece(Make<HeroPieceCardInfo>("", HeroSpec::GetHeroPieceIdBySpecId(heroSpecId), delta));
}

void HeroPieceMgr::SetHeroPieceCount(int32_t heroSpecId, int64_t count, const std::string& uuid, int32_t partId) {
    if (const Ptr<HeroPieceCardInfo> card = GetHeroPieceData(heroSpecId)) {
        if (!uuid.empty()) card->UUID = uuid;  // composing needs it
        card->Count.SetValue(count);
    } else if (!uuid.empty()) {  // else the gain is only shown, and the next login brings the stack
        AddHeroPiece(Make<HeroPieceCardInfo>(uuid, partId, count));
    }
}

Ref<HeroPieceCardInfo> HeroPieceMgr::SetHeroPieceCount(const SFSObject& stack) {
    const Ref<HeroPieceCardInfo> pieces = HeroPieceCardInfo::Parse(stack);
    if (!stack.ContainsKey("count")) return pieces;  // only a gain: the next login brings the total
    // The gain must be worked out before the next line overwrites the stock: with 12 held and a
    // new total of 20 it is 8. After a loss it is negative.
    const int64_t gained = pieces->Count.Value() - GetHeroPieceCount(pieces->HeroSpecId);
    SetHeroPieceCount(pieces->HeroSpecId, pieces->Count.Value(), pieces->UUID, pieces->Id);
    // This is a separate card, not the one in mPieces, so a caller may change its Count for
    // display without touching the stock.
    return Make<HeroPieceCardInfo>(pieces->UUID, pieces->Id, gained);
}

RefList<HeroPieceCardInfo> HeroPieceMgr::AddHeroPieceAry_Return(const SFSArray& stacks) {
    RefList<HeroPieceCardInfo> gains;
    // Each stack is booked, also one that shrank or stayed the same; those are just left out of
    // the answer.
    for (const SFSObject& stack : stacks.Objects())
        if (const Ref<HeroPieceCardInfo> gain = SetHeroPieceCount(stack); gain->Count.Value() > 0)
            gains.push_back(gain);
    return gains;
}
