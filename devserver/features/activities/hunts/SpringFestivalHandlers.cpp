// The spring festival. A tent is open as soon as its owner's troops are in it; each fight from the event's page brings
// its rewards by mail. Each day an ally asks for help with his own tent, and allies help the player when he asks.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"
#include "social/chat/ChatTypes.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Tents {

constexpr int32_t festivalId = 57237;
constexpr int64_t tentLifeMs = DayMs;
int32_t TentSide() { return WorldMapSpec::GetTileLength(EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT); }

const DevValue& RulesOfTents(DevPlayer& player) { return std::as_const(player.Kingdom())["springFestival"]; }

// Counts today's fights and helps.
DevValue& TodayOfTents(DevPlayer& player) { return DevTasks::Today(player, ActivityState(player, festivalId)); }

// Returns a pointer into the kingdom's tiles, or null. A tent whose time is up doesn't count, even
// if its tile is still listed.
const DevValue* TentOf(DevPlayer& owner) {
    for (const DevValue& tile : std::as_const(owner.Kingdom())["tiles"])
        if (EnumTileType{tile["t"].Int()} == EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT &&
            tile["owner_id"].Text() == owner.GameUid && tile["until"].Long() > owner.Now())
            return &tile;
    return nullptr;
}

// Only troops of the owner that have arrived count, not those still marching and not those of
// helpers.
bool IsGuarded(DevPlayer& owner, const DevValue& tent) {
    return std::ranges::any_of(std::as_const(owner.Kingdom())["marches"], [&](const DevValue& march) {
        return march["dp"] == tent["i"] && march["ouid"].Text() == owner.GameUid &&
               DevMarches::StateOf(march) == EnumMarchState::StateOccupy;
    });
}

// "a_t" and "h_t" are what was used today, the same names with "_m" the limits. "p" is -1 when no
// tent stands.
DevValue TellTents(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfTents(player), &state = TodayOfTents(player);
    const DevValue* tent = TentOf(player);
    return {{"a_t", state["fights"].Int()},
            {"a_t_m", rules["fights"]},
            {"h_t", state["helps"].Int()},
            {"h_t_m", rules["helps"]},
            {"f_t", rules["failures"]},  // only for the event's rules: here he wins each fight
            {"ra", rules["rewards"]},
            {"c_h", !player["user"]["allianceId"].Text().empty()},
            {"p", tent ? (*tent)["i"].Long() : -1},
            {"i_o", tent && IsGuarded(player, *tent)}};
}

// Checks neither the ground nor whether the owner has a tent already; both callers do so before.
void Pitch(DevPlayer& owner, int64_t point) {
    // It doesn't outlast the festival.
    const int64_t end = RunningActivity(owner.Server.Player(), festivalId)["endTime"].Long(),
                  until = std::min(owner.Now() + tentLifeMs, end);
    const DevValue tent{{"t", EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT}, {"i", point}, {"owner_id", owner.GameUid}};
    DevWorld(owner).Put(tent.With(DevHunt::LastingUntil(until)));
}

DevValue PitchTent(DevPlayer& player, const SFSObject& body) {
    const int64_t point = body.EnsureGetLong("p");
    RunningActivity(player, festivalId);
    if (DevCrossings::HomeOf(player) > 0) throw DevError("E17003");  // "This works only in your own kingdom."
    // A tent that still stands is refused with the same error as bad ground, so an owner has one
    // at a time.
    const DevWorld world(player);
    // "Nobody can camp on this ground."
    if (TentOf(player) || !world.IsClear(point, TentSide()) ||
        DevTerritory::IsDisturbed(world, player, point, TentSide()))
        throw DevError("108733");
    Pitch(player, point);
    return DevValue::Object();
}

// No battle takes place: the fight is counted and its rewards are mailed at once. A missing tent,
// troops that haven't arrived and a used-up day all end in the same error.
DevValue Fight(DevPlayer& player, const SFSObject&) {
    DevValue& state = TodayOfTents(player);
    const DevValue& rules = RulesOfTents(player);
    const DevValue* tent = TentOf(player);
    if (!tent || !IsGuarded(player, *tent) || state["fights"].Int() >= rules["fights"].Int())
        throw DevError("rts_personal_boss_nocount");
    state["fights"] += 1;
    MailRewards(player, "springfes_mail", "springfes_mail_text", rules["rewards"]);
    return DevValue::Object();
}

// Returns whether his tent is still there, and its place.
DevValue CheckHelp(DevPlayer& player, const SFSObject& body) {
    const DevValue& state = TodayOfTents(player);
    DevPlayer* owner = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    // An unknown player is treated like one without a tent.
    const DevValue* tent = owner ? TentOf(*owner) : nullptr;
    // The limit is only compared here. The help is counted in GuardTent, when the troops arrive.
    if (!tent || state["helps"].Int() >= RulesOfTents(player)["helps"].Int()) throw DevError("springfes_no_help");
    return {{"p_i", DevWorld::AsSent(*tent)}};
}

// ---- his allies ----

