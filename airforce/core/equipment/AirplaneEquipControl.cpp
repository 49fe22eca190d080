/*
 * Stores the player's equipment by uuid and puts the pieces into the slots of his planes. Data
 * from the server goes through UpdateOrAddInfo, which refreshes a stored piece in place, so that
 * slots and windows sharing the object see the change. Placing is a separate step: InitUpPlane
 * fills the slots anew from each piece's PlaneId, and MoveEquip moves a single piece. MoveEquip
 * has to run while PlaneId still names the old plane, or the old slot isn't emptied. The questions
 * at the end filter the same store.
 */
#include "airforce/core/equipment/AirplaneEquipControl.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "net/data/SFSObject.h"

// ---- from the server ----

bool AirplaneEquipControl::ParseOnInit(const SFSObject& data) {
    // Data without the list changes nothing; the result then tells whether an earlier message had
    // it since the last unload.
    if (!data.ContainsKey("airForceEquips")) return mHasInitData;
    UpdateEquipDict(data.GetSFSArray("airForceEquips"));
    mHasInitData = true;
    return true;
}

void AirplaneEquipControl::UpdateEquipDict(const SFSArray& pieces) {
    std::set<std::string> listed;
    for (const SFSObject& each : pieces.Objects())
        if (const Piece piece = UpdateOrAddInfo(each)) listed.insert(piece->Uuid);
    // With A, B and C stored and a list of B and D, A and C are removed, D is new and B stays the
    // same object.
    for (const std::string& uuid : mPieces.Keys())
        if (!listed.contains(uuid)) RemoveEquipInfo(uuid);
    // Forced, because the flag is already true after the first update. It comes once, when the
    // whole list is in place.
    ReactiveCurAirplaneEquipsFlag.SetValueAndForceNotify(true);
}

AirplaneEquipControl::Piece AirplaneEquipControl::UpdateOrAddInfo(const SFSObject& data) {
    if (const Piece stored = mPieces.Get(data.EnsureGetUtfString("uuid"))) {
        stored->parseData(data);
        return stored;
    }
    const Piece piece = Make<AirplaneEquipInfo>(data);
    // The questions below read Config unchecked, so a piece without one must not get into the
    // store.
    if (!piece->Config) return nullptr;
    if (piece->Uuid.empty()) return piece;  // it is only shown
    mPieces[piece->Uuid] = piece;
    NotifyAddInfo.Invoke(piece);
    return piece;
}

AirplaneEquipControl::Piece AirplaneEquipControl::UpdateOrAddToDict(const SFSObject& data) {
    const Piece piece = UpdateOrAddInfo(data);
    // Notifies even if the piece was rejected and the result is null.
    ReactiveCurAirplaneEquipsFlag.SetValueAndForceNotify(true);
    return piece;
}

void AirplaneEquipControl::RemoveEquipInfo(const std::string& uuid) {
    // Listeners can still find the piece in the store. MoveEquip looks it up there too, so a slot
    // has to be emptied before this call; an unknown uuid notifies nobody.
    if (const Piece piece = mPieces.Get(uuid)) NotifyRemoveInfo.Invoke(piece);
    mPieces.Remove(uuid);
}

void AirplaneEquipControl::UpdateCommonRefineToolData(const SFSArray& tools) {
    // The new list replaces the old one entirely. Entries that lack a key are skipped, and of two
    // with the same id the later one counts.
    CommonToolRefineDic.Clear();
    for (const SFSObject& tool : tools.Objects())
        if (tool.ContainsKey("id") && tool.ContainsKey("c_i"))
            CommonToolRefineDic[tool.EnsureGetInt("id")] = tool.EnsureGetUtfString("c_i");
}

// ---- the planes' slots ----

namespace {

void SetSlotOf(Ptr<AirplaneInfo> plane, int32_t pos, const Ref<AirplaneEquipInfo>& piece) {
    // Lets callers pass on the result of a lookup that found no plane.
    if (!plane) return;
    plane->UpdateEquipSlotDict(pos, piece);
    // Has to follow the change of the slot, as it counts the pieces that lie in the slots now.
    plane->RefreshSciences();  // a complete series may strengthen its skills
}

}  // namespace

void AirplaneEquipControl::InitUpPlane() {
    // After a short loss of the line, a slot may still show what he has taken off.
    for (const Ref<AirplaneInfo>& plane : mParentSystem.AirplaneCtl().GetAirplanes())
        for (const auto& slot : plane->GetEquipSlotInfoList())
            plane->UpdateEquipSlotDict(static_cast<int32_t>(slot->Pos), nullptr);
    // The slots are empty by now, so PlaneId alone decides which plane gets a piece. The slot
    // comes from Config->Pos, the kind of the piece, not from its own Pos.
    for (const auto& [uuid, piece] : mPieces)
        if (piece->PlaneId.Value() != AirforceSpec::NoPlane)
            SetSlotOf(mParentSystem.AirplaneCtl().EnsureAirplaneInfo(piece->PlaneId.Value()), piece->Config->Pos,
                      piece);
}

