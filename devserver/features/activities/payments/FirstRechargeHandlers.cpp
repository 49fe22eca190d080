// First recharges, in tiers: a pack completes the first open tier, if it costs enough.
#include "config/combat/HeroTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "progression/purchases/IapTypes.h"

namespace {
namespace FirstRecharges {

constexpr int32_t firstId = 57078, christmasFirstId = 57102;

enum TierState { Open, Complete, Claimed };  // "rs" of a tier

DevValue* FirstTierBefore(DevPlayer& player, int32_t event, TierState state) {
    for (DevValue& tier : ActivityState(player, event)["tiers"])
        if (tier["rs"].Int() < state) return &tier;
    return nullptr;
}

DevValue TellTiers(DevPlayer& player, int32_t event) { return {{"ia", ActivityState(player, event)["tiers"]}}; }

// The best of his heroes of this kind who can have one more star.
DevValue* HeroForStar(DevPlayer& player, int32_t kind) {
    DevValue* best = nullptr;
    for (DevValue& hero : player["herolist"]) {
        const int32_t star = hero["star"].Int();
        if (hero["specId"] != kind || star >= HeroConfig::GetDataById(kind)->Max_Star) continue;
        if (!best || star > (*best)["star"].Int()) best = &hero;
    }
    return best;
}

struct TierGift {
    DevRewards Rewards;
    DevValue RaisedHero;  // none: no hero got a star
};

// If he no longer has the first tier's hero, he gets him again, with that star.
TierGift CollectTier(DevPlayer& player, DevValue& tier) {
    constexpr int32_t heroWithStars = 207805001;  // kind 2078 with 5 stars, at level 1; the first tier's has 4
    tier["rs"] = Claimed;
    TierGift gift{FromRecords(tier["ra"]), {}};
    if (!tier["bringsStar"].Bool()) return gift;
    if (DevValue* hero = HeroForStar(player, tier["sid"].Int())) {
        (*hero)["star"] += 1;
        gift.RaisedHero = *hero;
    } else {
        gift.Rewards.emplace_back(EnumRewardType::R_HEROBOX, 1, heroWithStars);
    }
    return gift;
}

DevRewards CollectUnclaimedTiers(DevPlayer& player, int32_t event) {
    DevRewards unclaimed;
    for (DevValue& tier : ActivityState(player, event)["tiers"])
        if (tier["rs"].Int() == Complete)  // he sees the star after his next login
            Append(unclaimed, CollectTier(player, tier).Rewards);
    return unclaimed;
}

DevValue ClaimTier(DevPlayer& player, int32_t event, int32_t id) {
    DevValue& tier = ActivityState(player, event)["tiers"].Get("id", id);
    if (tier["rs"].Int() != Complete) throw DevError(claimedAlready);
    const TierGift gift = CollectTier(player, tier);
    const DevValue rewards = player.Give(gift.Rewards);
    return TellTiers(player, event).With({{"ra", rewards}, {"hi", gift.RaisedHero}});
}

// `waits` is the key that says in the delivery's message that a reward waits.
DevValue CountFirst(DevPlayer& player, int32_t event, const DevValue& pack, const std::string& waits) {
    DevValue* tier = FirstTierBefore(player, event, Complete);
    if (!tier || pack["dollar"].Double() < (*tier)["d"].Double()) return {};
    (*tier)["rs"] = Complete;
    // With a month card "rs" says whether that is still cheaper; the client asks for the rest.
    if (EnumIapType{pack["type"].Int()} == EnumIapType::MonthCard && waits == "rs") return {};
    return {{waits, true}};
}

void AddFirstRecharge(DevServer& server, int32_t event, const std::string& command, const std::string& waits) {
    server.Handle(command + ".info", [event](DevPlayer& player, const SFSObject&) { return TellTiers(player, event); });
    server.Handle(command + ".reward", [event](DevPlayer& player, const SFSObject& body) {
        return ClaimTier(player, event, body.EnsureGetInt("id"));
    });
    server.OnPack(event, {.Hear = [event, waits](DevPlayer& player, const DevValue& pack) {
                      return CountFirst(player, event, pack, waits);
                  }});
    MailWhatIsLeft(server, event, [event](DevPlayer& player) { return CollectUnclaimedTiers(player, event); });
    // For players who have claimed all, the event has ended. The run's own end is kept, as the next login would begin
    // an ended event anew.
    OnActivityLogin(server, event, [event](DevPlayer& player, DevValue& element, DevValue&) {
        DevValue& doneUntil = player.Kept["rechargedUntil"][std::to_string(event)];
        const DevValue* tier = FirstTierBefore(player, event, Claimed);
        if (!tier) doneUntil = element["endTime"];
        if (doneUntil.Long() > player.Now()) element["endTime"] = player.Now() - 1000;
        element["bulb"] = tier && (*tier)["rs"].Int() == Complete;
    });
}

}  // namespace FirstRecharges
}  // namespace

void AddFirstRechargeHandlers(DevServer& server) {
    using namespace FirstRecharges;
    AddFirstRecharge(server, firstId, "first.charge", "rs");
    AddFirstRecharge(server, christmasFirstId, "christmas.first.charge", "bulb");
}
