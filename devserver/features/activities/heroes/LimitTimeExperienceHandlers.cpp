// Heroes and planes to try. Each offer can be taken once in a run of the event; he has the one that he took
// last.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"

namespace {

constexpr int32_t experienceId = 57218;

// An offer lasts "k_m" minutes and has "b_s" once it was taken; the pack "e_id" sells it, or it is free.
DevValue TellExperiences(DevPlayer& player, const SFSObject&) { return ActivityState(player, experienceId); }

// Starts a trial, and returns it for the reply: {"hero": ...}.
DevValue BeginTrial(DevPlayer& player, const char* kind, DevValue& offer) {
    if (offer["b_s"].Int() == 1) throw DevError(claimedAlready);
    offer["b_s"] = 1;
    DevValue trial = offer.With({{"disappear_time", player.Now() + offer["k_m"].Long() * MinuteMs}});
    for (const char* ofTheOffer : {"id", "e_id", "b_s", "k_m"}) trial.Remove(ofTheOffer);
    player[std::string("experience_") + kind] = trial;
    return {{kind, trial}};
}

DevValue ClaimTrial(DevPlayer& player, const SFSObject& body) {
    const char* kind = body.GetInt("type") == 0 ? "hero" : "plane";
    DevValue& offer = ActivityState(player, experienceId)[kind].Get("id", body.GetUtfString("id"));
    DevHeroes::Demand(offer["e_id"].Text().empty());
    return BeginTrial(player, kind, offer);
}

struct Sold {
    const char* Kind;
    DevValue& Offer;
};
Sold SoldBy(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, experienceId);
    DevValue* hero = state["hero"].Find("e_id", pack["id"]);
    return {hero ? "hero" : "plane", hero ? *hero : state["plane"].Get("e_id", pack["id"])};
}

DevValue OfferTrial(DevPlayer& player, const DevValue& pack) {
    if (SoldBy(player, pack).Offer["b_s"].Int() == 1) throw DevError(claimedAlready);
    return {};
}

DevValue DeliverTrial(DevPlayer& player, const DevValue& pack) {
    const Sold sold = SoldBy(player, pack);
    player.Push("experience.goods.after.exchange", BeginTrial(player, sold.Kind, sold.Offer));
    return {};
}

}  // namespace

void AddLimitTimeExperienceHandlers(DevServer& server) {
    server.Handle("experience.goods.panel.get", TellExperiences);
    server.Handle("experience.goods.free.rwd", ClaimTrial);
    server.OnPack(experienceId, {.Offer = OfferTrial, .Deliver = DeliverTrial});
    OnActivityLogin(
        server, experienceId,
        [](DevPlayer&, DevValue& element, DevValue& state) { element.Merge(state.Only({"hero", "plane"})); },
        /*alsoBefore=*/true);
}
