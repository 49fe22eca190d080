/*
 * Holds the terms of the plane exchange, decides which planes may take part, and carries out the
 * exchange. OnData fills the prices, the tries and two lists of ids; GetAirplaneList filters the
 * air force's planes by these, so it finds none before the first reply. After an exchange
 * OnTransferred hands each part of the reply to the system that owns it. TermsChanged and Switched
 * fire last, when their listeners can already read the new state.
 */
#include "activities/heroes/airtransfer/ActivityAirTransferActivity.h"

#include "activities/heroes/airtransfer/ActivityAirTransferView.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"

namespace AirTransfer {

ACTIVITY_MAKER(ActivityAirTransferActivity, ActivityAirTransferView)

namespace {

// Compared as text before the id is parsed, so an item with this id could not serve as a price.
constexpr const char* gold = "5";  // in place of an item's id

// With item "5" and count 300 the price is 300 gold, without an item or packs. With item "2001"
// and count 3 it is three pieces of item 2001, along with the packs that offer it.
ItemPrice PriceOf(const SFSObject& data, const char* itemKey, const char* countKey) {
    const std::string item = data.EnsureGetUtfString(itemKey);
    const int32_t count = data.EnsureGetInt(countKey);
    if (item == gold) return {.Gold = count};
    const int32_t id = NumberOrZero(item);
    return {.ItemId = id, .Count = count, .Packs = PackOffers::Those(EnumIAPItemType::ActivityItem, std::vector{id})};
}

// The ids stay texts because IsListed compares them with the planes' IDStr.
std::vector<std::string> IdsIn(const SFSArray& ids) {
    std::vector<std::string> texts;
    for (const SFSValue& id : ids) texts.push_back(id.ToUtfString());
    return texts;
}

bool IsListed(const std::vector<std::string>& ids, const Ref<AirplaneInfo>& plane) {
    return std::ranges::count(ids, plane->Config.IDStr) > 0;
}

}  // namespace

// "Choose a plane with all its stars at its highest level, and one..."
std::string ActivityAirTransferActivity::GetTipStr() { return Lang::GetString("Plane_exchange_1"); }

// ---- who takes part ----

RefList<AirplaneInfo> ActivityAirTransferActivity::GetAirplaneList(Place place) const {
    const AirSupportControl& lists = Systems().Airforce()->mAirSupportControl;
    // A copy of the list, so the erasing and inserting below leave the air force's own list as it
    // was.
    RefList<AirplaneInfo> planes = lists.GetMyAirplaneInfoListV2();
    if (place == Place::Grown) {
        // A plane on both lists counts as Other only. With grown ids 11 and 12 and other ids 12
        // and 13, a player who owns 11 and 12 gets just 11 here.
        std::erase_if(planes,
                      [&](const auto& plane) { return IsListed(mOtherIds, plane) || !IsListed(mGrownIds, plane); });
        return planes;
    }
    // Planes on sale are offered for the other place too, so the result may hold planes he doesn't
    // own. The selection view turns those down when they are tapped.
    planes.insert(planes.end(), lists.GetShopAirplaneInfoListV2().begin(), lists.GetShopAirplaneInfoListV2().end());
    std::erase_if(planes, [&](const auto& plane) { return !IsListed(mOtherIds, plane); });
    return planes;
}

bool ActivityAirTransferActivity::CheckGrown(const Ref<AirplaneInfo>& plane) {
    if (plane->IsMaxStar(/*addStar=*/0) && plane->IsMaxLv(/*addLv=*/0)) return true;
    // "This plane can still grow. Raise it to all its stars and its..."
    UIManager::CreateConfirmAlert(Lang::GetString("Plane_exchange_13"), [id = plane->Config.ID] {
        // The alert remembers the id and looks the plane up when he confirms. If it isn't among
        // his planes then, nothing opens.
        if (const auto ownPlane = Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(id))
            Systems().Airforce()->UIController.ShowAirplaneUpgradeView(ownPlane, EnumAirplaneUpgradeTab::UpLeve);
    });
    return false;
}

// ---- requests ----

void ActivityAirTransferActivity::SendGetInfoCommand() {
    Request("get.air.transfer.info").Loading().Send({this, &ActivityAirTransferActivity::OnData});
}

void ActivityAirTransferActivity::OnData(const SFSObject& reply) {
    // Replaces the terms as a whole, so this has to come before the tries are taken from the
    // reply; the other way round they would be lost. Only the common exchange reads a rate.
    Terms = {.Common = {PriceOf(reply, "n_item", "n_count"), SwitchTerms::RateIn(reply, "n_percent")},
             .Perfect = {PriceOf(reply, "s_item", "s_count")}};
    reply.Take("r_num", Terms.LeftTime).Take("a_num", Terms.TotalTime);
    mGrownIds = IdsIn(reply.GetSFSArray("ori_air_ids"));
    mOtherIds = IdsIn(reply.GetSFSArray("air_ids"));
    // Comes after the id lists as well, since a listener may ask for the planes at once.
    TermsChanged.OnNext();
}

void ActivityAirTransferActivity::SendUserAirTransferCommand(bool isPerfect, const AirplaneInfo& grownPlane,
                                                             const AirplaneInfo& otherPlane) {
    // Copies the two ids, because the reply comes later and the references to the planes may no
    // longer hold by then.
    const auto onTransferred = [this, grownId = grownPlane.Config.ID, otherId = otherPlane.Config.ID](
                                   const SFSObject& reply) { OnTransferred(grownId, otherId, reply); };
    Request("user.air.transfer")
        .PutUtfString("o_air_id", grownPlane.Config.IDStr)
        .PutUtfString("n_air_id", otherPlane.Config.IDStr)
        .PutUtfString("type", isPerfect ? "2" : "1")  // a text; the other exchanges send the numbers 1 and 0
        .Waiting()
        .Send({this, onTransferred});
}

// The reply has whatever the server has changed in the air force, even the result of a training.
void ActivityAirTransferActivity::OnTransferred(int32_t grownId, int32_t otherId, const SFSObject& reply) {
    reply.Take("r_num", Terms.LeftTime).Take("a_num", Terms.TotalTime);
    AirforceSystem& air = *Systems().Airforce();
    // All components are stored first, and then both planes are refreshed once each, so that
    // neither is worked out from a half-updated set.
    if (const SFSArray components = reply.GetSFSArray("air_force_tetris")) {
        for (const SFSObject& each : components.Objects()) air.PluginsCtl.UpdateOrAddToDict(each);
        for (const int32_t id : {grownId, otherId}) air.PluginsCtl.RefreshUpPlane(id);
    }
    if (const SFSArray planes = reply.GetSFSArray("airPlanes")) air.AirplaneCtl().UpdateAirplaneDict(planes);
    air.AfScienceDataProvider.UpdateData(reply);
    reply.Take("airForceScienceNeed", air.AfScienceDataProvider.AirForceScienceNeed);
    air.CommandControl.BookTraining(reply);
    // The training result is shown only if the reply has both numbers; a plain exchange without
    // them opens nothing.
    if (reply.ContainsKey("critical") && reply.ContainsKey("points"))
        AirforceTechTrainAni::Open(reply.EnsureGetInt("critical"), reply.EnsureGetInt("points"));
    air.PilotCtl.UpdatePilots(reply);
    if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(item);
    Me().UpdateGold(reply);
    reply.Take("power", Me().PowerModel.EquipPower);  // includes the planes' own
    // Has to stay last: listeners redraw from the planes, items and gold updated above.
    Switched.OnNext();
}

}  // namespace AirTransfer
