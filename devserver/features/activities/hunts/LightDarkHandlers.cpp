// Light and dark: things that set missions on the map, a name on each side, and the two stores that it opens.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Sides {

// Keeps a player's things, each of which leads to a mission on the map, and turns finished ones
// into rewards and a score for light or dark. ActivateItem picks a place and a deadline; events of
// marches then report what happened there, and CompleteAt finishes the mission if kind and place
// fit. ClaimMission gives the reward or swaps the thing for the next one. The scores decide which
// goods the two stores sell. Handlers reach the record through StateOfSides, which first hands out
// the initial things and drops those that are out of time.
constexpr int32_t lightDarkId = 57139;
// Of a thing. At the last he chooses its reward or the thing that comes next.
enum State { UnActive, Active, CanAward, ChooseOne };
// The numbers are those of "type" in the mission rules, which MissionOf casts, and also the places
// in the list of targets. Change the order in all three together.
enum Mission { OfMonster, OfResource, OfStation, OfDetect };
// The side to which a change of the score or a store belongs.
const char* SideOf(const DevValue& part) { return part["type"].Int() == 1 ? "dark" : "light"; }

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["lightDark"]; }

// Returns a reference into the kingdom's rules. An unknown id throws, so callers needn't test the
// result.
const DevValue& RuleOf(DevPlayer& player, const char* list, const char* key, const DevValue& id) {
    const DevValue* rule = Rules(player)[list].Find(key, id);
    return rule ? *rule : throw DevError("server_no_such_thing");
}

// The uuid tells apart two things of the same kind, which share their item_id.
void Receive(DevPlayer& player, DevValue& state, const DevValue& itemId) {
    state["items"].Add({{"uuid", player.NewUuid()}, {"item_id", itemId.Text()}, {"state", UnActive}});
}

// "begin" is removed once its things are handed out, so they come only once. A deadline is looked
// at only when this is called, and only for the active thing: finished ones wait for their claim
// without a limit. As a call can remove an item, don't keep a reference to one across another
// call.
DevValue& StateOfSides(DevPlayer& player) {
    DevValue& state = ActivityState(player, lightDarkId);
    for (const DevValue& id : state["begin"]) Receive(player, state, id);
    state.Remove("begin");
    state["items"].RemoveIf([&](const DevValue& item) {  // what isn't done in time is lost
        return item["state"].Int() == Active && item["until"].Long() <= player.Now();
    });
    return state;
}

// ---- where a mission leads ----

constexpr EnumTileType targets[] = {EnumTileType::FieldMonster, EnumTileType::Resource, EnumTileType::Empty,
                                    EnumTileType::City};  // by the kinds of missions

// A tile fits if it has the wanted type, no march holds it, and its lord, if there is one, is
// neither the player nor an ally nor under a shield.
bool IsTarget(DevPlayer& player, DevWorld& world, const DevValue& tile, EnumTileType type) {
    const int64_t point = tile["i"].Long();
    if (EnumTileType{tile["t"].Int()} != type || DevMarches::Holder(world, point)) return false;
    DevPlayer* lord = world.LordAt(point);
    return !lord || (lord != &player && !DevMarches::AreAllies(player, *lord) && !DevMarches::HasShield(*lord));
}

// Compares squared distances, which gives the same order without a root: a tile 3 to the side and
// 4 up counts as 25. Returns 0 if no tile fits.
int64_t NearestTile(DevPlayer& player, EnumTileType type) {
    constexpr int32_t searchRange = 40;
    const RapidVector2Int home = WorldMapSpec::LocationIdToLogicPosition(DevCrossings::HomePointOf(player));
    DevWorld world = DevCrossings::HomeWorld(player);
    int64_t nearest = 0;
    int32_t shortest = INT32_MAX;
    for (const DevValue& tile : world.TilesAround(home, searchRange)) {
        const int64_t point = tile["i"].Long();
        const int32_t distance = (WorldMapSpec::LocationIdToLogicPosition(point) - home).sqrMagnitude();
        // The cheap comparison comes first, so that marches and lords are looked up only for tiles
        // that would be nearer. Of two equally near tiles the first one stays.
        if (distance >= shortest || !IsTarget(player, world, tile, type)) continue;
        nearest = point;
        shortest = distance;
    }
    return nearest;
}

