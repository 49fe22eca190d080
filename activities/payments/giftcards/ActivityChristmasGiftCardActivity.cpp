/*
 * Keeps the list of gift cards, reports a purchase to the server and books what a paid card
 * brings. SendGetInfoCommand asks for the list; ParseFrom filters and sorts the reply and then
 * fires Refresh. Buying takes two steps: SendCardBuyCommand reports the card and its target, and
 * its callback starts the payment. The goods come later through HandlePurchase, which books them
 * into the city, heroes, planes or robots, takes the new list and fires Delivered last.
 */
#include "activities/payments/giftcards/ActivityChristmasGiftCardActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardView.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/control/RaiseBuilding.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceSystem.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/core/UIManager.h"

namespace ChristmasGiftCard {

ACTIVITY_MAKER(ActivityChristmasGiftCardActivity, ActivityChristmasGiftCardView)

// ---- the cards ----

std::string ActivityChristmasGiftCardActivity::GetTipStr() { return Lang::GetString("chris_giftcard_help"); }

// Cards for planes depend on which planes he has.
void ActivityChristmasGiftCardActivity::OnActivitySystemInitEnd() {
    if (State() == EnumActivityState::Open) Systems().Airforce()->CommandControl.SendGetMyAirplaneListData(nullptr);
}

void ActivityChristmasGiftCardActivity::SendGetInfoCommand() {
    Request("christmas.gift.card.info").Loading().Send({this, &ActivityChristmasGiftCardActivity::ParseFrom});
}

// The callback runs when the reply is there, so the server knows the card and its target before
// the payment starts.
void ActivityChristmasGiftCardActivity::SendCardBuyCommand(const ActivityChristmasGiftCardModel& card,
                                                           Callback<> callback) {
    Command request = Request("christmas.gift.card.buy").PutUtfString("gift_id", card.Id);
    // "gift_id" is the card and "id" is what the card is for. A card without a target sends no
    // "id" at all, not an empty one.
    if (!card.Uuid.empty()) request.PutUtfString("id", card.Uuid);
    request.LeadsOn().Send([callback](const SFSObject&) { callback(); });
}

void ActivityChristmasGiftCardActivity::ParseFrom(const SFSObject& data) {
    // A reply without cards leaves the old list as it is, and fires no Refresh.
    if (!data.ContainsKey("cards")) return;
    data.Take("cards", Models);
    std::erase_if(Models, [](const auto& card) { return !card->Show(); });
    // Sorted as numbers, since as text "10" would come before "9".
    SortByKey(Models, [](const auto& card) { return NumberOrZero(card->Id); });
    Refresh.OnNext();
}

// ---- what one of them brings ----

namespace {

// If the gift finishes a job on the building, live servers may send the building's data in that job's queue instead.
void BookBuilding(const SFSObject& gift, const std::string& uuid) {
    // May be null. Then nothing is raised here, but a job in the gift is still handled below.
    const Ref<BuildingModel> building = City().TryGetModelWithUuid(uuid);
    const auto book = [&building](const SFSObject& raised) {
        if (raised && building) RaiseBuilding(building, raised);
    };
    if (gift.ContainsKey("buildUpgrade")) return book(gift.GetSFSObject("buildUpgrade"));
    const SFSObject queue = gift.GetSFSObject("buildSpeedQueue");
    if (!queue) return;
    // The building takes its new data first, so that it is already raised when the job's handler
    // finishes.
    book(queue.GetSFSObject("itemObj"));
    const Ptr<QueueInfo> job = Queues().ParseOneQueueAndStartHandle(queue);
    if (job && job->Handler && queue.EnsureGetBool("finished")) job->Handler->OnNetBackFinish(/*isSpeedUpFinish=*/true);
}

// Sets the stock to the server's total and returns the gain, which is needed only for show. With
// an all_num of 5000 and an add_num of 1000, the total becomes 5000 and 1000 is returned. Without
// a total nothing is booked, and the result is 0.
int64_t BookResource(const SFSObject& gift, EnumWorldResourceType type) {
    const SFSObject resource = gift.GetSFSObject("gcResource");
    if (!resource || !resource.ContainsKey("all_num")) return 0;
    Resources().TakeTotal(type, resource.EnsureGetLong("all_num"));
    return resource.EnsureGetLong("add_num");
}

// Runs for cards of all types, so each part is optional. The id may belong to a building or a
// hero; a plane that isn't found is skipped.
void BookAirforce(const SFSObject& gift, const std::string& planeId) {
    AirforceSystem& air = *Systems().Airforce();
    const Ref<AirplaneInfo> plane = air.AirplaneCtl().GetAirplaneInfo(planeId);
    if (const SFSObject planeData = gift.GetSFSObject("plane"); planeData && plane) plane->UpdateData(planeData);
    if (const SFSArray planes = gift.GetSFSArray("airPlanes")) air.AirplaneCtl().UpdateAirplaneDict(planes);
    if (const SFSObject piece = gift.GetSFSObject("equip")) {
        UIManager::CreateCommonIconToast(Lang::GetString(161827));  // "Strengthened!"
        air.EquipCtr.UpdateOrAddToDict(piece);
    }
    // The key is checked first, so that a gift without it doesn't reset the power to a default.
    if (gift.ContainsKey("power")) Me().PowerModel.ResetEquipPowerToast(gift.EnsureGetLong("power"));
}

}  // namespace

// A late delivery may come before he opens the page again: then only the gift tells of the card.
Ref<ActivityChristmasGiftCardModel> ActivityChristmasGiftCardActivity::CardOf(const SFSObject& gift) const {
    // A card from the list is returned itself, not a copy. One that is read from the gift isn't
    // added to the list.
    const auto known = std::ranges::find(Models, gift.EnsureGetUtfString("id"), &ActivityChristmasGiftCardModel::Id);
    if (known != Models.end()) return *known;
    const auto card = Make<ActivityChristmasGiftCardModel>();
    card->ParseFrom(gift);
    return card;
}

// Its pack may have left the shop's catalogue, and then has no type.
void ActivityChristmasGiftCardActivity::HandlePurchase(GoldExchangeItem&, const SFSObject& data) {
    const SFSObject gift = data.GetSFSObject("giftCard");
    if (!gift) return;
    // Before he opens the page again, the cards are known only from here. Otherwise this one is taken as it was.
    const SFSObject info = gift.GetSFSObject("info");
    const std::string id = gift.EnsureGetUtfString("id");
    // Must come before CardOf, which searches the list. If the card is already listed, the new
    // list waits until the end, because it would replace the card as it was sold.
    if (info && !std::ranges::count(Models, id, &ActivityChristmasGiftCardModel::Id)) ParseFrom(info);
    const Ref<ActivityChristmasGiftCardModel> card = CardOf(gift);
    // Holds its own reference to the card, so the card outlives the change of the list below. A
    // card that names its target has it in Para1; for the others the gift tells it.
    GiftCardDelivery delivery{card, card->NamesTarget() ? card->Para1 : gift.EnsureGetUtfString("uuid")};
    if (card->Type == ChristmasGiftCardEnum::Build) BookBuilding(gift, delivery.uuid);
    // Para1 holds the kind of resource, so without it there is nothing to book the total on.
    if (card->Type == ChristmasGiftCardEnum::Res && !card->Para1.empty())
        delivery.amount = BookResource(gift, card->Resource());
    if (const SFSObject hero = gift.GetSFSObject("hero")) OwnHeroes().UpdateHeroInfo(hero);
    BookAirforce(gift, delivery.uuid);
    const Ptr<CrazyRobot::CrazyRobotOperation> robots = GetActivity<CrazyRobot::CrazyRobotOperation>();
    if (const SFSObject robot = gift.GetSFSObject("robot"); robot && robots) robots->TakeUpgraded(robot);
    // Comes after the booking because ParseFrom drops cards by the buildings he has, and those may
    // just have changed.
    if (info) ParseFrom(info);
    // Last, so that a listener which opens a window finds the new data there.
    Delivered.OnNext(delivery);
}

}  // namespace ChristmasGiftCard
