// The mystery store: each pack is sold as the product of its first step that isn't used up.
#include "devserver/features/activities/ActivityHandlers.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {

// Panel, offer and delivery all ask StepOf for the current step, the first with "rl" left.
// Delivery lowers that count, and this alone moves a pack on to its next product.
constexpr int32_t mysteryStoreId = 57225;

// Returns none when all steps are used up.
DevValue* StepOf(DevPlayer& player, const DevValue& packId) {
    DevValue& steps = ActivityState(player, mysteryStoreId)["packs"].Get("id", packId)["itemDes"];
    // With "rl" of 0, 2 and 5 the second step is sold; after two deliveries it stands at 0 and the
    // third follows.
    const auto step = std::ranges::find_if(steps, [](const DevValue& each) { return each["rl"].Int() > 0; });
    return step == steps.end() ? nullptr : &*step;
}

DevValue MysteryPanel(DevPlayer& player, const SFSObject&) {
    DevValue packs = ActivityState(player, mysteryStoreId)["packs"];
    for (DevValue& pack : packs)
        if (const DevValue* step = StepOf(player, pack["id"]))
            pack.Merge({{"p", (*step)["p"]}, {"d", ConfigIAPList::GetDollarByProductId((*step)["p"].Text())}});
    return {{"info", packs}};
}

DevValue OfferMysteryPack(DevPlayer& player, const DevValue& pack) {
    const DevValue* step = StepOf(player, pack["id"]);
    if (!step) throw DevError(soldOutForNow);
    return {{"product_id", (*step)["p"]}};
}

DevValue DeliverMysteryPack(DevPlayer& player, const DevValue& pack) {
    // StepOf points into the stored state, so the lowered count is kept.
    if (DevValue* step = StepOf(player, pack["id"])) (*step)["rl"] -= 1;
    return {};
}

}  // namespace

void AddMysteryStoreHandlers(DevServer& server) {
    server.Handle("mystery.store.panel", MysteryPanel);
    server.OnPack(mysteryStoreId, {.Offer = OfferMysteryPack, .Deliver = DeliverMysteryPack});
}
