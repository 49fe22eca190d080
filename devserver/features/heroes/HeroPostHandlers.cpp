// Where heroes work: on guard posts and in offices. What they bring there: OfGuards in LordEffects.cpp.
#include "config/combat/HeroSkillTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroDefines.h"

namespace DevHeroes {
namespace {

bool HasStatus(const DevValue& hero, EnumHeroStatus status) {
    return hero["status"].Int() == static_cast<int32_t>(status);
}

// ---- posts ----

void LeavePost(DevValue& hero) {
    // TakePost sets these three keys together, so they go together. A hero who is not on a post is
    // refused before anything is removed.
    Demand(HasStatus(hero, EnumHeroStatus::Station));
    for (const char* key : {"status", "stationId", "stationIndex"}) hero.Remove(key);
}

DevValue TakePost(DevPlayer& player, const SFSObject& body) {
    const std::string area = body.GetUtfString("sid"), old = body.GetUtfString("oldUuid");
    const int32_t index = body.GetInt("idx");
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    Demand(HasStatus(hero, EnumHeroStatus::Idle) && index >= 1 && index <= 4);
    // A place is an area and an index together, so index 2 may be held once in each area. If
    // someone already holds the place, the request passes only when "oldUuid" names him.
    for (const DevValue& other : player["herolist"])
        Demand(other["stationId"].Text() != area || other["stationIndex"].Int() != index ||
               other["uuid"].Text() == old);
    if (!old.empty()) LeavePost(Hero(player, old));
    hero.Merge({{"status", EnumHeroStatus::Station}, {"stationId", area}, {"stationIndex", index}});
    return {};
}

// ---- offices ----

DevValue Appoint(DevPlayer& player, const SFSObject& body) {
    const int32_t type = body.GetInt("type");
    const auto office = Hero_OfficeConfig::LastBy<&Hero_OfficeConfigLine::Type>(static_cast<EnumOfficer>(type));
    const std::vector<std::string> uuids = body.EnsureGetUtfStringArray("heroes");
    // Fewer heroes than slots are allowed, and an empty list clears the office. An unknown type
    // has no row and is refused.
    Demand(office && std::ssize(uuids) <= office->Slot && player["user"]["level"].Int() >= office->Unlock_Level);
    // Looked up only for the check, before the loop below changes anyone.
    for (const std::string& uuid : uuids) Hero(player, uuid);
    // The request lists everyone who shall hold the office. With A and B in it and a request for B
    // and C, A loses it, B loses and regains it, and C gains it. Removing must come before
    // setting, or B would end without it. A hero from another office moves, as he has one
    // "officer" value.
    for (DevValue& hero : player["herolist"]) {
        if (hero["officer"].Int() == type) hero.Remove("officer");
        if (std::ranges::count(uuids, hero["uuid"].Text())) hero["officer"] = type;
    }
    return {};
}

DevValue RaiseOffice(DevPlayer& player, const SFSObject& body) {
    DevValue& level = player["officer_info"].Get("type", body.GetInt("type"))["level"];
    for (const auto* row : Hero_Office_LevelConfig::AllBy<&Hero_Office_LevelConfigLine::Type>(
             static_cast<EnumOfficer>(body.GetInt("type")))) {
        // The price of a level stands in that level's own row: from level 3, the row of level 4 is
        // paid.
        if (row->Level != level.Int() + 1) continue;
        player.Take({{EnumRewardType::R_Glory, row->Level_Up_Need_Grory}});
        level += 1;
        return {{"level", level}, {"glory", player.Count(EnumRewardType::R_Glory)}};
    }
    // Reached when the table has no row one level higher, as at the top level.
    throw DevError("hero_request_refused");
}

}  // namespace
}  // namespace DevHeroes

void AddHeroPostHandlers(DevServer& server) {
    server.Handle("hero.station.replace", DevHeroes::TakePost);
    server.Handle("hero.station.remove", [](DevPlayer& player, const SFSObject& body) {
        DevHeroes::LeavePost(DevHeroes::Hero(player, body.GetUtfString("uuid")));
        return DevValue();
    });
    server.Handle("hero.appoint.office", DevHeroes::Appoint);
    server.Handle("hero.office.level.up", DevHeroes::RaiseOffice);
}