// 0: there is none nearby.
int64_t PlaceOf(DevPlayer& player, Mission mission) {
    // A station needs free ground rather than a tile of some type, so its entry among the targets
    // isn't used for the search.
    return mission == OfStation ? DevHunt::FreePlaceNear(player, 1, 4) : NearestTile(player, targets[mission]);
}

// Goes from the thing to its rule, from there to the mission's rule, and takes its type.
Mission MissionOf(DevPlayer& player, const DevValue& item) {
    const DevValue& rule = RuleOf(player, "items", "item_id", item["item_id"]);
    return static_cast<Mission>(RuleOf(player, "missions", "id", rule["mission"])["type"].Int());
}

// Finds a new target if other players have taken the old one before his troops set out.
void FindGoneTarget(DevPlayer& player, DevValue& state) {
    DevValue* item = state["items"].Find("state", Active);
    // Once "since" is set the troops stand at the place, and moving the target would take their
    // mission from them.
    if (!item || (*item)["since"].Long() > 0) return;
    DevWorld world = DevCrossings::HomeWorld(player);
    const int64_t point = (*item)["point"].Long();
    // A march of his that is bound for the point keeps the target, even if the tile no longer
    // fits. Otherwise the mission would move away while his troops are on the road.
    for (const DevValue& march : world.Marches())
        if (march["ouid"].Text() == player.GameUid && march["dp"].Long() == point) return;
    const Mission mission = MissionOf(player, *item);
    // Asks the same as the first search did: free ground for a station, a fitting tile for the
    // others.
    const bool isThere =
        mission == OfStation ? world.IsFree(point) : IsTarget(player, world, world.TileAt(point), targets[mission]);
    if (isThere) return;
    if (const int64_t newPlace = PlaceOf(player, mission))
        (*item)["point"] = newPlace;  // else his page still shows the old one
}

// ---- data for the client ----

DevValue TellItem(DevPlayer& player, const DevValue& item) {
    // Starts from the rule's record and adds what belongs to this one thing. The mission's id is
    // replaced by its whole record below, under "mission_info".
    DevValue record = RuleOf(player, "items", "item_id", item["item_id"]);
    for (const char* key : {"uuid", "state"}) record[key] = item[key];
    const DevValue mission = RuleOf(player, "missions", "id", record["mission"]);
    record.Remove("mission");
    // A thing that isn't active yet has no point and no times to tell.
    if (item["state"].Int() == UnActive) return record;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(item["point"].Long());
    const DevValue placeAndTime{
        {"x", place.x}, {"y", place.y}, {"sid", DevCrossings::KingdomOf(player)}, {"t", item["since"].Long()}};
    return record.With({{"active_time", item["at"]}, {"mission_info", mission.With(placeAndTime)}});
}

DevValue TellItems(DevPlayer& player) {
    // The order counts: things out of time go first, then a lost target is replaced, and only then
    // are the records told, so that the client gets the new place.
    DevValue& state = StateOfSides(player);
    FindGoneTarget(player, state);
    DevValue items = DevValue::List();
    for (const DevValue& item : state["items"]) items.Add(TellItem(player, item));
    return {{"act_id", Rules(player)["handsOut"]}, {"remain_count", state["finishes"]}, {"item_info", items}};
}

// ---- missions ----

DevValue ActivateItem(DevPlayer& player, const SFSObject& body) {
    DevValue& items = StateOfSides(player)["items"];
    DevValue& item = items.Get("uuid", body.EnsureGetUtfString("uuid"));
    // A finished thing that he hasn't claimed blocks the next one too, as its state is no longer
    // UnActive.
    for (const DevValue& each : items)
        if (each["state"].Int() != UnActive) throw DevError("lightdark_one_at_a_time");
    const DevValue& rule = RuleOf(player, "items", "item_id", item["item_id"]);
    // The place is sought before the thing is changed. If there is none, it stays as it was and he
    // can try again.
    const int64_t point = PlaceOf(player, MissionOf(player, item));
    if (point == 0) throw DevError("108733");  // "Nobody can camp on this ground."
    // The period is in minutes: 30 gives a deadline 1,800,000 ms from now, after which
    // StateOfSides drops the thing.
    item.Merge({{"point", point}, {"at", player.Now()}, {"until", player.Now() + rule["period"].Long() * MinuteMs}});
    item["state"] = Active;
    return TellItems(player);
}

