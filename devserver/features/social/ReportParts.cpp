/*
 * Builds the parts that several kinds of reports share: who a lord is, where a march acted, and
 * which heroes, equipment and amounts belong to it. The functions read the lord and the march as
 * they are at the time of the call, and send nothing themselves.
 */
#include "devserver/features/social/ReportParts.h"

#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "foundation/utils/extensions/TypeExtension.h"

namespace DevReports {

DevValue PersonRecord(DevPlayer& lord) {
    const DevValue info = PublicInfo(lord);
    return info.Only({"name", "pic", "picVer", "profession", "level"})
        .With({{"uid", lord.GameUid}, {"alliance", info["abbr"]}, {"pointId", info["pointId"].Int()}});
}

DevValue PlaceOf(DevPlayer& lord, const DevValue& march) {
    return {{"pointId", march["dp"].Int()}, {"pointType", march["tType"]}, {"serverId", lord.KingdomId()}};
}

DevValue HeroRecords(DevPlayer& lord, const DevValue& uuids) {
    DevValue heroes = DevValue::List();
    for (const DevValue& uuid : uuids) {
        const DevValue* hero = DevHeroes::Fighter(lord, uuid);
        // An uuid for which no fighter is found is skipped, so the result can be shorter than
        // `uuids`.
        if (!hero) continue;
        // Kind, star and level in one number, as the client takes it apart.
        const int32_t sid = TypeExtension::ToInt((*hero)["specId"].Text()) * 100'000 + (*hero)["star"].Int() * 1000 +
                            (*hero)["level"].Int();
        // Kind 12 with star 3 and level 45 gives "1203045". The parts stay apart only while the
        // star is below 100 and the level below 1000.
        heroes.Add(DevValue{{"sid", std::to_string(sid)}}.With(hero->Only({"rank", "rank_exp", "sType"})));
    }
    return heroes;
}

DevValue EquipmentOf(DevPlayer& lord, const DevValue& plane) {
    DevValue pieces = DevValue::List();
    for (const DevValue* piece : PiecesOn(lord, plane)) pieces.Add(*piece);
    return pieces;
}

DevValue EquipmentOnMarch(DevPlayer& lord, const DevValue& march) {
    const DevValue* plane = PlaneWith(lord, march);
    return plane ? EquipmentOf(lord, *plane) : DevValue();
}

DevValue AmountRecords(const DevRewards& rewards, int32_t sign) {
    DevValue amounts = DevValue::List();
    // Counts of 0 or less are dropped before the sign is applied. With a sign of -1, a count of
    // 500 is listed as -500.
    for (const DevReward& each : rewards)
        if (each.Count > 0) amounts.Add({{"t", each.Type}, {"v", AsInt32(each.Count) * sign}});
    return amounts;
}

}  // namespace DevReports
