// The collection: what he owns of the board can be activated, and all of it opens the box. That is all
// that activating does.
#include "devserver/features/activities/heroes/LinkCollectionHandlers.h"

#include "activities/common/Collectibles.h"
#include "devserver/features/activities/ActivityHandlers.h"

// Checks what the player owns of a board of heroes, planes, skins and robots, lets him activate it
// piece by piece, and pays a box once the whole board is active. Ownership is looked up afresh in
// the player's own lists, while the event's state keeps what was activated, how many pieces waited
// at the last count, and whether the box was taken. Requests change that state and answer from it.
// Login and "all.done" recount what waits, which lights the bulb.
bool OwnsCollected(DevPlayer& player, const DevValue& item) {
    const DevValue& id = item["ri"];
    using enum EnumActivityLinkCollectionType;
    switch (EnumActivityLinkCollectionType{item["t"].Int()}) {
        case Hero: return player["herolist"].Find("specId", id);
        case AirPlane: return player["airPlanes"].Find("id", id);
        case Skin: return player["all_borders"].Find("id", id);
        // Kinds without a case of their own are looked up as robots, by the text of the id as a
        // key.
        default: return std::as_const(player.Kept)["robots"]["own"].Has(id.Text());
    }
}

bool CountWaiting(DevPlayer& player, const DevValue& items, DevValue& state) {
    const auto waits = static_cast<int32_t>(std::ranges::count_if(items, [&](const DevValue& item) {
        return !state["active"].Contains(item["i"]) && OwnsCollected(player, item);
    }));
    // The new count replaces the old one in the same step as the comparison. From 2 to 3 returns
    // true; from 3 to 2 returns false but stores 2, so a later rise to 3 is told again.
    return waits > std::exchange(state["waits"], waits).Int();
}

namespace {

constexpr int32_t linkCollectionId = 57137;

const DevValue& CollectionRules(DevPlayer& player) { return std::as_const(player.Kingdom())["linkCollection"]; }

DevValue TellCollection(DevPlayer& player, const DevValue& state) {
    DevValue board = CollectionRules(player)["board"];
    for (DevValue& item : board)
        item.Merge({{"a", state["active"].Contains(item["i"]) ? 1 : 0}, {"h", OwnsCollected(player, item)}});
    return {{"hb", board}, {"rd", CollectionRules(player)["box"]}, {"get", state["get"].Bool()}};
}

DevValue ActivateCollected(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, linkCollectionId);
    const DevValue* item = CollectionRules(player)["board"].Find("i", body.GetUtfString("i"));
    if (!item || state["active"].Contains((*item)["i"]) || !OwnsCollected(player, *item))
        throw DevError("link_collection_refused");
    state["active"].Add((*item)["i"]);
    return TellCollection(player, state);
}

// Empty unless it waits for him.
DevRewards CollectBoxOfTheBoard(DevPlayer& player) {
    DevValue& state = ActivityState(player, linkCollectionId);
    const DevValue& rules = CollectionRules(player);
    // Comparing sizes is enough because ActivateCollected adds only items of the board, and none
    // twice.
    if (state["active"].Size() < rules["board"].Size() || state["get"].Bool()) return {};
    // Set before the rewards are handed out, so a second request or the mail at the end gets
    // nothing. The caller must deliver what is returned.
    state["get"] = true;
    return FromRecords(rules["box"]);
}

DevValue OpenCollectionBox(DevPlayer& player, const SFSObject&) {
    const DevRewards box = CollectBoxOfTheBoard(player);
    if (box.empty()) throw DevError("link_collection_refused");
    return {{"rd", player.Give(box)}};
}

}  // namespace

void AddLinkCollectionHandlers(DevServer& server) {
    server.Handle("link.world.panel", [](DevPlayer& player, const SFSObject&) {
        return TellCollection(player, ActivityState(player, linkCollectionId));
    });
    server.Handle("link.world.active", ActivateCollected);
    server.Handle("link.world.reward", OpenCollectionBox);
    MailWhatIsLeft(server, linkCollectionId, CollectBoxOfTheBoard);
    OnActivityLogin(server, linkCollectionId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // The result is dropped: the login itself shows the bulb, and the stored count keeps
        // "all.done" from pushing the same items again.
        CountWaiting(player, CollectionRules(player)["board"], state);
        element["bulb"] = state["waits"].Int() > 0;
    });
    // Heroes, planes, robots and looks of the city come in many ways.
    server.On("all.done", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, linkCollectionId) &&
            CountWaiting(player, CollectionRules(player)["board"], ActivityState(player, linkCollectionId)))
            player.Push("link.world.bulb", {});
    });
}
