// Captured heroes. Their owner keeps them in his "herolist", with what is told of the captor ("capture_uid"). The
// captor has a copy of each in "herolist_capture", with what is told of the owner ("f_uid"), and a uuid of its own:
// heroes of two owners can have the same. The rules are the "prison" of heroes.json.
#include "config/types/BuildingType.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "heroes/core/HeroDefines.h"

namespace DevHeroes {
namespace {
namespace Prison {

using enum EnumHeroStatus;

// One push serves both lords: "hero" carries the owner's hero, "hero_capture" the captor's copy of
// him.
constexpr const char* changed = "push.hero.capture.state";

EnumHeroStatus StatusOf(const DevValue& hero) { return EnumHeroStatus{hero["status"].Int()}; }
int64_t HoursOf(DevPlayer& player, const char* rule) { return player.Server.Read({"prison"})[rule].Long(); }

// The contents are the text and one name joined by a bar, as in "server_hero_captured_text|Carla".
void MailTo(DevPlayer& lord, const char* title, const char* text, const DevValue& other) {
    DevMails::Deliver(lord, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", title}, {"contents", Format("{0}|{1}", text, other.Text())}});
}

void PushHero(DevPlayer& owner, const DevValue& hero) { owner.Push(changed, {{"hero", hero}}); }

// Null: his owner has no hero of that uuid any more.
DevValue* TakeOut(DevPlayer& captor, const DevValue& prisoner) {
    // The entry is gone from here on but is still read below, so callers pass a DevValue of their
    // own, not a reference into the list.
    captor["herolist_capture"].RemoveWhere("uuid", prisoner["uuid"]);
    // The captor is told Back even if the owner or his hero can't be found, or if the hero is
    // about to be executed.
    captor.Push(changed, {{"hero_capture", prisoner.With({{"status", Back}})}});
    DevPlayer* owner = captor.Server.FindPlayer(prisoner["f_uid"].Text());
    return owner ? (*owner)["herolist"].Find("uuid", prisoner["f_hero"]) : nullptr;
}

// Only the status changes: the "capture_..." fields stay on the hero until his next captivity
// writes over them.
void FreePrisoner(DevPlayer& captor, const DevValue& prisoner) {
    DevValue* hero = TakeOut(captor, prisoner);
    if (hero) PushHero(captor.Server.Player(prisoner["f_uid"].Text()), hero->Merge({{"status", Idle}}));
}

// Each time his revival takes one item more. He also comes back by himself, but late.
void Execute(DevPlayer& captor, const DevValue& prisoner) {
    // Taken out first, so a prisoner whose owner or hero is gone still leaves the prison; then
    // there is no mail and no rebirth.
    DevValue* hero = TakeOut(captor, prisoner);
    if (!hero) return;
    DevPlayer& owner = captor.Server.Player(prisoner["f_uid"].Text());
    const int64_t hours = HoursOf(captor, "hoursUntilRebirth");
    hero->Merge({{"status", Death}, {"rebirthTime", captor.Now() + hours * DateTime::Hour}});
    // Both prices rise, whichever item he is revived with, and Revive doesn't lower them: 1 and 1
    // become 2 and 2.
    for (const char* items : {"revive_normal_num", "revive_advance_num"}) (*hero)[items] = (*hero)[items].Int() + 1;
    PushHero(owner, *hero);
    // The event carries rebirthTime so that OnReborn can tell this death from a later one.
    owner.LaterAt((*hero)["rebirthTime"].Long(), "hero.reborn", hero->Only({"uuid", "rebirthTime"}));
    MailTo(owner, "server_hero_executed", "server_hero_executed_text", captor["user"]["name"]);
}

// Only the elixir brings him back as he was: else he loses a tenth of his levels.
void Revive(DevValue& hero, bool isWhole) {
    hero["status"] = Idle;
    if (isWhole) return;
    // Whole-number division: level 25 loses 2 and becomes 23, while a hero below level 10 loses
    // only his exp.
    hero["level"] -= hero["level"].Int() / 10;
    hero["exp"] = 0;
}

// ---- the player's commands ----

DevValue OnFree(DevPlayer& player, const SFSObject& body) {
    const DevValue prisoner = player["herolist_capture"].Get("uuid", body.GetUtfString("uuid"));
    FreePrisoner(player, prisoner);
    return prisoner.Only({"uuid"});
}

DevValue OnExecute(DevPlayer& player, const SFSObject& body) {
    // Too low a main level is answered with the level required, before the prisoner is even looked
    // up.
    if (player.MainLevel() < player["behead_limit_main"].Int()) return {{"require_lv", player["behead_limit_main"]}};
    const DevValue prisoner = player["herolist_capture"].Get("uuid", body.GetUtfString("uuid"));
    // The earliest moment for an execution by command, which Capture sets from the prison's para1.
    Demand(prisoner["deathTime"].Long() <= player.Now());
    Execute(player, prisoner);
    return prisoner.Only({"uuid"});
}

DevValue OnRevive(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = AnyHero(player, body.GetUtfString("uuid"));
    Demand(StatusOf(hero) == Death);
    // Type 2 pays with the elixir, by "revive_advance_num"; any other type pays with salts, by
    // "revive_normal_num", and costs levels.
    const bool isWhole = body.GetInt("type") == 2;
    const int32_t item = isWhole ? ItemIds::ElixirOfLife : ItemIds::SmellingSalts;
    player.Take({DevReward::Goods(item, hero[isWhole ? "revive_advance_num" : "revive_normal_num"].Int())});
    Revive(hero, isWhole);
    return {{"hero", hero}, {"goods", player.Item(item)}};
}

// ---- what comes by itself ----

// Raised for both lords, as either may be away. A later captivity of the same hero ends at another time.
template <void (*End)(DevPlayer&, const DevValue&)>
void OnDue(DevPlayer& player, const DevValue& data) {
    // The player is whichever lord the event was raised for, so the captor comes from the data.
    // The first event to get here ends the captivity; the second finds no such prisoner and does
    // nothing.
    DevPlayer& captor = player.Server.Player(data["captor"].Text());
    const DevValue* prisoner = captor["herolist_capture"].Find("uuid", data["uuid"]);
    // End gets a copy because it removes the entry that prisoner points to. Executions are matched
    // by freedomTime too, as both kinds of event carry the same data.
    if (prisoner && (*prisoner)["freedomTime"] == data["freedomTime"]) End(captor, DevValue(*prisoner));
}

void OnReborn(DevPlayer& owner, const DevValue& data) {
    DevValue* hero = owner["herolist"].Find("uuid", data["uuid"]);
    // A revival by item leaves this event pending. He is then no longer dead or, if executed
    // again, has another rebirthTime, and is left alone.
    if (!hero || StatusOf(*hero) != Death || (*hero)["rebirthTime"] != data["rebirthTime"]) return;
    Revive(*hero, /*isWhole=*/false);
    PushHero(owner, *hero);
}

}  // namespace Prison
}  // namespace

// Beginners neither take prisoners nor lose heroes.
DevValue ChooseCaptive(DevPlayer& captor, DevPlayer& loser, const DevValue* marching) {
    using namespace Prison;
    std::vector<DevValue> there;
    int32_t left = 0;
    for (const DevValue& hero : loser["herolist"]) {
        const EnumHeroStatus status = StatusOf(hero);
        // Counts toward the limit below even those who can't be taken, such as officers.
        left += status <= Expeditions;
        // With a march only its heroes can be taken, and an empty one yields nobody. Without one
        // it is those below Expeditions who hold no office.
        if (marching ? marching->Contains(hero["uuid"]) : status < Expeditions && !hero["officer"].Bool())
            there.push_back(hero["uuid"]);
    }
    // A captor under a shield takes nobody, as the start of a shield frees his prisoners. The
    // lower of the two main levels counts: with 20 and 9, it is 9 that must reach the limit.
    const bool canTakeOne = StandingBuilding(captor, EnumBuildingType::HERO_PRISON) && !DevMarches::HasShield(captor) &&
                            captor["herolist_capture"].Size() < captor["capture_limit"].Int() &&
                            std::min(captor.MainLevel(), loser.MainLevel()) >= captor["capture_building_lv"].Int() &&
                            left >= captor["capture_hero_limit"].Int() && !there.empty();
    // The upper bound is left out, so the roll is 0 to 99 and a chance of 30 passes for 0 to 29.
    // An empty value means that nobody is taken.
    if (!canTakeOne || Random::Range(0, 100) >= captor.Server.Read({"prison"})["chance"].Int()) return {};
    return there[Random::Range(0, static_cast<int32_t>(there.size()))];
}

void Capture(DevPlayer& captor, DevPlayer& owner, const DevValue& uuid, const DevValue& reportUid) {
    using namespace Prison;
    // Both are moments in milliseconds. The para1 is in seconds, so 60 gives now + 60000; it is
    // read from the prison, so the captor must have one standing.
    const int64_t now = captor.Now(), freedom = now + HoursOf(captor, "hoursUntilRelease") * DateTime::Hour,
                  death = now + (*StandingBuilding(captor, EnumBuildingType::HERO_PRISON))["para1"].Long() * 1000;
    DevValue& hero = Hero(owner, uuid.Text());
    // Posts, status and times are settled before the copy is made, so that both lists agree on
    // them.
    for (const char* post : {"stationId", "stationIndex", "officer"}) hero.Remove(post);
    hero.Merge({{"status", Captured_Not_Death}, {"deathTime", death}, {"freedomTime", freedom}});

    // Owner "200003" and his "hero-4" give the uuid "200003-hero-4"; "f_hero" keeps "hero-4", by
    // which TakeOut finds him in the owner's list.
    DevValue& prisoner = captor["herolist_capture"].Add(hero.With({{"uuid", owner.GameUid + "-" + uuid.Text()},
                                                                   {"f_hero", uuid},
                                                                   {"f_uid", owner.GameUid},
                                                                   {"f_name", owner["user"]["name"]},
                                                                   {"f_alliance", owner["user"]["abbr"]},
                                                                   {"abbr", owner["user"]["abbr"]}}));
    prisoner.Remove("capture_name");  // of an earlier captivity: the card would tell of that one
    captor.Push(changed, {{"hero_capture", prisoner}});
    // Merged after the copy was made, so what is told of this captor goes to the owner's hero and
    // not to the prisoner.
    PushHero(owner, hero.Merge({{"capture_uid", captor.GameUid},
                                {"capture_name", captor["user"]["name"]},
                                {"capture_alliance", captor["user"]["abbr"]},
                                {"capture_pos", PointOfCity(captor)},
                                {"capture_sid", captor.KingdomId()},
                                {"mail_uid", reportUid}}));
    MailTo(owner, "server_hero_captured", "server_hero_captured_text", captor["user"]["name"]);
    // Battle reports name the captive, but the client hides their heroes.
    MailTo(captor, "server_hero_imprisoned", "server_hero_imprisoned_text", owner["user"]["name"]);

    const DevValue due = prisoner.Only({"uuid", "freedomTime"}).With({{"captor", captor.GameUid}});
    const bool willExecute = captor.IsNeighbour() && death < freedom;  // neighbours have no mercy
    for (DevPlayer* each : {&captor, &owner}) {
        if (willExecute) each->LaterAt(death, "prisoner.executed", due);
        // Booked even when an execution comes first: OnDue then finds no prisoner.
        each->LaterAt(freedom, "prisoner.freed", due);
    }
}

// A null owner frees all prisoners, any other only his own heroes.
void FreePrisoners(DevPlayer& captor, const DevPlayer* owner) {
    // Walks a copy, as FreePrisoner removes entries from the list itself.
    for (const DevValue& prisoner : DevValue(captor["herolist_capture"]))
        if (!owner || prisoner["f_uid"].Text() == owner->GameUid) Prison::FreePrisoner(captor, prisoner);
}

}  // namespace DevHeroes

// The events are booked by name with LaterAt in Capture and Execute, so a name has to change in
// both places.
void AddPrisonHandlers(DevServer& server) {
    using namespace DevHeroes;
    server.Handle("hero.jail.repatriate", Prison::OnFree);
    server.Handle("hero.jail.behead", Prison::OnExecute);
    server.Handle("hero.jail.revive", Prison::OnRevive);
    server.On("prisoner.freed", Prison::OnDue<Prison::FreePrisoner>);
    server.On("prisoner.executed", Prison::OnDue<Prison::Execute>);
    server.On("hero.reborn", Prison::OnReborn);
    // Raised for statuses of any kind, hence the check for a shield before all prisoners go free.
    server.On("status.began", [](DevPlayer& player, const DevValue&) {
        if (DevMarches::HasShield(player)) FreePrisoners(player);
    });
}
