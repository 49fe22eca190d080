// Reports on hunts, on gathering, on places that were taken, and on help for an ally.

#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/social/ReportParts.h"

namespace DevReports {

using Mail::EnumMailType;

namespace {

// Turns what came of a march into a mail and hands it to DevMails::Deliver. The reports on a hunt,
// on a lost target and on gathering pass an empty mail and put their contents in `full`, while
// those on a taken place and on help put theirs in the mail itself. This switch picks the mail
// type both for a hit and for a target that was gone, so a case changed here changes both reports.
EnumMailType MailTypeOfHunt(EnumTileType target) {
    using enum EnumMailType;
    switch (target) {
        case EnumTileType::LargeMonster: return MAIL_LARGE_MONSTER_ATTACK;
        case EnumTileType::WorldBoss: return MAIL_NEW_WORLD_BOSS;
        case EnumTileType::AllianceBigBoss: return MAIL_ALLIANCE_BOSS_ATTACK;
        case EnumTileType::NEWYEAR_WISH: return MAIL_NEW_YEAR_WISH_BOX;
        case EnumTileType::NEWYEAR_WISH_MONSTER: return MAIL_NEW_YEAR_WISH_MONSTER;
        case EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT: return MAIL_NEW_YEAR_ACTIVE;
        case EnumTileType::ChristmasBoss:
        case EnumTileType::AlienDefendWall:
        case EnumTileType::AlienDefendCenter:
        case EnumTileType::ElfGiftWorldType: return MAIL_THIEF;
        case EnumTileType::WEATHER_RAINDROP:
        case EnumTileType::WEATHER_STONE: return MAIL_WEATHER;
        default: return MAIL_ATTACK_MONSTER;
    }
}

}  // namespace

void TellHunt(DevPlayer& hunter, const DevValue& march, const DevValue& monster, int64_t hit, const DevValue& drops) {
    const EnumTileType tile{monster["t"].Int()};
    // `monster` must be as it was before the hit. The loss is capped at the health that was left,
    // so a hit of 500 on 300 health gives "mdhp" 300 and "mchp" 0. The minimum is taken in 64 bits
    // before narrowing, as a hit may exceed what 32 bits hold.
    const int32_t health = monster["mchp"].Int(), healthLost = AsInt32(std::min<int64_t>(hit, health));
    // Sent both as "total" and as "survived", so the report shows a hunt without losses.
    const int32_t soldiers = AsInt32(DevMarches::SoldiersOf(march));
    DevMails::Deliver(hunter, MailTypeOfHunt(tile), {},
                      {{"xy", monster["i"].Int()},
                       {"level", monster["l"]},
                       {"serverId", hunter.KingdomId()},
                       {"def",
                        {{"id", monster["t1"].Text()},
                         {"mdhp", healthLost},
                         {"dead", healthLost},
                         {"mchp", health - healthLost},
                         {"mmhp", std::max(monster["mmhp"].Int(), health)},  // when it was whole
                         {"t", tile}}},
                       {"attAirforceEquipsAttach", EquipmentOnMarch(hunter, march)},
                       {"rateReward", drops["goods"]},
                       {"att",
                        {{"total", soldiers},
                         {"survived", soldiers},
                         {"exp", drops["exp"].Int()},
                         {"r_herolist", HeroRecords(hunter, march["hero"])}}}});
}

void TellLostTarget(DevPlayer& hunter, const DevValue& march, const DevValue& monster) {
    const EnumTileType tile{monster["t"].Int()};
    // MAIL_ATTACK_MONSTER is also the default of the switch, so the type alone can't tell a field
    // monster from a tile that has no case there. That's why the tile is compared as well.
    const EnumMailType type = MailTypeOfHunt(tile);
    // Fields, visitors and others have no report of this kind.
    if (type == EnumMailType::MAIL_ATTACK_MONSTER && tile != EnumTileType::FieldMonster) return;
    DevMails::Deliver(hunter, type, {},
                      {{"xy", march["dp"].Int()},
                       {"level", monster["l"]},
                       {"serverId", hunter.KingdomId()},
                       {"stat", 1},  // any value says that the target was gone
                       {"def", {{"id", monster["t1"].Text()}, {"t", tile}}}});
}

void TellGathering(DevPlayer& lord, const DevValue& march, const DevValue& field, const DevRewards& load,
                   const DevRewards& found) {
    // The load and the finds go out in different forms: `load` through AmountRecords as "reward",
    // `found` through AsRecords as "drop".
    DevMails::Deliver(lord, EnumMailType::MAIL_RESOURCE, {},
                      {{"level", field["l"].Int()},
                       {"pointId", field["i"].Int()},
                       {"serverId", lord.KingdomId()},
                       {"reward", AmountRecords(load)},
                       {"drop", AsRecords(found)},
                       {"r_herolist", HeroRecords(lord, march["hero"])},
                       {"attAirforceEquipsAttach", EquipmentOnMarch(lord, march)}});
}

void TellOccupation(DevPlayer& lord, const DevValue& march, DevPlayer* former) {
    // Made a list before the loop, so that a march without soldiers still sends "arms" as an empty
    // list.
    DevValue arms = DevValue::List();
    for (const DevValue& kind : march["kept"]["soldiers"])
        arms.Add({{"armyId", kind["armyId"]}, {"num", kind["count"].Int()}});
    // `former` may be null, if nobody is to be named as the one who held the place; "user" is then
    // an empty value.
    DevMails::Deliver(
        lord, EnumMailType::MAIL_OCCUPY_REPORT,
        PlaceOf(lord, march).With({{"user", former ? PersonRecord(*former) : DevValue()}, {"arms", arms}}));
}

void TellHelp(DevPlayer& from, DevPlayer& to, const DevRewards& load) {
    // The mail goes to `to`, but the person, uid and kingdom in it are those of `from`. Three
    // fields keep their names, while "name" and "alliance" are renamed below.
    const DevValue person = PersonRecord(from);
    DevMails::Deliver(to, EnumMailType::MAIL_RESOURCE_HELP,
                      person.Only({"pic", "picVer", "pointId"})
                          .With({{"fromName", person["name"]},
                                 {"fromUid", from.GameUid},
                                 {"serverId", from.KingdomId()},
                                 {"traderAlliance", person["alliance"]},
                                 {"reward", AmountRecords(load)}}));
}

}  // namespace DevReports
