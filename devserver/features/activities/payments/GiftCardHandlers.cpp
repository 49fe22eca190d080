// Gift cards: he chooses what a card is used on before he buys it, and it takes effect when the pack is paid.
#include "config/combat/PlaneTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/CrazyRobotHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroDefines.h"

namespace {
namespace GiftCards {

// Sells cards that raise something he owns, give resources or begin a status. Announce stores his
// chosen target on the card, Offer checks it and hands it on with the order, and Deliver applies
// the card to that ordered target and lowers the number left. CheckTarget runs at all three steps,
// because what he owns may change in between. Apply picks the effect by the card's type, and the
// parameters "para1" and "para2" change their meaning with it.
constexpr int32_t activityId = 57158;

// The client numbers the types. Its type 3 starts another event; no card here does.
enum Type {
    // The order matters as well as the values: CheckTarget tests the hero and robot types as
    // ranges, so a new type in between or at the end would fall under their checks.
    Build = 1,
    Resources = 2,
    TrainingStatus = 4,
    BattleStatus = 5,
    HeroLevel = 6,
    HeroStar = 7,
    HeroRank = 8,
    PlaneLevel = 9,
    PlaneStar = 10,
    Piece = 11,
    // The named kinds carry the plane's id in "para1" and the amount in "para2". The other plane
    // cards take the plane from his target and the amount from "para1".
    NamedPlaneLevel = 12,
    NamedPlaneStar = 13,
    RobotLevel = 14,
    RobotReform = 15,
    RobotWeapon = 16
};

DevValue TellCards(DevPlayer& player) {
    DevValue cards = ActivityState(player, activityId)["cards"];
    // Cards have their end in seconds, while the event has it in milliseconds.
    for (DevValue& card : cards) card["endTime"] = RunningActivity(player, activityId)["endTime"].Long() / 1000;
    return {{"cards", cards}};
}

// The panel's commands find a card by "id", the shop's packs by "e_id". The reference leads into
// the state, so changes to it last.
DevValue& CardOf(DevPlayer& player, std::string_view key, const DevValue& value) {
    return ActivityState(player, activityId)["cards"].Get(key, value);
}

void RaiseUpTo(DevValue& value, int32_t amount, int32_t max) {
    // The outer max keeps a value that is already above the limit. With a limit of 10, 8 + 5
    // becomes 10, but 12 stays 12 instead of being lowered.
    value = std::max(value.Int(), std::min(value.Int() + amount, max));
}

// Any type that isn't RobotLevel or RobotReform counts as Weapon, so callers have to make sure
// that it is a robot's card.
RobotGrowth GrowthOf(int32_t type) {
    if (type == RobotLevel) return RobotGrowth::Level;
    return type == RobotReform ? RobotGrowth::Skill : RobotGrowth::Weapon;
}

// Refuses a card whose target isn't his, or a robot that can't grow like that. Called before he pays.
// Whether buildings, heroes and planes can still grow is for the client to check.
void CheckTarget(DevPlayer& player, const DevValue& card) {
    // The lookups below use the same keys as the effects do. A new kind of card needs its lookup
    // in both places, or he could pay for a target that its effect can't find.
    const DevValue& target = card["target"];
    const int32_t type = card["type"].Int();
    if (type == Build) HighestBuilding(player, card["para1"].Int());
    if (type >= HeroLevel && type <= HeroRank) DevHeroes::AnyHero(player, target.Text());
    if (type == PlaneLevel || type == PlaneStar) player["airPlanes"].Get("id", target);
    if (type == Piece) player["airForceEquips"].Get("uuid", target);
    if (type == NamedPlaneLevel || type == NamedPlaneStar) player["airPlanes"].Get("id", card["para1"]);
    if (type >= RobotLevel && !CanGrowRobot(player, card["para1"], GrowthOf(type))) throw DevError(soldOutForNow);
}

// ---- effects of the cards ----

// This also completes a job that runs on the building.
DevValue RaiseBuilding(DevPlayer& player, const DevValue& card) {
    // The building is picked when the card takes effect, not when it is announced: the highest of
    // its kind at that time goes up by one level.
    const DevValue building = HighestBuilding(player, card["para1"].Int());
    return {{"uuid", building["uuid"]},
            {"buildUpgrade", RaiseBuildingTo(player, building["uuid"], building["level"].Int() + 1)}};
}

DevValue GiveResource(DevPlayer& player, const DevValue& card) {
    // "para1" is the type of reward and "para2" the amount. The answer tells both the amount added
    // and the total after it.
    const DevReward resource{EnumRewardType{card["para1"].Int()}, card["para2"].Long()};
    player.Give({resource});
    return {{"gcResource", {{"add_num", resource.Count}, {"all_num", player.Count(resource.Type)}}}};
}

DevValue BeginCardStatus(DevPlayer& player, const DevValue& card) {
    // The status reaches the client through this push, so the answer itself stays empty.
    player.Push("status.push", BeginStatus(player, *StatusConfig::GetDataById(card["para1"].Int())));
    return DevValue::Object();
}

DevValue RaiseHero(DevPlayer& player, const DevValue& card) {
    DevValue& hero = DevHeroes::AnyHero(player, card["target"].Text());
    // One of the three lines below applies. They differ in their limit: level and star depend on
    // the kind of hero, while the rank has one limit for all.
    const int32_t amount = card["para1"].Int();
    if (card["type"].Int() == HeroLevel) RaiseUpTo(hero["level"], amount, DevHeroes::MaxLevelOf(hero["specId"]));
    if (card["type"].Int() == HeroStar) RaiseUpTo(hero["star"], amount, DevHeroes::MaxStarOf(hero["specId"]));
    if (card["type"].Int() == HeroRank) RaiseUpTo(hero["rank"], amount, HeroConst::MaxRankLevel);
    return {{"uuid", hero["uuid"]}, {"hero", hero}};
}

DevValue RaisePlane(DevPlayer& player, const DevValue& card) {
    const int32_t type = card["type"].Int();
    const bool isNamed = type == NamedPlaneLevel || type == NamedPlaneStar;
    DevValue& plane = player["airPlanes"].Get("id", isNamed ? card["para1"] : card["target"]);
    const int32_t amount = card[isNamed ? "para2" : "para1"].Int();
    // The limits are the highest found in the whole table, not those of this plane's own rows.
    // They start at 1, which is also what an empty table would give.
    int32_t highest = 1, maxStars = 1;
    for (const Plane_UpstarConfigLine& row : Plane_UpstarConfig::DataList()) {
        highest = std::max(highest, row.Max_Lv);
        maxStars = std::max(maxStars, row.Star);
    }
    if (type == PlaneLevel || type == NamedPlaneLevel)
        RaiseUpTo(plane["level"], amount, highest);
    else
        RaiseUpTo(plane["star"], amount, maxStars);
    // The recount has to follow the raise, or the answer would carry the power from before it.
    const DevValue power = RecountPlanes(player).Only({"power"});
    return power.With({{"uuid", plane["id"].Text()}, {"plane", plane}});
}

DevValue StrengthenPiece(DevPlayer& player, const DevValue& card) {
    DevValue& piece = player["airForceEquips"].Get("uuid", card["target"]);
    // Unlike a plane's, this limit comes from the piece's own row in the table.
    RaiseUpTo(piece["s_level"], card["para1"].Int(),
              Air_Force_Equip_2Config::GetDataById(piece["id"].Int())->Strengthen_Maxlv);
    // Refining depends on the level just raised, and the recount on the finished piece, so the
    // three steps keep this order.
    RefineForItsLevel(piece);
    return RecountPlanes(player).With({{"uuid", piece["uuid"]}, {"equip", piece}});
}

DevValue RaiseRobot(DevPlayer& player, const DevValue& card) {
    // "para1" names the robot and "para2" says by how much it grows. The target that he chose
    // plays no part.
    return {{"uuid", card["para1"]},
            {"robot", GrowRobot(player, card["para1"], GrowthOf(card["type"].Int()), card["para2"].Int())}};
}

DevValue Apply(DevPlayer& player, const DevValue& card) {
    switch (card["type"].Int()) {
        case Build: return RaiseBuilding(player, card);
        case Resources: return GiveResource(player, card);
        case TrainingStatus:
        case BattleStatus: return BeginCardStatus(player, card);
        case HeroLevel:
        case HeroStar:
        case HeroRank: return RaiseHero(player, card);
        case Piece: return StrengthenPiece(player, card);
        case RobotLevel:
        case RobotReform:
        case RobotWeapon: return RaiseRobot(player, card);
        // The four plane types end here, and so would any number without a case of its own.
        default: return RaisePlane(player, card);
    }
}

// ---- buying ----

DevValue Announce(DevPlayer& player, const SFSObject& body) {
    DevValue& card = CardOf(player, "id", body.GetUtfString("gift_id"));
    // The new target is checked before it is stored. If it is refused, the card keeps the one
    // chosen earlier.
    CheckTarget(player, card.With({{"target", body.EnsureGetUtfString("id")}}));
    card["target"] = body.EnsureGetUtfString("id");
    return DevValue::Object();
}

DevValue Offer(DevPlayer& player, const DevValue& pack) {
    const DevValue& card = CardOf(player, "e_id", pack["id"]);
    if (card["r_num"].Int() < 1) throw DevError(soldOutForNow);
    // Checked again, as the hero, plane or piece may have gone since he announced it.
    CheckTarget(player, card);
    return {{"target", card["target"]}};  // he may choose another one before this is paid
}

DevValue Deliver(DevPlayer& player, const DevValue& pack) {
    DevValue& card = CardOf(player, "e_id", pack["id"]);
    // A store's receipt may come without a target, if the card can't be ordered any more.
    const DevValue orderedCard = pack.Has("target") ? card.With({{"target", pack["target"]}}) : card;
    // The target of the order is checked, not the one now on the card, which may have been changed
    // since.
    CheckTarget(player, orderedCard);
    // The effect comes before the count: if it throws, the card isn't used up. The panel in the
    // answer is told after both, so it shows the new number.
    const DevValue gift = card.Only({"id", "type"}).With(Apply(player, orderedCard));
    card["r_num"] = std::max(card["r_num"].Int() - 1, 0);  // the last one may have been ordered twice
    return {{"giftCard", gift.With({{"info", TellCards(player)}})}};
}

}  // namespace GiftCards
}  // namespace

void AddGiftCardHandlers(DevServer& server) {
    server.Handle("christmas.gift.card.info",
                  [](DevPlayer& player, const SFSObject&) { return GiftCards::TellCards(player); });
    server.Handle("christmas.gift.card.buy", GiftCards::Announce);
    server.OnPack(GiftCards::activityId, {.Offer = GiftCards::Offer, .Deliver = GiftCards::Deliver});
}