void AskForHelp(DevPlayer& player, const DevValue& data) {
    DevPlayer& ally = player.Server.Player(data["by"].Text());
    // An ally whose tent still stands doesn't ask again, so no second tent and no second message
    // appear.
    if (TentOf(ally)) return;
    // The place is sought near the player, not near the ally. It has to be known before the
    // message is written, as the text names its coordinates.
    const int64_t point = DevHunt::FreePlaceNear(player, TentSide(), 6);
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(point);
    // The tent is pitched before the call goes out, so that CheckHelp finds it as soon as the
    // player answers.
    Pitch(ally, point);
    // "help_posId" carries the ally's id and the tile's number, joined by "|", while the text
    // shows the place as x and y.
    player.Raise("chat.answer",
                 {{"type", Chat::EnumChannelType::Alliance},
                  {"uid", ally.GameUid},
                  {"msg", Format(RulesOfTents(player)["call"].Text(), place.x, place.y)},
                  {"post", Chat::POST_TYPE_NEW_YEAR_ACTIVE},
                  {"msgarr", DevValue::List({{{"help_posId", Format("{0}|{1}", ally.GameUid, point)}}})}});
}

void BringHelp(DevPlayer& player, const DevValue& data) {
    // The tent may have run out between the call and the answer. Then nobody is sent.
    if (const DevValue* tent = TentOf(player))
        DevMarches::SendNeighbour(player.Server.Player(data["by"].Text()),
                                  {.Point = (*tent)["i"].Long(), .Method = EnumMarchMethodType::MethodNewYearActive});
}

}  // namespace Tents
}  // namespace

// An owner who can't be found gives an empty name. "c_h" is true only for the viewer's own tent,
// and only if he is in an alliance.
DevValue DevFestivals::TellTent(DevPlayer& viewer, const DevValue& tent) {
    DevPlayer* owner = viewer.Server.FindPlayer(tent["owner_id"].Text());
    return {{"s_p_a_d",
             {{"name", owner ? (*owner)["user"]["name"] : DevValue("")},
              {"end_time", tent["until"]},
              {"c_h", owner == &viewer && !viewer["user"]["allianceId"].Text().empty()}}}};
}

// Marches that are still on their way to allies' tents count as help, too.
void DevFestivals::CheckTent(DevPlayer& lord, const DevValue& tent) {
    // The daily limit binds the player alone: neighbours may help freely, and going to one's own
    // tent isn't help.
    if (lord.IsNeighbour() || tent["owner_id"].Text() == lord.GameUid) return;
    const DevValue* ownTent = Tents::TentOf(lord);
    // His own tent has the same tile type as his allies', so marches to it are told apart by their
    // target.
    const auto helps = [&](const DevValue& march) {
        return march["ouid"].Text() == lord.GameUid && DevMarches::StateOf(march) == EnumMarchState::StateMarch &&
               march["tType"] == tent["t"] && !(ownTent && march["dp"] == (*ownTent)["i"]);
    };
    // "helps" rises only on arrival, so without the marches under way he could send more than the
    // limit allows. With a limit of 3, one help done and two marching, 1 + 2 reaches it and the
    // next is refused.
    const auto coming = std::ranges::count_if(std::as_const(lord.Kingdom())["marches"], helps);
    if (Tents::TodayOfTents(lord)["helps"].Int() + coming >= Tents::RulesOfTents(lord)["helps"].Int())
        throw DevError("springfes_no_help");
}

// The owner's troops stay as long as the tent does; helpers go home with their share.
void DevFestivals::GuardTent(DevPlayer& lord, const Team& team, const DevValue& tent) {
    // Called with at least one march in the team, since the first stands for all in the due time
    // and the report.
    if (tent["owner_id"].Text() == lord.GameUid) {
        DevHunt::Stay(lord, team);
        // The march falls due at the moment the tent ends, so the troops don't stay in a tent that
        // is gone.
        return DevMarches::DueAt(lord, *team[0], tent["until"].Long());
    }
    // Neighbours get the rewards as well, but no count is kept of their helps.
    if (!lord.IsNeighbour()) Tents::TodayOfTents(lord)["helps"] += 1;
    const DevValue goods = lord.Give(FromRecords(Tents::RulesOfTents(lord)["helpRewards"]));
    DevReports::TellHunt(lord, *team[0], tent, 0, {{"goods", goods}});
    DevHunt::GoHome(lord, team);
}

void AddSpringFestivalHandlers(DevServer& server) {
    using namespace Tents;
    server.Handle("spring.festival.active.panel", TellTents);
    server.Handle("spring.festival.active.create", PitchTent);
    server.Handle("spring.festival.active.fight", Fight);
    server.Handle("spring.festival.active.help.check", CheckHelp);
    // Leads to AskForHelp through the event "tents.ask", as the answers below lead to BringHelp
    // through "tents.helped". The names must stay the same in both places of each pair.
    DevNeighbours::ActEachDay(server, festivalId, "tents.ask", {.after = 20, .areAllies = true});
    server.On("tents.ask", AskForHelp);
    server.On("tents.helped", BringHelp);
    // The post type must be the one AskForHelp and the player's own calls carry, for it tells
    // which messages are to be answered.
    DevNeighbours::AnswerCalls(server, festivalId, Chat::POST_TYPE_NEW_YEAR_ACTIVE, "tents.helped", {.count = 2});
}
