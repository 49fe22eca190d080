/*
 * Handles the data of an exchange between two pieces of plane equipment: loads the terms, picks
 * out the pieces that may take part and sends the exchange. The reply with the terms also fills
 * the list of kinds on which Candidates depends, so before it has come no piece qualifies. The
 * reply to an exchange first updates the pieces, the price and the exchanges left, and only then
 * raises Switched, so that listeners find the new state.
 */
#include "activities/heroes/equipswitch/AirplaneEquipSwitchActivity.h"

#include "activities/heroes/equipswitch/AirplaneEquipSwitchView.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "engine/core/Sort.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace EquipSwitch {

ACTIVITY_MAKER(AirplaneEquipSwitchActivity, AirplaneEquipSwitchView)

bool AirplaneEquipSwitchActivity::CanShow() { return !User().IsInAnyCrossServerState() && SwitchActivity::CanShow(); }

// "Choose two spare pieces of plane equipment of the same quality..."
std::string AirplaneEquipSwitchActivity::GetTipStr() { return Lang::GetString(166073); }

RefList<AirplaneEquipInfo> AirplaneEquipSwitchActivity::Candidates(Ptr<AirplaneEquipInfo> other) const {
    RefList<AirplaneEquipInfo> pieces = Systems().Airforce()->EquipCtr.MapCurAirplaneEquips().Values();
    std::erase_if(pieces, [&](const Ref<AirplaneEquipInfo>& piece) { return !MayTakePart(*piece, other); });
    SortBy(pieces, AirforceSpec::SortAirforceEquip);
    return pieces;
}

// The ids in mKinds are texts, so the piece's config id is turned into text to compare them. With
// `other` given, the piece must also have the same Color and another Uuid, since a piece can't be
// exchanged with itself.
bool AirplaneEquipSwitchActivity::MayTakePart(const AirplaneEquipInfo& piece, Ptr<AirplaneEquipInfo> other) const {
    constexpr int32_t onNoPlane = -1;
    if (piece.PlaneId.Value() != onNoPlane || std::ranges::count(mKinds, std::to_string(piece.Config->Id)) == 0)
        return false;
    return !other || (piece.Uuid != other->Uuid && piece.Config->Color == other->Config->Color);
}

// ---- requests ----

void AirplaneEquipSwitchActivity::SendGetInfoCommand() {
    const auto onInfo = [this](const SFSObject& reply) {
        Terms.ParseFrom(reply);
        // The pack offers are looked up by the item of each price, so this has to follow the
        // parsing of the terms.
        for (ItemPrice* price : {&Terms.Common.Price, &Terms.Perfect.Price})
            price->Packs = PackOffers::Those(EnumIAPItemType::ActivityItem, std::vector{price->ItemId});
        // The terms can be requested again. Without the clearing, kinds that the server has
        // dropped would still count.
        mKinds.clear();
        for (const SFSValue& id : reply.GetSFSArray("equips")) mKinds.push_back(id.ToUtfString());
        TermsChanged.OnNext();
    };
    Request("air.force.equip.exchange.panel").Loading().Send({this, onInfo});
}

void AirplaneEquipSwitchActivity::SendSwitchCommand(bool isPerfect, const AirplaneEquipInfo& first,
                                                    const AirplaneEquipInfo& second) {
    AirforceCommandControl::SendEquipExchangeHandleCommand(isPerfect, first.Uuid, second.Uuid,
                                                           {this, &AirplaneEquipSwitchActivity::OnSwitched});
}

void AirplaneEquipSwitchActivity::OnSwitched(const SFSObject& reply) {
    // The pieces' new state is taken from the reply and not computed here.
    for (const SFSObject& piece : reply.GetSFSArray("es").Objects())
        Systems().Airforce()->EquipCtr.UpdateOrAddToDict(piece);
    SwitchTerms::BookPrice(reply.GetSFSObject("ra"));
    reply.Take("n", Terms.LeftTime);
    if (reply.ContainsKey("power")) Me().PowerModel.ResetEquipPowerToast(reply.EnsureGetLong("power"));
    ToastOf(166078);  // "The pieces have exchanged their strengthening."
    Switched.OnNext();
}

}  // namespace EquipSwitch