// The active one, if it is of that kind and about that place, which is in his own kingdom.
DevValue* ActiveMission(DevPlayer& player, std::initializer_list<Mission> missions, const DevValue& point) {
    // Events of marches also come while the activity doesn't run or the player is away from his
    // kingdom. They end here, before his record is read.
    if (!IsActivityRunning(player, lightDarkId) || DevCrossings::HomeOf(player) > 0) return nullptr;
    DevValue* item = StateOfSides(player)["items"].Find("state", Active);
    if (!item || (*item)["point"] != point) return nullptr;
    return std::ranges::count(missions, MissionOf(player, *item)) ? item : nullptr;
}

// A thing with a successor leaves him the choice between reward and next thing; the others can
// only be claimed.
void Complete(DevPlayer& player, DevValue& item) {
    const bool hasNext = RuleOf(player, "items", "item_id", item["item_id"]).Has("next_item_id");
    item["state"] = hasNext ? ChooseOne : CanAward;
}

// Called for marches of all sorts, so a place or kind that doesn't fit is no error and changes
// nothing.
void CompleteAt(DevPlayer& player, std::initializer_list<Mission> missions, const DevValue& point) {
    DevValue* item = ActiveMission(player, missions, point);
    if (!item) return;
    Complete(player, *item);
    player.Push("light.dark.push", DevValue::Object());
}

// Returns his march that stands at this point, or none.
DevValue GuardAt(DevPlayer& player, const DevValue& point) {
    // Only a march that occupies the point counts, not one on its way there or back. Callers
    // recognize "no march" by an empty value.
    for (const DevValue& march : std::as_const(GroundOf(player))["marches"])
        if (march["ouid"].Text() == player.GameUid && march["dp"] == point &&
            DevMarches::StateOf(march) == EnumMarchState::StateOccupy)
            return march;
    return {};
}

// A march of his has arrived somewhere: it must stay for the mission's time.
void BeginToStand(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, lightDarkId)) return;
    // The event's march isn't used. The active thing names its point, ActiveMission then checks
    // the kind and the kingdom, and GuardAt looks for troops there.
    const DevValue* running = StateOfSides(player)["items"].Find("state", Active);
    DevValue* item = running ? ActiveMission(player, {OfResource, OfStation}, (*running)["point"]) : nullptr;
    const DevValue guard = item ? GuardAt(player, (*item)["point"])["uuid"] : DevValue();
    // With "since" set a timer already runs, and a second arrival mustn't start another.
    if (guard.IsNone() || (*item)["since"].Long() > 0) return;
    const DevValue& rule = RuleOf(player, "items", "item_id", (*item)["item_id"]);
    (*item)["since"] = player.Now();
    // The timer carries the uuid of the march, so that EndToStand can tell whether the same troops
    // are still there. A param of 10 gives a delay of 600.
    player.Later(RuleOf(player, "missions", "id", rule["mission"])["param"].Int() * 60.0, "lightdark.stood",
                 {{"point", (*item)["point"]}, {"guard", guard}});
    player.Push("light.dark.push", DevValue::Object());
}

// If the troops left meanwhile, the time begins anew.
void EndToStand(DevPlayer& player, const DevValue& stood) {
    // The uuid must be the same: troops that left and came back as another march haven't stood the
    // whole time.
    if (GuardAt(player, stood["point"])["uuid"] == stood["guard"])
        return CompleteAt(player, {OfResource, OfStation}, stood["point"]);
    // The thing may have been finished at once, dropped or replaced while the timer ran. Then
    // there is nothing left to do.
    DevValue* item = ActiveMission(player, {OfResource, OfStation}, stood["point"]);
    if (!item) return;
    // Must go before BeginToStand, which does nothing while "since" is set. If other troops of his
    // stand there now, their time counts from this moment, not from their arrival.
    item->Remove("since");
    player.Push("light.dark.push", DevValue::Object());  // his page has counted on
    BeginToStand(player, {});
}