void AirplaneEquipControl::MoveEquip(const std::string& uuid, int32_t planeId) {
    const Piece piece = mPieces.Get(uuid);
    if (!piece) return;
    AirplaneControl& planes = mParentSystem.AirplaneCtl();
    // From plane 2 to plane 5, this empties the slot on 2 and the last line fills the one on 5.
    // For the bag only this step applies; if the plane stays the same, only the last one does.
    if (piece->PlaneId.Value() != planeId)
        SetSlotOf(planes.GetAirplaneInfo(piece->PlaneId.Value()), piece->Config->Pos, nullptr);
    if (planeId != AirforceSpec::NoPlane) SetSlotOf(planes.EnsureAirplaneInfo(planeId), piece->Config->Pos, piece);
}

// ---- questions ----

template <class Filter>
AirplaneEquipControl::Pieces AirplaneEquipControl::Where(Filter isWanted) const {
    // The result shares its objects with the store, so changing a piece in it changes the player's
    // piece.
    Pieces found;
    for (const auto& [uuid, piece] : mPieces)
        if (isWanted(*piece)) found.push_back(piece);
    return found;
}

namespace {

// The server sets a piece's slot and its plane together, so a PlaneId of NoPlane says the same.
bool LiesInBag(const AirplaneEquipInfo& piece) { return piece.Pos.Value() == AirplaneEquipPos::None; }

}  // namespace

bool AirplaneEquipControl::IsHaveEquipById(int32_t configId) const {
    return std::ranges::any_of(mPieces, [&](const auto& entry) { return entry.second->Id == configId; });
}

AirplaneEquipControl::Pieces AirplaneEquipControl::GetEquipListByEquipPos(int32_t pos) const {
    return Where([&](const AirplaneEquipInfo& each) { return each.Config->Pos == pos; });
}

AirplaneEquipControl::Pieces AirplaneEquipControl::GetFreeEquipListByPos(int32_t pos) const {
    return Where([&](const AirplaneEquipInfo& each) {
        return each.Config->Pos == pos && each.PlaneId.Value() == AirforceSpec::NoPlane;
    });
}

AirplaneEquipControl::Pieces AirplaneEquipControl::GetRefineMaterialList(const AirplaneEquipInfo& piece) const {
    return Where([&](const AirplaneEquipInfo& each) {
        // If A, B and C have the same Id, A is to be refined and C is on a plane, only B is
        // material.
        return each.Id == piece.Id && LiesInBag(each) && each.Uuid != piece.Uuid;
    });
}

bool AirplaneEquipControl::IsAirforceEquipCanChange(Ptr<AirplaneEquipInfo> piece) const {
    const auto isBetter = [&](const Piece& each) { return LiesInBag(*each) && each->Color() > piece->Color(); };
    // `isBetter` reads the piece unchecked, so both tests must stand before the search. A piece of
    // equal colour isn't better.
    return piece && piece->Config && std::ranges::any_of(GetEquipListByEquipPos(piece->Config->Pos), isBetter);
}

// For red dots.
bool AirplaneEquipControl::IsAirforceEquipCanStrength(Ptr<AirplaneEquipInfo> piece) {
    if (!piece || !piece->Config || piece->StrengthenLevel.Value() >= piece->GetMaxStrengthenLevel()) return false;
    // The cost is looked up by the present level: a piece at 4 asks with 4, not 5. The highest
    // level never gets here.
    return Bag().IsEnoughItemCount(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM,
                                   AirforceSpec::GetStrengthenCost(*piece->Config, piece->StrengthenLevel.Value()));
}

// Only for the first identification, which a red dot announces.
bool AirplaneEquipControl::IsAirforceEquipCanIdentify(Ptr<AirplaneEquipInfo> piece) {
    // A maximum of 0 rules identification out, while any other value passes this test. The pool
    // must have something left as well.
    return piece && piece->Config && piece->IdentificationMaxTimes.Value() != 0 &&
           piece->IdentificationTimes.Value() < 1 && piece->IdentificationPool.Value() > 0 &&
           Bag().IsEnoughItemCount(ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM, piece->IdentificationNeedItemCount.Value());
}

// Only for what the windows show: the effects count pieces of any quality (PlaneEffects.cpp). That differs only on live
// servers, as each series in our table has a single quality.
int32_t AirplaneEquipControl::GetAirplaneCurSeriesCount(std::string_view series, int32_t planeId) const {
    const auto counts = [&](const AirplaneEquipInfo& each) {
        return !LiesInBag(each) && each.PlaneId.Value() == planeId && each.Config->Serie == series &&
               AirforceSpec::IsSeriesEffectEnable(*each.Config);
    };
    // Without a plane the answer is 0, and the store isn't searched.
    return planeId == AirforceSpec::NoPlane ? 0 : static_cast<int32_t>(Where(counts).size());
}

// Counts on the plane that has this very piece, so a piece in the bag gets 0.
int32_t AirplaneEquipControl::GetAirplaneCurSeriesCount(const AirplaneEquipInfo& piece) const {
    return piece.Config ? GetAirplaneCurSeriesCount(piece.Config->Serie, piece.PlaneId.Value()) : 0;
}

int32_t AirplaneEquipControl::GetRefineMaxLevel() {
    const auto& rows = Air_Force_Equip_Strengthen_BreakthroughConfig::DataList();
    // Takes the Id of the last row, so the table must be sorted by rising Id.
    return rows.empty() ? 0 : rows.back().Id;
}
