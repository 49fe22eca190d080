// The troops' weapons: "troop_design_equip". The client adds their effects, so the player's "effect" leaves them out.
#include "devserver/features/alliance/WeaponHandlers.h"

#include <cmath>

#include "city/troops/weapons/TroopsWeaponModel.h"
#include "devserver/DevServer.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"

namespace {
namespace Weapons {

constexpr int32_t alloy = 213810, prism = 213811, seal = 213812;  // for levels, colours and inheriting
// Each is a ceiling: BreakColor refuses a weapon that already has bestColor, and AllianceEffects
// cuts each effect's sum at allianceLimit and sends that same number to the client.
constexpr int32_t bestColor = 4, allianceLimit = 20;
constexpr GameEffect sharedEffects[] = {GameEffect::FOOT_ARMY_ATK_ADD1, GameEffect::RIDE_ARMY_ATK_ADD1,
                                        GameEffect::BOW_ARMY_ATK_ADD1, GameEffect::CAR_ARMY_ATK_ADD1};

// Returns a reference into the player's own data, so what the handlers below write to a weapon is
// kept without a further step.
DevValue& WeaponsOf(DevPlayer& player) { return player["troop_design_equip"]; }
// The requests name a weapon under different keys ("uuid", "e", "ae", "oe", "new_uuid"), so the
// caller says which field holds it.
DevValue& WeaponIn(DevPlayer& player, const SFSObject& body, std::string_view key) {
    return WeaponsOf(player).Get("uuid", body.GetUtfString(key));
}

// The model is built anew from the stored weapon at each call, so limits, effects and returns come
// from the client's own class and not from a second set of rules here.
Ref<TroopsWeaponModel> ModelOf(const DevValue& weapon) {
    const auto model = Make<TroopsWeaponModel>(UnitConfig::GetDataById(weapon["specId"].Int()));
    model->ParseFrom(weapon.ToObject());
    return model;
}

// The price of leaving this level, before any discount: from level 7 to 8 it is 70. TellPrices
// shows what the same three functions give, so a change here reaches both the page and the
// payment.
int32_t LevelPrice(int32_t level) { return 10 * level; }
int32_t BreakPrice(int32_t color) { return 5 * color; }
int32_t InheritPrice(int32_t color) { return color; }

// Counts the worn weapons afresh instead of adjusting the old number, so it must run after a
// level, colour or status has changed. One worn weapon of level 10 and colour 3 gives 1000 + 1500
// = 2500.
int64_t CountPower(DevPlayer& player) {
    int64_t power = 0;
    for (const DevValue& weapon : WeaponsOf(player))
        if (weapon["status"].Bool()) power += 100 * weapon["level"].Long() + 500 * weapon["color"].Long();
    player["playerInfo"]["troopDesignPower"] = power;
    return power;
}

// Handlers call this after their checks and before they change the weapon: if taking the items
// throws, the weapon stays as it was. The count in the reply is what he has left, not what he
// paid.
DevValue PayItems(DevPlayer& player, int32_t itemId, int32_t count, std::string_view countKey) {
    player.Take({DevReward::Goods(itemId, count)});
    return {{"item_id", std::to_string(itemId)}, {countKey, player.Item(itemId)["count"]}};
}

// A new weapon gets a random effect of its colour.
DevValue GiveWeapons(DevPlayer& player, const DevReward& reward) {
    const auto row = UnitConfig::GetDataById(reward.Id);
    if (!row) throw DevError("server_weapon_refused");
    DevValue weapon = {{"uuid", player.NewUuid()},
                       {"specId", std::to_string(row->Id)},
                       {"level", 1},
                       {"color", row->Color},
                       {"status", 0},
                       {"attr", DevValue::Object()}};
    // Without a row for this colour the weapon is still given, with an empty "attr".
    if (const auto pool = Random_PoolConfig::AllBy<&Random_PoolConfigLine::Color>(row->Color); !pool.empty()) {
        const Random_PoolConfigLine& rolled = *pool[Random::Range(0, static_cast<int32_t>(pool.size()))];
        // The effect's id is the key, so a weapon can't hold the same effect twice; Inherit relies
        // on this. The value is rounded to one decimal: 3.4567 becomes 3.5.
        weapon["attr"][std::to_string(rolled.Id)] =
            std::round(Random::Range(rolled.Value_Min, rolled.Value_Max) * 10.) / 10;
    }
    // The power needs no new count, because a new weapon isn't worn.
    return {{"value", WeaponsOf(player).Add(weapon)}};
}

// The weapon's own effect, without what it adds to a suit.
double EffectOf(const TroopsWeaponModel& weapon, GameEffect effect) {
    double sum = weapon.ConfigLine && weapon.ConfigLine->Base_Effect == effect ? weapon.ConstEffectValue : 0;
    // A rolled effect can be the same as the base one, and then both count.
    for (const auto& [id, rolled] : weapon.RandomEffect)
        if (rolled.EffectId == effect) sum += rolled.EffectValue;
    return sum;
}

// What the alliance's page shows: here only his own weapons. Fights count them whole, without this limit. Whoever has
// no alliance is told only the limits.
DevValue AllianceEffects(DevPlayer& player) {
    const bool isMember = DevAlliances::Of(player);
    DevValue effects = DevValue::Object();
    std::string limits;
    for (GameEffect effect : sharedEffects) {
        const auto id = static_cast<int32_t>(effect);
        double sum = 0;
        for (const DevValue& weapon : WeaponsOf(player))
            if (const auto model = ModelOf(weapon); model->Equip) sum += EffectOf(*model, effect);
        // Rounded to hundredths first, then limited: 7.126 is shown as 7.13, and 23.456 as 20.
        if (isMember) effects[std::to_string(id)] = std::min<double>(std::round(sum * 100) / 100, allianceLimit);
        limits += Format("{0}{1};{2}", limits.empty() ? "" : "|", id, allianceLimit);
    }
    return {{"e", effects}, {"limit", limits}};
}

DevValue TellPrices(DevPlayer& player, const SFSObject&) {
    auto price = [](int32_t itemId, int32_t count) {
        return DevValue::List({{{"item_id", std::to_string(itemId)}, {"count", count}}});
    };
    DevValue reply = {{"max", AllianceEffects(player)}};
    // An entry is the price of going from that level to the next, so the last level has none. The
    // player's discount isn't in it; LevelUp takes that off.
    for (int32_t level = 1; level < Unit_UpgradeConfig::DataCount(); ++level)
        reply["levels"].Add({{"level", level}, {"item", price(alloy, LevelPrice(level))}});
    // "ni" is for leaving a colour, so the best one has an empty value there. "ii" is for the
    // colour of a moved effect, so the best one has a price too.
    for (int32_t color = 1; color <= bestColor; ++color)
        reply["colors"].Add({{"color", color},
                             {"ni", color < bestColor ? price(prism, BreakPrice(color)) : DevValue()},
                             {"ii", price(seal, InheritPrice(color))}});
    return reply;
}

// The client expects a list with "num" here, and elsewhere a single stack with "item_count".
DevValue LevelUp(DevPlayer& player, const SFSObject& body) {
    DevValue& weapon = WeaponIn(player, body, "uuid");
    // BreakColor demands the opposite, a weapon at its highest level, so at no time are both open
    // for the same weapon.
    if (const auto model = ModelOf(weapon); model->Lv >= model->MaxLv) throw DevError("server_weapon_refused");
    // The percentage divides the price and isn't subtracted from it: at level 7 with 20 percent,
    // 70 / 1.2 = 58.33, so he pays 59.
    const double saved = EffectOn(player, GameEffect::ADD_EFFECTIVE_TROOP_DESIGN_UPGRADE);
    // Rounded up, as the client does: he may have just as much as it shows.
    const int32_t price = static_cast<int32_t>(std::ceil(LevelPrice(weapon["level"].Int()) / (1 + saved / 100)));
    const DevValue stack = PayItems(player, alloy, price, "num");
    weapon["level"] += 1;
    weapon["c_n"] += price;  // recycling returns a part of it
    return {{"td", weapon}, {"power", CountPower(player)}, {"items", DevValue::List({stack})}};
}

DevValue BreakColor(DevPlayer& player, const SFSObject& body) {
    DevValue& weapon = WeaponIn(player, body, "e");
    if (const auto model = ModelOf(weapon); model->Lv < model->MaxLv || weapon["color"].Int() >= bestColor)
        throw DevError("server_weapon_refused");
    // Paid by the colour it has before the step: from 2 to 3 it costs 10.
    const DevValue stack = PayItems(player, prism, BreakPrice(weapon["color"].Int()), "item_count");
    weapon["color"] += 1;
    return {{"td", weapon}, {"power", CountPower(player)}, {"items", stack}};
}

// Whatever is carried in the new one's slot is taken off; without a new one, the old one that is named.
DevValue Replace(DevPlayer& player, const SFSObject& body) {
    DevValue reply;
    const bool putsOn = body.ContainsKey("new_uuid");
    DevValue& named = WeaponIn(player, body, putsOn ? "new_uuid" : "old_uuid");
    const auto slot = ModelOf(named);
    for (DevValue& weapon : WeaponsOf(player)) {
        const auto model = ModelOf(weapon);
        const bool isInSlot = model->Equip && model->Type() == slot->Type() && model->Part() == slot->Part();
        // Both are references into the same list, so comparing addresses tells whether it is the
        // same weapon. Putting on one that is already worn therefore doesn't take it off first.
        const bool comesOff = putsOn ? &weapon != &named : &weapon == &named;
        if (isInSlot && comesOff) reply["old_td"] = weapon.Merge({{"status", 0}});
    }
    if (putsOn) reply["new_td"] = named.Merge({{"status", 1}});
    return reply.With({{"power", CountPower(player)}});
}

DevValue Inherit(DevPlayer& player, const SFSObject& body) {
    DevValue &target = WeaponIn(player, body, "ae"), &source = WeaponIn(player, body, "oe");
    // "ai" is the effect that the target gives up, "oi" the one it gets from the source. A weapon
    // holds at most as many effects as its colour's number: with colour 3 and two effects "-1" is
    // accepted, with three he must name one to replace.
    const std::string replaced = body.GetUtfString("ai"), moved = body.GetUtfString("oi");
    // "-1": it replaces none.
    const bool hasRoom = replaced == "-1" ? std::ssize(ModelOf(target)->RandomEffect.Keys()) < target["color"].Int()
                                          : target["attr"].Has(replaced);
    if (&target == &source || !source["attr"].Has(moved) || !hasRoom) throw DevError("server_weapon_refused");
    // Effects are kept by id, so a second one with this id would overwrite the first. If it is the
    // very one being replaced, that is intended.
    if (moved != replaced && target["attr"].Has(moved)) throw DevError("165154");  // "The weapon has this effect in..."
    // Made only to learn the effect's colour, which sets the price; the weapons' colours don't
    // matter, nor does the value 0.
    const TroopsWeaponEffect effect(DevValue(moved).Int(), 0);
    const DevValue stack = PayItems(player, seal, InheritPrice(static_cast<int32_t>(effect.Color)), "item_count");
    // Removing comes before writing: when both ids are the same, the other order would delete the
    // effect just moved.
    target["attr"].Remove(replaced);
    target["attr"][moved] = source["attr"][moved];
    source["attr"].Remove(moved);
    return {{"a", target}, {"o", source}, {"power", CountPower(player)}, {"items", stack}};
}

// Tells only what is returned for the weapon's level: the client adds what its colour brings.
DevValue TellReturn(DevPlayer& player, const SFSObject& body) {
    const auto model = ModelOf(WeaponIn(player, body, "uuid"));
    return {{"n", model->RecycleReturn()->Count - model->RecycleReturn(0)->Count}};
}

DevValue Recycle(DevPlayer& player, const SFSObject& body) {
    DevValue kept = WeaponsOf(player);  // a copy: if one of them is refused, he keeps all
    int32_t returned = 0;
    for (const SFSValue& uuid : body.GetSFSArray("uuids")) {
        // Looked up in the copy, from which each counted weapon is removed, so a uuid sent twice
        // can't bring alloy for the same weapon twice.
        const auto model = ModelOf(kept.Get("uuid", uuid.ToUtfString()));
        // As no worn weapon gets past this, the power stays right without a new count.
        if (model->Equip) throw DevError("breakdown_tips");
        returned += model->RecycleReturn()->Count;
        kept.RemoveWhere("uuid", model->Uuid);
    }
    WeaponsOf(player) = kept;
    return {{"items", player.Give({DevReward::Goods(alloy, returned)})}};
}

}  // namespace Weapons
}  // namespace