// The mission is complete once the troops have gathered all that they can carry.
void EndToGather(DevPlayer& player, const DevValue& deed) {
    if (deed["kind"].Text() != "gather" || !IsActivityRunning(player, lightDarkId)) return;
    const DevValue* item = StateOfSides(player)["items"].Find("state", Active);
    // Without "since" no troops of his have begun to stand at the target, so this deed belongs to
    // another field.
    if (!item || (*item)["since"].Long() == 0) return;
    // A copy, because ActiveMission calls StateOfSides again, which may remove the item.
    const DevValue point = (*item)["point"];
    // "et" is compared with now: as long as it lies ahead, the troops are still gathering and the
    // mission stays open.
    if (const DevValue guard = GuardAt(player, point); !guard.IsNone() && guard["et"].Long() <= player.Now())
        CompleteAt(player, {OfResource}, point);
}

DevValue FinishAtOnce(DevPlayer& player, const SFSObject&) {
    DevValue& state = StateOfSides(player);
    DevValue& item = state["items"].Get("state", Active);
    // The active thing is looked up before the count is touched, and one finish is used up only
    // after both checks.
    if (state["finishes"].Int() < 1) throw DevError("server_no_such_thing");
    state["finishes"] -= 1;
    Complete(player, item);
    return TellItems(player);
}

DevValue ClaimMission(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t nextItem = 1;
    DevValue& state = StateOfSides(player);
    // A copy, because the thing is taken out of the list below while its uuid is still in use.
    const DevValue item = state["items"].Get("uuid", body.EnsureGetUtfString("uuid"));
    const DevValue& rule = RuleOf(player, "items", "item_id", item["item_id"]);
    const bool takesNext = body.EnsureGetInt("type") == nextItem;
    // Relies on the order of the states: anything below CanAward isn't finished. The next thing
    // can be taken only from ChooseOne.
    if (item["state"].Int() < CanAward || (takesNext && item["state"].Int() != ChooseOne))
        throw DevError("server_no_such_thing");
    state["items"].RemoveWhere("uuid", item["uuid"]);
    // Taking the next thing means giving up this one's reward and its change of the score.
    if (takesNext) {
        Receive(player, state, rule["next_item_id"]);
        return TellItems(player);
    }
    // One thing can change both sides, up for one and down for the other. A score stops at 0: 10
    // with a change of -30 gives 0, not -20.
    for (const DevValue& change : rule["score_info"]) {
        DevValue& score = state[SideOf(change)];
        score = std::max(score.Int() + change["score"].Int(), 0);
    }
    return TellItems(player).With({{"rd", player.Give(FromRecords(rule["rd"]))}});
}

// Gathers the rewards of finished things that he hasn't claimed. ChooseOne counts as well, as no
// choice is left by then. The states are filtered in the loop, so RewardsOf may take all the rules
// it gets.
DevRewards TakeFinished(DevPlayer& player) {
    DevValue rules = DevValue::List();
    for (const DevValue& item : ActivityRecord(player, lightDarkId)["items"])
        if (item["state"].Int() >= CanAward) rules.Add(RuleOf(player, "items", "item_id", item["item_id"]));
    return RewardsOf(rules, "rd", [](const DevValue&) { return true; });
}

// ---- the stores, with daily limits ----

int32_t LevelOf(DevPlayer& player, int32_t score) {
    // The level is the number of thresholds reached, and an equal score counts as reached. With 0,
    // 100 and 300, a score of 150 gives level 2.
    return static_cast<int32_t>(std::ranges::count_if(
        Rules(player)["levels"], [score](const DevValue& needed) { return score >= needed.Int(); }));
}

DevValue& BoughtToday(DevPlayer& player) { return DevTasks::Today(player, StateOfSides(player)); }

DevValue TellStores(DevPlayer& player) {
    const DevValue &state = StateOfSides(player), &levels = Rules(player)["levels"];
    DevValue panel{{"m_lv", levels.Size()}, {"store", Rules(player)["stores"]}};
    for (const char* side : {"light", "dark"}) {
        // The level is also the index of the next threshold, as indexes begin at 0: at level 2 of
        // 0, 100 and 300 the next is 300. At the top level the index is held at the last entry.
        const int32_t level = LevelOf(player, state[side].Int());
        const std::string name = side;
        // "l_l_s" and "d_l_s": the score at which the next level begins.
        panel.Merge({{name + "_level", level},
                     {name + "_score", state[side].Int()},
                     {name.substr(0, 1) + "_l_s", levels.At(std::min(level, levels.Size() - 1)).Int()}});
    }
    // Each good gets "t", how many he has bought today, and "u", whether his level on the store's
    // side is high enough. BuyGood relies on both.
    for (DevValue& store : panel["store"])
        for (DevValue& good : store["store_info"])
            good.Merge({{"t", BoughtToday(player)[good["id"].Text()].Int()},
                        {"u", LevelOf(player, state[SideOf(store)].Int()) >= good["l"].Int()}});
    return panel;
}