// A suit has the colour that enough of its pieces have or surpass.
double EffectOfWeapons(DevPlayer& player, GameEffect effect) {
    double sum = 0;
    // Sorted from the best colour down, so the element at Num - 1 is the lowest among the best Num
    // pieces. With colours 4, 4, 3, 2 and a suit of three, that is 3.
    std::map<EnumTroopsWeaponType, std::multiset<EnumTroopsWeaponColor, std::greater<>>> colors;
    for (const DevValue& weapon : std::as_const(player.Data)["troop_design_equip"]) {
        if (!weapon["status"].Bool()) continue;
        const auto model = Weapons::ModelOf(weapon);
        colors[model->Type()].insert(model->WeaponColor);
        sum += Weapons::EffectOf(*model, effect);
    }
    if (colors.empty()) return 0;
    // A type of which he wears nothing gets an empty set here and fails the size check. Num must
    // be above 0, or the step to Num - 1 would go before the first element.
    for (const SuitConfigLine& suit : SuitConfig::DataList())
        if (const auto& carried = colors[suit.Arms_Type];
            suit.Group_Effect == effect && suit.Num > 0 && std::ssize(carried) >= suit.Num)
            sum += TroopsWeaponSuitEffect(suit).ValueOf(*std::next(carried.begin(), suit.Num - 1));
    return sum;
}

void AddWeaponHandlers(DevServer& server) {
    server.On("made", [](DevPlayer& player, const DevValue&) { Weapons::CountPower(player); });
    server.OnGive(EnumRewardType::R_TroopsWeapon, Weapons::GiveWeapons);

    server.Handle("troop.design.config", Weapons::TellPrices);
    server.Handle("troop.design.levelup", Weapons::LevelUp);
    server.Handle("troop.design.break.color", Weapons::BreakColor);
    server.Handle("troop.design.replace", Weapons::Replace);
    server.Handle("troop.design.inherited", Weapons::Inherit);
    server.Handle("troop.design.recycle.num.get", Weapons::TellReturn);
    server.Handle("troop.design.recycle", Weapons::Recycle);
}