DevValue BuyGood(DevPlayer& player, const SFSObject& body) {
    static constexpr EnumRewardType currencies[] = {EnumRewardType::R_WOOD, EnumRewardType::R_STONE,
                                                    EnumRewardType::R_IRON, EnumRewardType::R_FOOD,
                                                    EnumRewardType::R_GOLD, EnumRewardType::R_PrerechargePoints};
    const std::string id = body.EnsureGetUtfString("id");
    const int32_t count = body.EnsureGetInt("n");
    // Buys from the same panel that the client is shown, so the level and the number bought today
    // are worked out in one place.
    DevValue stores = TellStores(player)["store"];
    const DevValue good = stores.Get("type", body.EnsureGetInt("type"))["store_info"].Get("id", id);
    if (!good["u"].Bool() || count < 1) throw DevError("server_no_such_thing");
    // Subtracts instead of adding the wanted count to those bought, which could overflow with a
    // huge count. With a limit of 5 and 3 bought, 2 more pass and 3 don't.
    if (good["limit_times"].Int() - good["t"].Int() < count) throw DevError("server_sold_out");
    // "ct" is an index into the currencies. Values outside are moved to the nearest end: -1
    // becomes 0, and 9 becomes 5.
    const EnumRewardType currency = currencies[std::clamp<int32_t>(good["ct"].Int(), 0, std::ssize(currencies) - 1)];
    // Paid before the purchase is counted and the goods are given, so a refusal here leaves both
    // undone.
    player.Take({{currency, good["consume_num"].Long() * count}});
    BoughtToday(player)[id] = good["t"].Int() + count;
    const DevValue rewards = player.Give({DevReward::ById(good["item"].Int(), good["n"].Long() * count)});
    player.PushPurse();
    return TellStores(player).With({{"rwd", rewards}, {"item", player.StockLeft(currency)}});
}

// Bounties bring more of the first two things, which lead to the others.
void OnBountyClaimed(DevPlayer& player, const DevValue& done) {
    if (done["command"].Text() != "consume.act.task.reward.get" || !IsActivityRunning(player, lightDarkId)) return;
    DevValue& state = StateOfSides(player);
    const DevValue& items = Rules(player)["items"];
    // Picks by the number of things he holds now: with none or two he gets the first, with one the
    // second. Claiming a thing therefore shifts the turn.
    Receive(player, state, items.At(state["items"].Size() % 2)["item_id"]);
    player.Push("light.dark.push", DevValue::Object());
}

}  // namespace Sides
}  // namespace

void AddLightDarkHandlers(DevServer& server) {
    using namespace Sides;
    server.Handle("light.dark.item.info", [](DevPlayer& player, const SFSObject&) { return TellItems(player); });
    server.Handle("light.dark.item.active", ActivateItem);
    server.Handle("light.dark.item.reward", ClaimMission);
    server.Handle("light.dark.complete.immediately", FinishAtOnce);
    server.Handle("light.dark.store.info", [](DevPlayer& player, const SFSObject&) { return TellStores(player); });
    server.Handle("light.dark.store.buy", BuyGood);
    // Monsters and scouting are finished by the march's event itself. Resources and stations need
    // troops that stand there, so they go through the three events below.
    server.On("march.touched",
              [](DevPlayer& player, const DevValue& march) { CompleteAt(player, {OfMonster}, march["point"]); });
    server.On("march.scouted",
              [](DevPlayer& player, const DevValue& march) { CompleteAt(player, {OfDetect}, march["point"]); });
    server.On("march.due", BeginToStand);
    server.On("lightdark.stood", EndToStand);
    server.On("deed", EndToGather);
    MailWhatIsLeft(server, lightDarkId, TakeFinished);
    server.On("done", OnBountyClaimed);
    // The bulb is lit while he holds any thing, whatever its state.
    OnActivityLogin(server, lightDarkId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = StateOfSides(player)["items"].Size() > 0;
    });
}
